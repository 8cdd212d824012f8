/*
 * Lets a test play a match from both sides: the player through the game's own manager, Bob by
 * posting straight to the backend. Both work on the match named by matchId, which MeetBob fills in
 * and a test sets itself when the match comes about otherwise.
 */
#pragma once

#include "player/features/match_game_state.h"
#include "social/matches/game_match_manager.h"
#include "social/social_test.h"

namespace Zedoza::Game {

// The player and Bob, who plays as another copy of the game would.
class MatchTest : public SocialTest {
protected:
    static GameMatchManager& Matches() { return *ServiceLocator::Matches; }
    // Looked up afresh each time, so a test sees the latest state.
    std::shared_ptr<Match> Current() const { return Matches().Service().GetMatch(matchId); }

    Sandbox::Peer& Bob() {
        if (!bob_) bob_.emplace(Backend(), "Bob");
        return *bob_;
    }
    Json BobPosts(const std::string& action, Json members = Json::object()) {
        members["MatchId"] = matchId;
        return Bob().Post("Match/" + action, members).at("NewMatch");
    }

    // He queues, and the player finds him.
    void MeetBob(int stakes = 0) {
        const Json queued = Bob().Post("Match/FindMatch", {{"QueueName", "MainQueue"}, {"Stakes", stakes}});
        matchId = queued.at("NewMatch").at("UniqueId");
        const auto match = Finish(Matches().BeginNewMatch({.stakes = stakes}));
        ASSERT_TRUE(match && match->uniqueId == matchId);
    }

    // Works on a copy; the match changes when the state is sent.
    schema::MatchGameState After(std::int64_t playerId, int score) const {
        schema::MatchGameState state = Current()->deserializedGameState.value();
        SubmitTurn(state, playerId, score, false);
        return state;
    }
    void BobScores(int score) {
        // Noted before posting, so the wait ends when Bob's turn has reached the player.
        const int turns = Current()->turnCount;
        BobPosts("PassTurn", {{"SerializedGameState", SerializeGameState(After(Bob().Id(), score))}});
        WaitUntil([&] { return Current()->turnCount > turns; });
    }
    static std::string SerializeGameState(const schema::MatchGameState& state) {
        return Services::Social::SerializeGameState(state);
    }
    std::int64_t Me() { return ActivePlayer().Id(); }

    std::string matchId;

private:
    std::optional<Sandbox::Peer> bob_;
};

}
