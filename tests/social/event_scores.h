#pragma once

#include "social/events/game_event_manager.h"
#include "social/events/team_event_manager.h"

namespace Zedoza::Game {

// Counts in every event that the player sees, as a won wave does.
inline QCoro::Task<bool> ScoreInEvents(std::int32_t points) {
    using enum Services::Social::EventType;
    const bool didScore =
        co_await ServiceLocator::Events->LogAction(EventActionType::CompleteLevel, {}, points);
    co_await TeamEventManager::SubmitLeaderboardScore(TeamEventTotal, EventActionType::TeamEventTotal,
                                                      points);
    co_return didScore;
}

}
