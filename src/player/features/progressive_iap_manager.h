#pragma once

#include <cstdint>

#include "runtime/clock/game_time.h"
#include "schema/content/offer.pb.h"
#include "schema/player/purchase_state.pb.h"

namespace Zedoza::Game {

class Player;

// The progressive offer: steps that are claimed in order, from the first again in each of its windows.
class ProgressiveIapManager {
public:
    using Items = google::protobuf::RepeatedPtrField<schema::ProgressiveIapItem>;

    struct EventInfo {
        bool isActive = false;
        std::int64_t nextTimestamp =
            0;  // Unix seconds: this window's end, which counts as inside, else the next one's start
    };

    static bool IsUnlocked(const Player& player);
    static bool IsActive(const Player& player, DateTime time = GameTime::Now());
    static bool IsComplete(const Player& player);  // until the window ends
    static EventInfo GetEventInfo(const Player& player, DateTime time = GameTime::Now());
    static const schema::ProgressiveIapComponent& GetConfig(const Player& player);

    // The saved one while its window lasts, else a new one that only a claim keeps.
    static schema::ProgressiveIapState GetState(const Player& player, DateTime time = GameTime::Now());
    static const Items& GetItems(const Player& player, DateTime time = GameTime::Now());
    static std::int32_t GetItemListIndex(const Player& player, DateTime time = GameTime::Now());

    // The step that a claim would take; null when the offer is shut, ends this very second or has none left.
    static const schema::ProgressiveIapItem* GetNextItem(const Player& player,
                                                         DateTime time = GameTime::Now());
    static bool IsNextItemFree(const Player& player);  // perhaps for a video
};

}
