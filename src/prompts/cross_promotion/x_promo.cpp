/*
 * Reads cross-promotions from JSON text and picks the one to show now. Init merely stores the
 * text; OnPlayerLoaded must follow once there is a player, because rewards and requirements are
 * read against that player's templates. GetXPromo then tests the kept promotions afresh on each
 * call. The reading functions fill a promotion in place and stop at the first complaint, which
 * XPromo::Parse logs before answering with nothing.
 */
#include "prompts/cross_promotion/x_promo.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "commands/ads/ad_reward_commands.h"
#include "commands/rules/feature.h"
#include "content/requirements/requirement_json.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/resources.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "schema/services/discovery.pb.h"

namespace Zedoza::Game {

using namespace DictionaryExtensions;

namespace {

const Logger log("Zedoza.Game.XPromoManager");

// Each of these answers what is wrong, if anything.
using Complaint = std::optional<std::string>;

// A complaint about a single reward rejects the whole promotion, since ReadPresentation passes it
// on.
Complaint ReadReward(const Json& reward, XPromo& promo) {
    const Player& player = *GameState::Player;
    if (!reward.is_object()) return Text("Grant was not a dictionary ", promo.Id);
    const std::string name = SafeGetString(reward, "grantSubjectId");
    if (name.empty()) return Text("ETID not set ", promo.Id);
    // Must precede the lookup below, whose result is dereferenced without a further check.
    if (!player.EntityTemplateExists(name)) return "Failed to find entity template by id " + name;
    const schema::EntityTemplate& et = *player.GetEntityTemplateByNameThisIsExpensive(name);
    if (!et.components().has_resource()) return "Failed to find a resource to grant " + name;
    const std::int32_t amount = SafeGetInt(reward, "grantAmount");
    if (amount <= 0) return Text("Amount was missing or zero ", promo.Id);

    // Appends, so the grants of several rewards add up.
    promo.Grants.MergeFrom(MakeResourceGrants(et.entity_template_id(), amount));
    // A promotion has room for one set of requirements; if several rewards bring some, those of
    // the last one hold.
    if (const Json* requirements = SafeGetDict(reward, "Requirements"))
        promo.Requirements = ParseRequirementSet(*requirements, &player);
    return {};
}

Complaint ReadPresentation(const Json& payload, XPromo& promo) {
    // Only the first three are required, as checked below. The other texts may stay empty.
    for (const auto& [key, text] : {std::pair("Prefab", &promo.Prefab),
                                    {"ActionUrl", &promo.ActionUrl},
                                    {"SplashImage", &promo.SplashImage},
                                    {"TitleText", &promo.TitleText},
                                    {"HeaderText1", &promo.HeaderText1},
                                    {"HeaderText2", &promo.HeaderText2},
                                    {"RewardPrefix", &promo.RewardPrefix},
                                    {"RewardSuffix", &promo.RewardSuffix},
                                    {"RewardCTA", &promo.RewardCTA},
                                    {"ButtonText", &promo.ButtonText}})
        *text = SafeGetString(payload, key);
    // No other layout of the game is the backend's to open.
    if (std::ranges::count(ListResources("UI/Promotions", ".qml"), promo.Prefab) == 0)
        return "Failed to deserialize Xpromo - no prefab was present";
    if (promo.ActionUrl.empty()) return "Failed to deserialize Xpromo - no action url was present";
    if (promo.SplashImage.empty()) return "Failed to deserialize Xpromo - no splash image was present";

    promo.CooldownSeconds = SafeGetInt(payload, "CooldownSeconds");
    if (const auto countries = SafeGetList<std::string>(payload, "Countries", std::nullopt, false))
        promo.Countries = *countries;
    // Matters for a list that holds nothing but an empty string: it becomes empty, which
    // IsCountryAllowed takes as open to all countries.
    std::erase(promo.Countries, "");
    if (const Json* rewards = SafeGetList(payload, "Rewards"))
        for (const Json& reward : *rewards)
            if (const Complaint complaint = ReadReward(reward, promo)) return complaint;
    return {};
}

Complaint Read(const Json& object, XPromo& promo) {
    const std::int64_t start = SafeGetLong(object, "StartTime"), end = SafeGetLong(object, "EndTime");
    // Read ahead of the checks and the payload, so that later complaints, and the exception
    // handler in XPromo::Parse, can name the promotion.
    promo.Id = SafeGetLong(object, "Id");
    if (start < 1) return "Failed to parse XPromo, missing live date";
    if (end < 1) return "Failed to parse XPromo, missing end date";
    if (promo.Id < 1) return "Failed to parse XPromo, missing id";
    promo.StartDate = DateTime::FromUnixSeconds(start);
    promo.EndDate = DateTime::FromUnixSeconds(end);
    promo.ToAppId = SafeGetLong(object, "ToAppId");

    // The payload is a string that itself contains JSON, so it needs a parse of its own.
    const std::string text = SafeGetString(object, "JsonPayload");
    if (text.empty()) return "Failed to parse XPromo, missing JSON payload";
    const Json payload = TryParseJson(text);
    if (!payload.is_object()) return Text("payload was was messed up ", promo.Id, " - ", text);
    return ReadPresentation(payload, promo);
}

bool IsDue(const XPromo& promo) {
    const Player& player = *GameState::Player;
    const DateTime now = GameTime::Now();
    // A promotion never shown counts as shown at Unix time 0, which puts any ordinary cooldown
    // long in the past. One shown at 1000 with a cooldown of 600 is due again from 1600.
    const std::int64_t lastShown = ValueOr(player.Record().xpromo_cooldown(), promo.Id, 0);
    return promo.IsLive() && promo.IsCountryAllowed() &&
           RequirementManager::CheckVisibleAndUnlocked(promo.Requirements ? &*promo.Requirements : nullptr,
                                                       player, now) &&
           ClaimXPromoRewardCommand::CanClaim(player, promo.Id) &&
           now.UnixSeconds() - lastShown >= promo.CooldownSeconds;
}

}

std::optional<XPromo> XPromo::Parse(const Json& object) {
    // Declared outside the try block so that the handler can still read its id.
    XPromo promo;
    Complaint complaint;
    try {
        complaint = Read(object, promo);
    } catch (const std::exception& error) {
        complaint = Text("Caught exception deserializing json payload for motd ", error.what(), " motd id ",
                         promo.Id);
    }
    if (!complaint) return promo;
    log.Error(*complaint);
    return {};
}

// Both ends are exclusive: at the exact second of the start or the end it isn't live.
bool XPromo::IsLive() const { return StartDate < GameTime::Now() && GameTime::Now() < EndDate; }

bool XPromo::IsCountryAllowed() const {
    // With a list of countries but no known location, the answer is no.
    return Countries.empty() ||
           (GameState::GeoIp && std::ranges::count(Countries, GameState::GeoIp->country_iso()) > 0);
}

void XPromoManager::Init(std::string payload) {
    payload_ = std::move(payload);
    // OnPlayerLoaded only appends, so promotions of an earlier payload have to go here.
    promotions_.clear();
}

// An error in the text as a whole ends up in the handler below, while a faulty entry costs only
// itself, because XPromo::Parse catches its own exceptions and the loop goes on.
void XPromoManager::OnPlayerLoaded() try {
    if (payload_.empty()) return;
    const Json list = ParseJson(payload_);
    if (!list.is_array()) return;
    for (const Json& object : list) {
        if (!object.is_object()) log.Error("XPromo was not an object ");
        else if (const auto promo = XPromo::Parse(object); !promo) log.Error("Failed to parse XPromo");
        else if (promo->IsLive()) promotions_.push_back(std::make_shared<XPromo>(*promo));
    }
} catch (const JsonError& error) {
    log.Error("Caught error parsing XPromos ", error.what());
}

std::shared_ptr<const XPromo> XPromoManager::GetXPromo() const {
    if (!Feature::IsUnlocked(KnownETs::FeatureXPromo)) return nullptr;
    // Among several that are due, the one earliest in the payload wins. The caller shares
    // ownership, so its promotion outlives a later Init that clears the list.
    const auto due = std::ranges::find_if(promotions_, [](const auto& promo) { return IsDue(*promo); });
    return due == promotions_.end() ? nullptr : *due;
}

}
