#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "commands/pipeline/player_command.h"
#include "commands/run_command.h"
#include "commands/unsaved_simulation.h"
#include "common/texts/text.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/rules/grant_manager.h"
#include "player/sample_content.h"
#include "runtime/tasks/view_event_bus.h"
#include "schema/content/shop.pb.h"

namespace Zedoza::Game {

// Pieces of content in protobuf's text format.
inline std::string Gives(std::int32_t etid, std::int32_t amount) {
    return Text("{ grant_type: ResourceGrant grant_subject_id: ", etid, " grant_amount: ", amount, " }");
}
inline std::string Needs(std::string_view counter) {
    return Text("{ requirement_type: CounterRequirement check_type: GreaterThan check_subject: '", counter,
                "' }");
}

// The sample game with one of everything around the battle, and its player as the local one. It begins on
// Thursday, 1 January 2026, at midnight UTC.
struct MetaGame : SampleGame {
    static constexpr std::int32_t Gems = KnownETs::PremiumCurrency;  // 20 at first
    static constexpr std::int32_t Coins = KnownETs::Coins;           // 100 at first
    static constexpr std::int32_t Hammers = KnownETs::UpgradeCurrency;
    static constexpr double Hour = 3600, Day = 24 * Hour;

    static constexpr std::int32_t Energy = 61000;  // 1 an hour, up to 5
    static constexpr std::int32_t Experience = 61001;
    static constexpr std::int32_t Planks = 61002;   // two for a gem
    static constexpr std::int32_t Ribbons = 61003;  // one for each tier of an achievement
    static constexpr std::int32_t Catalog = 61004;
    static constexpr std::int32_t GemPack = 61005;
    static constexpr std::int32_t Offer = 61006;
    static constexpr std::int32_t Bank = 61007;
    static constexpr std::int32_t Gift = 61008;
    static constexpr std::int32_t AdLadder = 61009;
    static constexpr std::int32_t Table = 61010;
    static constexpr std::int32_t Cards = 61011;  // new ones at 8 o'clock
    static constexpr std::int32_t CardLoot = 61012;
    static constexpr std::int32_t VideoLadder = 61013;  // a free reward every 20 hours; two rungs for a day
    static constexpr std::int32_t Visits = 61014;       // for 2, 5 and 10 days
    static constexpr std::int32_t Streak = 61015;       // for 3 and 6 days in a row
    static constexpr std::int32_t Goals = 61016;        // a new one every day, but none on Wednesdays
    static constexpr std::int32_t FirstGoal = 61017;
    static constexpr std::int32_t SecondGoal = 61018;
    static constexpr std::int32_t ThirdGoal = 61019;
    static constexpr std::int32_t Winter = 61020;  // every year from 5 January for 10 days
    static constexpr std::int32_t World = 61021;
    static constexpr std::int32_t Fence = 61022;
    static constexpr std::int32_t Gate = 61023;
    static constexpr std::int32_t Well = 61024;

    MetaGame();
    ~MetaGame();

    // Makes the player the local one again, as after Reload.
    void Seat();
    std::int32_t Held(std::int32_t etid) const { return player->GetResourceValue(etid, Now(), true); }
    void Hold(std::int32_t etid, std::int32_t amount) {
        player->SetResourceValue(etid, amount, Now(), GrantContextType::Admin);
    }
    const schema::ShopItem& Item(std::string_view id) const;  // of the catalog
    // The command's error; empty when it went well.
    std::string Send(const PlayerCommand& command) { return Execute(*this, command)->error_message(); }
};

}
