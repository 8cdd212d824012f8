/*
 * Turns the prize tables of events from JSON into typed tiers and back, and looks up the tier for
 * a position. EventRewardStructure::Parse walks "Tiers" in order and passes each entry with its
 * index to EventRewardTier::Parse, which reads the thresholds first and the grants after them. A
 * tier or grant that can't be read fails the whole table. Grants are read and written against
 * GameState::Player, which must be set before a table with grants goes either way.
 */
#include "services/social/events/event_rewards.h"

#include "content/grants/grant_json.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "services/social/transport/social_transport.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;
using Game::GameState;

static const Logger tierLog("Zedoza.Services.Social.EventRewardTier");
static const Logger log("Zedoza.Services.Social.EventRewardStructure");

// They come as an object, or as the text of one.
static std::optional<Json> ReadRewardsObject(const Json& tier) {
    if (const Json* rewards = SafeGetDict(tier, "Rewards")) return std::make_optional(*rewards);
    const std::string text = SafeGetString(tier, "Rewards");
    if (text.empty()) return Refuse(tierLog, "No rewards provided");
    Json rewards = TryParseJson(text);
    // Text that holds valid JSON of another kind, such as [] or 5, is refused here as well.
    if (!rewards.is_object()) return Refuse(tierLog, "Null result from decoding json ", Redacted(text));
    return std::make_optional(std::move(rewards));
}

std::optional<EventRewardTier> EventRewardTier::Parse(std::int32_t tierNum, const Json& record) {
    // -1 marks a missing threshold. A tier without "StartThreshold" and "EndThreshold" is still
    // accepted, but it matches no position from 0 up, since 0 <= -1 is false.
    EventRewardTier read{.tierNum = tierNum,
                         .thresholdType = SafeGetInt(record, "ThresholdType", -1),
                         .startThreshold = SafeGetInt(record, "StartThreshold", -1),
                         .endThreshold = SafeGetInt(record, "EndThreshold", -1),
                         .startPercentThreshold = SafeGetFloat(record, "StartPercentThreshold", -1),
                         .endPercentThreshold = SafeGetFloat(record, "EndPercentThreshold", -1),
                         .iconPrefab = SafeGetString(record, "Presentation")};
    if (read.thresholdType < 0) return Refuse(tierLog, "Event reward tier missing threshold type");

    const std::optional<Json> rewards = ReadRewardsObject(record);
    if (!rewards) return {};
    read.hideQuantity = SafeGetBool(*rewards, "HideQuantity");
    const Json* grants = SafeGetList(*rewards, "Grants");
    if (!grants) return Refuse(tierLog, "No grants found");
    for (const Json& item : *grants) {
        if (!item.is_object()) return Refuse(tierLog, "Non object grant found");
        auto grant = Game::ParseGrant(item, *GameState::Player);
        if (!grant) return {};
        // A grant whose type is the enum's zero value is dropped without failing the tier, so
        // rewards may be shorter than "Grants", or empty.
        const bool givesSomething = grant->grant_type() != schema::GrantType{};
        if (givesSomething) read.rewards.Add(std::move(*grant));
    }
    return read;
}

// Parse takes the icon from "Presentation" and the HideQuantity flag from within "Rewards"; it
// doesn't read their second copies. tierNum is left out because Parse counts it anew from the
// list.
Json EventRewardTier::ToJsonDictionary() const {
    Json grants = Json::array();
    for (const schema::Grant& grant : rewards)
        grants.push_back(Game::ToJsonDictionary(grant, *GameState::Player));
    return {{"ThresholdType", thresholdType},
            {"StartThreshold", startThreshold},
            {"EndThreshold", endThreshold},
            {"Presentation", iconPrefab},
            {"HideQuantity", hideQuantity},
            {"StartPercentThreshold", startPercentThreshold},
            {"EndPercentThreshold", endPercentThreshold},
            {"Rewards", {{"IconPrefab", iconPrefab}, {"HideQuantity", hideQuantity}, {"Grants", grants}}}};
}

std::optional<EventRewardStructure> EventRewardStructure::Parse(const Json& record) {
    const Json* tiers = SafeGetList(record, "Tiers");
    if (!tiers) return Refuse(log, "Event rewards missing tiers");
    EventRewardStructure read;
    for (const Json& item : *tiers) {
        if (!item.is_object()) return Refuse(log, "Non object in tiers");
        auto tier = EventRewardTier::Parse(static_cast<std::int32_t>(read.prizeTiers.size()), item);
        if (!tier) return Refuse(log, "Failed to parse reward tier");
        read.prizeTiers.push_back(std::move(*tier));
    }
    return read;
}

Json EventRewardStructure::ToJsonDictionary() const { return {{"Tiers", WriteEach(prizeTiers)}}; }

const EventRewardTier* EventRewardStructure::GetRewardForPosition(std::int32_t position) const {
    // With tiers 0 to 0 and 1 to 9, position 5 fails 5 <= 0 and gets the second. The pointer leads
    // into prizeTiers, so it holds only until that vector is changed or destroyed.
    for (const EventRewardTier& tier : prizeTiers)
        if (tier.startThreshold <= position && position <= tier.endThreshold) return &tier;
    return nullptr;
}

}
