/*
 * Reads the calendar of live operations from the start reply and puts its effects where they take
 * hold. For each record LiveOpsInstance::Parse reads the schedule, then the effects, and applies
 * them only once the whole list has been read: modifiers stay on the instance, messages go to the
 * MOTD manager. A record with one bad effect therefore leaves no message behind, and Init skips it
 * and goes on with the next. ServiceLocator::MOTDs must be set before Init runs.
 */
#include "services/social/events/live_ops_manager.h"

#include <variant>

#include "content/requirements/requirement_json.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "services/discovery/motd_manager.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

namespace {

const Logger log("Zedoza.Services.Social.LiveOpsInstance");
const Logger effectLog("Zedoza.Services.Social.BaseLiveOpsEffect");

// Keeps the ids of these messages apart from those that discovery brings.
constexpr std::int64_t LiveOpsMotdOffset = 300'000'000;

// Lives only from ReadMessage until LiveOpsInstance::Parse hands the message over.
struct MOTDLiveOpsEffect {
    Game::MOTD motd;
};

using Effect = std::variant<MOTDLiveOpsEffect, LeaguePointsModifierLiveOpsEffect>;

std::optional<Effect> ReadMessage(const Json& effect, const ScheduledInstance& instance) {
    const Json* record = SafeGetDict(effect, "MOTD");
    if (!record) return Refuse(effectLog, "Failed to parse motd live ops effect, raw MOTD was not present");
    // Works on a copy because the dates and the id are overwritten with those of the instance,
    // whatever the message itself brought.
    Json message = *record;
    message["LiveDate"] = instance.startsOn.UnixSeconds();
    message["ExpiresDate"] = instance.endsOn.UnixSeconds();
    // Instance 42 gives message id 300000042. The minimum is taken before the addition so that a
    // huge id ends at INT64_MAX instead of overflowing. The schedule refuses negative ids, so the
    // result is never below the offset.
    message["Id"] = std::min(instance.uniqueId, INT64_MAX - LiveOpsMotdOffset) + LiveOpsMotdOffset;
    const auto motd = Game::MOTD::Parse(message);
    if (!motd) return Refuse(effectLog, "Failed to parse MOTD effect");
    return MOTDLiveOpsEffect{*motd};
}

std::optional<Effect> ReadModifier(const Json& effect) {
    const auto refuse = [](const auto&... objection) {
        return Refuse(effectLog, "Failed to parse league points live ops effect, ", objection...);
    };
    const Json* record = SafeGetDict(effect, "LeaguePointModifier");
    if (!record) return refuse("raw config was not present");
    LeaguePointsModifierLiveOpsEffect read;
    read.multiplier = SafeGetFloat(*record, "Multiplier");
    // A modifier has to raise the points: 1.5 passes, while 1 and anything lower are refused.
    if (read.multiplier <= 1) return refuse("raw config had a bad multiplier ", read.multiplier);

    const Json* actions = SafeGetList(*record, "Actions");
    if (!actions) return refuse("raw config had no actions list");
    if (actions->empty()) return refuse("raw config had an empty actions list");
    for (const Json& action : *actions) {
        if (!action.is_string() || action == "") return refuse("action wasn't a string");
        read.actions.push_back(action);
    }
    // The requirements stand beside "LeaguePointModifier" in the effect, not inside it.
    read.requirements =
        Game::ParseRequirementSet(ObjectAt(effect, "Requirements"), Game::GameState::Player.get());
    return read;
}

std::optional<Effect> ReadEffect(const Json& record, const ScheduledInstance& instance) {
    const std::string name = SafeGetString(record, "EffectType");
    if (name.empty()) return Refuse(effectLog, "Failed to parse life ops effect, no effect type was present");
    const auto type = ParseEnum<LiveOpsEffectType>(name);
    if (!type) return Refuse(effectLog, "Failed to parse life ops effect, unknown effect type");

    std::optional<Effect> effect;
    // A type added to LiveOpsEffectType is refused here until it gets a branch of its own, and its
    // whole instance is refused with it.
    if (type == LiveOpsEffectType::MOTD) effect = ReadMessage(record, instance);
    else if (type == LiveOpsEffectType::LeaguePointsModifier) effect = ReadModifier(record);
    else return {};
    if (!effect) effectLog.Error("Failed to parse effect");
    return effect;
}

std::optional<std::vector<Effect>> ReadEffects(const Json& configuration, const ScheduledInstance& instance) {
    const Json* records = SafeGetList(configuration, "Effects");
    // A missing list fails the instance, but an empty one is accepted and gives an instance
    // without effects.
    if (!records) return Refuse(log, "Failed to parse live ops event, no effects");
    std::vector<Effect> effects;
    for (const Json& record : *records) {
        if (!record.is_object())
            return Refuse(log, "Failed to parse live ops event, effect wasn't a dictionary");
        auto effect = ReadEffect(record, instance);
        if (!effect) return Refuse(log, "Failed to parse live ops event, failed to parse effect");
        effects.push_back(std::move(*effect));
    }
    return effects;
}

}

// Compares names exactly, case included. It looks at neither the requirements nor the dates of the
// instance, which are left to the caller.
bool LeaguePointsModifierLiveOpsEffect::Modifies(const std::string& action) const {
    return std::ranges::any_of(actions,
                               [&](const std::string& name) { return name == action || name == "*"; });
}

std::shared_ptr<LiveOpsInstance> LiveOpsInstance::Parse(const Json& record) {
    const auto schedule = ScheduledInstance::Parse(record, log);
    // The schedule comes first because messages take their dates and id from it. Without one the
    // effects are nothing too, so the single check below covers both failures.
    const auto effects = schedule ? ReadEffects(ObjectAt(record, "Configuration"), *schedule) : std::nullopt;
    if (!effects) return nullptr;

    LiveOpsInstance read{*schedule};
    // Nothing is refused from here on, so handing messages to their manager can't be followed by a
    // null result.
    for (const Effect& effect : *effects) {
        if (const auto* modifier = std::get_if<LeaguePointsModifierLiveOpsEffect>(&effect))
            read.leaguePointsModifiers.push_back(*modifier);
        else Game::ServiceLocator::MOTDs->AddMOTD(std::get<MOTDLiveOpsEffect>(effect).motd);
    }
    return std::make_shared<LiveOpsInstance>(std::move(read));
}

void LiveOpsManager::Init(const Json& initReply) {
    const Json* catalog = SafeGetDict(ObjectAt(initReply, "LiveOpsInit"), "Catalog");
    if (!catalog) return;
    // Set before the records are read, so a catalog that is empty or has no readable record still
    // counts as enabled.
    isEnabled_ = true;
    // Where two records share an id, the later instance takes the earlier one's place in the
    // catalog.
    for (const Json& record : ListAt(*catalog, "LiveOpsEvents"))
        if (const auto instance = record.is_object() ? LiveOpsInstance::Parse(record) : nullptr)
            catalog_.Add(instance);
}

}
