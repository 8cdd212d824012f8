/*
 * Holds the messages of the day and picks those to show now. Init only stores the text;
 * OnPlayerLoaded parses it, because reading a message looks up templates and requirements through
 * the player. IsDue is the shared test behind both the unseen flag and the list for the dialog.
 */
#include "services/discovery/motd_manager.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "common/stable_sort.h"
#include "content/requirements/requirement_manager.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.MOTDManager");

static bool IsDue(const MOTD& motd) {
    return motd.IsLive() && !motd.IsExpired() && motd.IsRelevantToPlayer() &&
           RequirementManager::CheckVisibleAndUnlocked(motd.Requirements ? &*motd.Requirements : nullptr,
                                                       *GameState::Player, GameTime::Now());
}

void MOTDManager::Init(std::string rawJson) {
    rawJson_ = std::move(rawJson);
    allMotds_.clear();
}

void MOTDManager::OnPlayerLoaded() {
    if (rawJson_.empty()) return;
    try {
        const Json list = ParseJson(rawJson_);
        if (!list.is_array()) return;
        for (const Json& object : list) {
            // A bad entry is logged and costs only itself; the loop goes on with the next.
            if (!object.is_object()) log.Error("MOTD was not an object ");
            else if (auto motd = MOTD::Parse(object)) AddMOTD(std::move(*motd));
            else log.Error("Failed to parse motd");
        }
        // Sorts what is held at this point. Messages added afterwards go to the end, whatever
        // their date.
        StableSort(allMotds_, std::greater(), &MOTD::LiveDate);
    } catch (const JsonError& error) {
        log.Error("Caught error parsing MOTDs ", error.what());
    }
}

void MOTDManager::AddMOTD(MOTD motd) {
    // Must come before the move below, which empties the message. The flag is raised here but not
    // lowered.
    if (IsDue(motd) && !motd.HasBeenSeen()) HasUnseenMOTD = true;
    allMotds_.push_back(std::move(motd));
}

// Tests afresh at each call, so messages come and go with the clock and the player's progress. The
// result holds copies.
std::vector<MOTD> MOTDManager::GetRelevantMOTDs() const {
    std::vector<MOTD> relevant;
    std::ranges::copy_if(allMotds_, std::back_inserter(relevant), IsDue);
    return relevant;
}

}
