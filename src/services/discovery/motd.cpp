/*
 * Builds a message of the day from JSON and answers questions about its state. Parse hands the
 * object to Read, which takes date and id from it and the content from its payload text or,
 * without one, from the object itself; settings, kinds and grants are then read in that order.
 * Each step returns a Fault, where an empty one means success, and the first fault ends the
 * reading and is logged. The questions compare the finished message with the game clock and the
 * player's record, so their answers change over time.
 */
#include "services/discovery/motd.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "commands/social/event_reward_commands.h"
#include "common/texts/text.h"
#include "content/requirements/requirement_json.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "runtime/clock/time_utils.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

using namespace DictionaryExtensions;

static const Logger log("Zedoza.Game.MOTD");

namespace {

using Fault = std::optional<std::string>;

// Names must match exactly, case included. Only the members passed in count, so a caller can leave
// out some of the enum.
template <class Enum>
std::optional<Enum> FindNamed(const std::string& name, std::initializer_list<Enum> members) {
    for (const Enum member : members)
        if (NameOf(member) == name) return member;
    return {};
}

void ReadSettings(const Json& object, MOTD& motd) {
    // Zero or less leaves the date unset, and IsExpired then goes by Duration.
    if (const std::int64_t expires = SafeGetLong(object, "ExpiresDate"); expires > 0)
        motd.ExpiresDate = DateTimeExtensions::FromUnixTime(expires);
    // The struct's own value is passed as the default, so the 7 days are stated in one place.
    motd.Duration = SafeGetInt(object, "Duration", motd.Duration);
    motd.AlwaysLive = SafeGetBool(object, "AlwaysLive");
    if (const Json* requirements = SafeGetDict(object, "Requirements"))
        motd.Requirements = ParseRequirementSet(*requirements, &*GameState::Player);
    motd.Header = SafeGetString(object, "Header");
    motd.Body = SafeGetString(object, "Body");
    motd.ImageUrl = SafeGetString(object, "ImageUrl");
    motd.ShowPostedOn = SafeGetBool(object, "ShowPostedOn", true);
    motd.ActionText = SafeGetString(object, "ActionText");
    motd.ActionUrl = SafeGetString(object, "ActionUrl");
    motd.RewardOnOpen = SafeGetBool(object, "RewardOnOpen");
    motd.ShowRewardsSection = SafeGetBool(object, "ShowRewardsSection", true);
    motd.RewardsLabel = SafeGetString(object, "RewardsLabel");
}

// Must follow ReadSettings, as it checks the ActionUrl and ImageUrl read there.
Fault ReadKinds(const Json& object, MOTD& motd) {
    using enum MOTDTemplateType;
    using enum MOTDActionType;
    const std::string pageName = SafeGetString(object, "Template");
    if (pageName.empty()) return Text("Motd ", motd.Id, " was missing a template");
    const auto page = FindNamed(pageName, {Image, Body, RewardedBody, ImageRewardedBody});
    if (!page) return "Unknown template type " + pageName;
    motd.Template = *page;

    const std::string actionName = SafeGetString(object, "ActionType");
    const auto action = FindNamed(actionName, {Claim, Support, URL});
    // A missing action is fine and becomes None; a name outside the three is a fault.
    if (!action && !actionName.empty()) return "Unknown action type " + actionName;
    motd.ActionType = action.value_or(None);

    // An optional without a value equals no member, so this is false for a message without an
    // action.
    if (action == URL && motd.ActionUrl.empty()) return "Action type was url, but no url was present";
    if (motd.HasImage() && motd.ImageUrl.empty())
        return "Template time was image, but no image url was present";
    return {};
}

// Adds one entry to the grants. The template is looked up by name but granted by its id, and it
// must have a resource component, since the grant made here is one of resources.
Fault ReadGrant(const Json& grant, MOTD& motd) {
    if (!grant.is_object()) return Text("Grant was not a dictionary ", motd.Id);
    const std::string name = SafeGetString(grant, "entity_template_id");
    if (name.empty()) return Text("ETID not set ", motd.Id);
    const schema::EntityTemplate* et = GameState::Player->GetEntityTemplateByNameThisIsExpensive(name);
    if (!et) return "Failed to find entity template by id " + name;
    if (!et->components().has_resource()) return "Failed to find a resource to grant " + name;
    const std::int32_t amount = SafeGetInt(grant, "amount");
    if (amount <= 0) return Text("Amount was missing or zero ", motd.Id);
    motd.Grants.MergeFrom(MakeResourceGrants(et->entity_template_id(), amount));
    return {};
}

Fault ReadContent(const Json& object, MOTD& motd) {
    ReadSettings(object, motd);
    if (Fault fault = ReadKinds(object, motd)) return fault;
    if (const Json* grants = SafeGetList(object, "Grants"))
        for (const Json& grant : *grants)
            if (Fault fault = ReadGrant(grant, motd)) return fault;

    // Grants need a way to the player: either opening the message gives them, or it has an action.
    // Any action but None will do here.
    if (!motd.Grants.empty() && !motd.RewardOnOpen && motd.ActionType == MOTDActionType::None)
        return Text("MOTD had grants but no way to claim it ", motd.Id);
    // The reverse check: a template that shows rewards needs at least one grant. Grants under a
    // plain Image or Body template are accepted.
    const bool isRewarded = motd.Template == MOTDTemplateType::RewardedBody ||
                            motd.Template == MOTDTemplateType::ImageRewardedBody;
    if (isRewarded && motd.Grants.empty()) return "MOTD was rewarded, but no grants were present";
    return {};
}

// Date and id are read from the outer object, before the payload, so that later faults can name
// the message.
Fault Read(const Json& object, MOTD& motd) {
    const std::int64_t liveDate = SafeGetLong(object, "LiveDate");
    if (liveDate < 1) return "Failed to parse MOTD, missing live date";
    motd.LiveDate = DateTimeExtensions::FromUnixTime(liveDate);
    motd.Id = SafeGetLong(object, "Id");
    if (motd.Id <= 0) return "Failed to parse MOTD, missing id";

    const std::string text = SafeGetString(object, "JsonPayload");
    // With a payload text, the content comes from that alone: a Header beside JsonPayload is not
    // read.
    if (text.empty()) return ReadContent(object, motd);
    const Json payload = TryParseJson(text);
    if (!payload.is_object()) return Text("payload was messed up ", motd.Id, " - ", text);
    return ReadContent(payload, motd);
}

}

// The message is declared outside the try block so that the handler can log its id, which is still
// 0 if the exception came before the id was read.
std::optional<MOTD> MOTD::Parse(const Json& object) {
    MOTD motd;
    try {
        const Fault fault = Read(object, motd);
        if (!fault) return motd;
        log.Error(*fault);
    } catch (const std::exception& error) {
        log.Error("Caught exception deserializing json payload for motd ", error.what(), " motd id ",
                  motd.Id);
    }
    return {};
}

bool MOTD::HasImage() const {
    return Template == MOTDTemplateType::Image || Template == MOTDTemplateType::ImageRewardedBody;
}

bool MOTD::IsLive() const { return LiveDate < GameTime::Now(); }

// A set ExpiresDate decides alone, whatever Duration says. Otherwise a message live from second
// 1,000,000 with a Duration of 7 ends at 1,000,000 + 7 * 86,400 = 1,604,800. The days are widened
// to 64 bits first, because the product would overflow 32 bits from 24,856 days on.
bool MOTD::IsExpired() const {
    if (ExpiresDate) return *ExpiresDate < GameTime::Now();
    const std::int64_t end = LiveDate.UnixSeconds() + std::int64_t{Duration} * 86'400;
    return Duration >= 1 && DateTimeExtensions::FromUnixTime(end) < GameTime::Now();
}

// A message that went live before the player installed the game is old news to them, unless it is
// marked AlwaysLive.
bool MOTD::IsRelevantToPlayer() const {
    return AlwaysLive || LiveDate >= ToDateTime(GameState::Player->Record().install_date());
}

bool MOTD::HasBeenSeen() const {
    return std::ranges::count(GameState::Player->Record().seen_motds(), Id) > 0;
}

// Without grants the answer is false and the command isn't asked.
bool MOTD::HasUnclaimedReward() const {
    return !Grants.empty() && MarkMOTDRewardedCommand::CanClaim(*GameState::Player, Id);
}

}
