/*
 * Answers a content requirement with one 32-bit number about the player, the device, the install
 * or the time. GetCurrentRequirementsValue offers the requirement to RequirementManager first and,
 * if that has no answer, finds its type in the Rules table, whose entries read the player directly
 * or call the small helpers above the table. Yes-or-no rules come out as 1 or 0. Features and
 * single-time rewards carry requirements of their own, so their rules lead back into
 * RequirementManager.
 */
#include <algorithm>
#include <chrono>
#include <cmath>

#include "common/texts/qt_text.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/known_ets.h"
#include "player/features/daily_bonus_manager.h"
#include "player/player.h"
#include "player/player_surroundings.h"
#include "player/record_values.h"
#include "player/rules/level_manager.h"
#include "player/rules/spending.h"
#include "player/rules/subscriptions.h"
#include "player/saved_names.h"
#include "player/stage_chain.h"
#include "runtime/clock/game_time.h"
#include "runtime/configuration/environment.h"
#include "runtime/device/device.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/booster.pb.h"
#include "schema/player/player.pb.h"
#include "schema/services/discovery.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.Player");

namespace {

// The value given for a requirement type without a rule, and for a feature rule whose etid does
// not lead to a feature.
constexpr std::int32_t Unanswered = 9999;
// The largest 32-bit number, also the upper limit of what SecondsSince can return.
constexpr std::int32_t LongAgo = std::numeric_limits<std::int32_t>::max();

// Goes through QString so that letters outside ASCII are lowered too, independently of the system
// locale.
std::string ToLower(const std::string& text) { return ToQt(text).toLower().toStdString(); }

// Case counts here, unlike in IsSameText and BeginsWith; NamesCountry lowers both sides itself,
// while the locale rule compares the text as written. An empty part is found in any text.
bool Contains(const std::string& text, const std::string& part) {
    return text.find(part) != std::string::npos;
}
bool IsSameText(const std::string& a, const std::string& b) { return ToLower(a) == ToLower(b); }
// An empty start matches any text, so a campaign requirement with an empty subject holds for
// everyone.
bool BeginsWith(const std::string& text, const std::string& start) {
    return ToLower(text).starts_with(ToLower(start));
}

// With any of the requirement's subjects, or with the single one where it has no list.
bool MatchesAnySubject(const schema::Requirement& requirement, const std::string& text,
                       bool (*matches)(const std::string& text, const std::string& subject)) {
    // The single subject is read only when the list is empty; otherwise one match in the list is
    // enough. The text goes first and the subject second, which matters for BeginsWith: "Android
    // 13" with the subjects "ios" and "android" matches on the second, but would not with the
    // arguments swapped.
    if (requirement.check_subjects().empty()) return matches(text, requirement.check_subject());
    return std::ranges::any_of(requirement.check_subjects(),
                               [&](const std::string& subject) { return matches(text, subject); });
}

// Finds the history field by its name in the protobuf schema, so content can refer to a new field
// without a change here. Renaming a field in the schema breaks the requirements that name it: they
// then read 0.
std::int32_t HistoryValue(const Player& player, const std::string& name) {
    const schema::PlayerHistory& history = player.Record().player_history();
    const auto* field = history.GetDescriptor()->FindFieldByName(name);
    // GetInt32 accepts only a singular int32 field; protobuf treats a field of another type as a
    // fatal usage error, so content may name only int32 fields.
    return field ? history.GetReflection()->GetInt32(history, field) : 0;
}

std::int32_t WholeAverageCpm(const Player& player, const std::string& adKind) {
    return Saturate(GetAverageCPM(player, adKind, std::numeric_limits<std::int32_t>::max()));
}

// A requirement without a track etid, or with a negative one, asks for the player level itself.
std::int32_t TrackLevel(const Player& player, std::int32_t trackEtid) {
    return LevelManager::GetLevel(player, trackEtid > 0 ? trackEtid : KnownETs::FeaturePlayerLevel);
}

// Counts spans of 24 hours, not calendar dates: an install at 23:00 checked at 01:00 the next
// morning is two hours old and still gives 0.
std::int32_t DaysSinceInstall(const Player& player, DateTime time) {
    return Saturate((time - ToDateTime(player.Record().install_date())) / std::chrono::days(1));
}

// Gives 1 or 0 for a feature and Unanswered for any other etid. Checking the template first keeps
// IsFeatureUnlocked from logging an error and answering false, which would look like a locked
// feature.
std::int32_t FeatureValue(const Player& player, std::int32_t featureEtid) {
    const schema::EntityTemplate* et = player.GetEntityTemplateById(featureEtid);
    return et && et->components().has_feature() ? player.IsFeatureUnlocked(featureEtid) : Unanswered;
}

// A reported size of zero or less counts as unknown and is replaced by 2048, so that RAM
// requirements still get a plausible amount.
std::int32_t MemoryMegabytes() {
    constexpr std::int32_t WhenUnknown = 2048;
    return Device::Current().systemMemorySize > 0 ? Device::Current().systemMemorySize : WhenUnknown;
}

// Measures from the game clock, not from the time passed to the rule. The result is rounded to the
// nearest second, so 89.6 seconds give 90. A timestamp ahead of the clock, say by 3 seconds, gives
// LongAgo, as does an age too large for 32 bits.
std::int32_t SecondsSince(DateTime timestamp) {
    const double seconds = std::nearbyint(ToSeconds(GameTime::Now() - timestamp));
    // The range is checked while the value is still a double, because converting a double that
    // does not fit into an int is undefined behaviour.
    return seconds < 0 || seconds > LongAgo ? LongAgo : static_cast<std::int32_t>(seconds);
}

// Available means not yet claimed and with its claim requirements met at the given time. An etid
// that leads to no template, or to one without a single-time grant, is a content error: it is
// logged and counts as not available.
bool IsRewardAvailable(const Player& player, std::int32_t etid, DateTime time) {
    const schema::EntityTemplate* reward = player.GetEntityTemplateById(etid);
    if (!reward) {
        log.Error("Couldn't find entity template by to grant for single time reward ", etid);
        return false;
    }
    if (!reward->components().has_single_time_grant()) {
        log.Error("Entity template didn't have a single time grant component ", etid);
        return false;
    }
    const schema::SingleTimeRewardComponent& component = reward->components().single_time_grant();
    // Reading an unset protobuf message field yields a default instance, so the presence check is
    // what lets RequirementManager tell a reward without requirements, passed as null, from one
    // that has them.
    const auto* requirements = component.has_claim_requirements() ? &component.claim_requirements() : nullptr;
    // The claim is tested first, so the requirements of an already claimed reward are not
    // evaluated.
    return !player.HasClaimedSingleTimeReward(etid) &&
           RequirementManager::CheckVisibleAndUnlocked(requirements, player, time);
}

// The name must be spelled exactly like the enum value in the schema, including case. An unknown
// name is logged and counts as locked.
bool IsClassUnlocked(const Player& player, const std::string& name) {
    schema::TowerClass towerClass;
    if (schema::TowerClass_Parse(name, &towerClass)) return player.IsTowerClassUnlocked(towerClass);
    log.Error("There is no tower class named ", name);
    return false;
}

// A player already at the maximum level passes without a cost check. Otherwise the amount of the
// linked resource must reach the card cost: with a cost of 20, holding 20 is enough and 19 is not.
// Where no cost is found the answer is false.
bool HasEnoughForMaxUpgrade(const Player& player, std::int32_t etid, DateTime time) {
    if (player.IsMaxUpgradeLevel(etid)) return true;
    const auto cost = player.GetUpgradeCost(etid);
    return cost && player.GetResourceValue(player.GetLinkedEtid(etid), time, true) >= cost->towerCards;
}

// Each slot has its own cooldown id, counted up from PowerUpSlotCooldownIdBegin, so slot 2 uses
// the begin value plus 2. Being active is checked first, so the slot is looked up only for an
// active power-up.
bool IsPowerUpReady(const Player& player, std::int32_t etid) {
    return player.IsPowerUpActive(etid) &&
           !player.IsCooldownActive(Player::PowerUpSlotCooldownIdBegin + player.GetPowerUpSlot(etid));
}

// The offer needs an entry in the record, must not be completed and must expire strictly later
// than the given time; one that expires exactly then is no longer running.
bool IsOfferRunning(const Player& player, std::int32_t offerEtid, DateTime time) {
    const auto offer = player.Record().lto_state().find(offerEtid);
    return offer != player.Record().lto_state().end() && !offer->second.current_is_completed() &&
           ToDateTime(offer->second.expires_on()) > time;
}

// The subject is a text holding country codes, and the player's code is searched for inside it:
// "US" is found in "ca,us,gb".
bool NamesCountry(const std::string& countries) {
    const std::string country = GameState::GeoIp ? GameState::GeoIp->country_iso() : "";
    // Without the check for an empty code, a player whose country is unknown would match every
    // list, since an empty string is found in any text.
    return !country.empty() && Contains(ToLower(countries), ToLower(country));
}

// Falls back to the default locale while no preferences service is set, in which case
// EnglishRequirement holds.
std::string PreferredLocale() {
    return ServiceLocator::Preferences ? ServiceLocator::Preferences->Locale()
                                       : std::string(PlayerPreferencesManager::DefaultLocale);
}

using P = const Player&;
using R = const schema::Requirement&;
using T = DateTime;

// How a player's value for one type of requirement is found: a number, or whether something holds.
struct Rule {
    // Only the type of the lambda is used. The stored function creates a fresh one at each call,
    // so a rule cannot capture anything, and the whole table can be constexpr and hold plain
    // function pointers.
    template <class Lambda>
    constexpr Rule(schema::RequirementType type, Lambda)
        : type(type), value([](P player, R requirement, T time) -> std::int32_t {
              // The conversion to the return type happens here: a bool becomes 1 or 0. Wider
              // numbers would be cut down without notice, which is why rules with 64-bit sources
              // use Saturate themselves.
              return Lambda()(player, requirement, time);
          }) {}

    // The key for the lookup. If a type were listed twice, only its first entry would be used.
    schema::RequirementType type;
    std::int32_t (*value)(P player, R requirement, T time);
};

// Asked for again at each use, so a rule keeps no reference to surroundings from an earlier call.
const PlayerSurroundings& Around() { return PlayerSurroundings::Current(); }

// clang-format off
constexpr Rule Rules[] = {
    // Amounts
    {schema::ResourceRequirement, [](P p, R r, T t) { return p.GetResourceValue(r.check_subject_id(), t, true); }},
    {schema::CounterRequirement, [](P p, R r, T) { return p.GetCounterValue(r.check_subject()); }},
    {schema::FlagRequirement, [](P p, R r, T) { return p.GetFlag(r.check_subject(), -1); }},
    {schema::PlayerHistoryRequirement, [](P p, R r, T) { return HistoryValue(p, r.check_subject()); }},
    {schema::TotalLevelsCompletedRequirement, [](P p, R, T) { return p.CurWaveNumber(); }},
    {schema::WaveNumberRequirement, [](P p, R, T) { return p.CurWaveNumber(); }},
    {schema::WavesPastPrestigeRequirement, [](P p, R, T) { return p.Stages().FurthestWaveNumber() - p.Record().last_prestige_wave(); }},
    {schema::PrestigeWaveRequirement, [](P p, R, T) { return p.Record().last_prestige_wave(); }},
    {schema::WaveReachedRequirement, [](P p, R, T) { return p.HighestWaveNumber(); }},
    {schema::WaveKillCountRequirement, [](P p, R, T) { return p.Record().wave_kill_count(); }},
    {schema::TowerPlacementCountRequirement, [](P p, R, T) { return p.Record().tower_placement_states_size(); }},
    {schema::LifetimeSpendRequirement, [](P p, R, T) { return GetLifetimeSpendCents(p); }},
    {schema::AverageAdCpmRequirement, [](P p, R r, T) { return WholeAverageCpm(p, r.check_subject()); }},
    {schema::XpLevelRequirement, [](P p, R r, T) { return TrackLevel(p, r.check_subject_id()); }},
    {schema::ExperimentVariantRequirement, [](P p, R r, T) { return p.GetExperimentVariant(r.check_subject(), 0); }},

    // Times, in seconds unless days
    {schema::TimestampRequirement, [](P p, R r, T) { return SecondsSince(p.GetTimestamp(r.check_subject())); }},
    {schema::SessionSecondsRequirement, [](P p, R, T) { return Saturate(p.Record().session_seconds()); }},
    {schema::UnixTimestampRequirement, [](P, R, T t) { return Saturate(t.UnixSeconds()); }},
    {schema::InstallDateRequirement, [](P p, R, T) { return Saturate(p.Record().install_date().seconds()); }},
    {schema::DaysSinceInstallRequirement, [](P p, R, T t) { return DaysSinceInstall(p, t); }},

    // What holds for the player
    {schema::PremiumAccountRequirement, [](P p, R, T) { return HasPremiumAccount(p); }},
    {schema::Subscribed, [](P p, R, T) { return HasPremiumAccount(p); }},
    {schema::UxScriptCompleteRequirement, [](P p, R r, T) { return p.IsUXScriptComplete(r.check_subject_id()); }},
    {schema::TutorialCompleteRequirement, [](P p, R r, T) { return p.IsUXScriptComplete(r.check_subject_id()); }},
    {schema::SingleTimeRewardAvailableRequirement, [](P p, R r, T t) { return IsRewardAvailable(p, r.check_subject_id(), t); }},
    {schema::DailyBonusUnlockedAndReadyRequirement, [](P p, R r, T t) { return DailyBonusManager::HasClaimableReward(p, r.check_subject_id(), t); }},
    {schema::FeatureUnlockedRequirement, [](P p, R r, T) { return FeatureValue(p, r.check_subject_id()); }},
    {schema::TowerClassUnlockedRequirement, [](P p, R r, T) { return IsClassUnlocked(p, r.check_subject()); }},
    {schema::CanUpgrade, [](P p, R r, T) { return p.CanUpgrade(r.check_subject_id()); }},
    {schema::MaxUpgradeRequirement, [](P p, R r, T t) { return HasEnoughForMaxUpgrade(p, r.check_subject_id(), t); }},
    {schema::IsUnlockedRequirement, [](P p, R r, T) { return p.IsUnlocked(r.check_subject_id()); }},
    {schema::IsBoosterActivatableRequirement, [](P p, R r, T) { return p.CanActiveBooster(schema::Booster(r.check_subject_id())); }},
    {schema::IsPowerupActivatableRequirement, [](P p, R r, T) { return p.HasEmptyPowerUpSlot() && !p.IsPowerUpActive(r.check_subject_id()); }},
    {schema::PowerUpReadyRequirement, [](P p, R r, T) { return IsPowerUpReady(p, r.check_subject_id()); }},
    {schema::SeenPrestigePrompt, [](P p, R, T) { return p.GetCounterValue(SavedCounters::PrestigePromptSeen) > 0; }},
    {schema::HasPrestiged, [](P p, R, T) { return p.Record().prestige_count() > 0; }},
    {schema::IsLtoOffered, [](P p, R r, T t) { return IsOfferRunning(p, r.check_subject_id(), t); }},

    // What is known of the install, the device and the services
    {schema::InstallNetworkRequirement, [](P, R r, T) { return IsSameText(Around().GetAttribution().network, r.check_subject()); }},
    {schema::InstallCampaignRequirement, [](P, R r, T) { return BeginsWith(Around().GetAttribution().campaign, r.check_subject()); }},
    {schema::IncentivizedNetworkRequirement, [](P, R, T) { return Around().GetAttribution().isIncentivized; }},
    {schema::PartnerNetworkNetworkRequirement, [](P, R, T) { return Around().GetAttribution().isPartnerNetworkIncentivized; }},
    {schema::CPIRequirement, [](P, R, T) { return Around().GetAttribution().costPerInstallCents; }},
    {schema::PlatformRequirement, [](P, R r, T) { return r.check_subject() == Environment::Platform(); }},
    {schema::RamRequirement, [](P, R, T) { return MemoryMegabytes(); }},
    {schema::DeviceModelRequirement, [](P, R r, T) { return MatchesAnySubject(r, Device::Current().model, IsSameText); }},
    {schema::OSNameRequirement, [](P, R r, T) { return MatchesAnySubject(r, Device::Current().operatingSystem, BeginsWith); }},
    {schema::CountryCodeRequirement, [](P, R r, T) { return NamesCountry(r.check_subject()); }},
    {schema::LocaleRequirement, [](P, R r, T) { return Contains(r.check_subject(), PreferredLocale()); }},
    {schema::EnglishRequirement, [](P, R, T) { return PreferredLocale() == PlayerPreferencesManager::DefaultLocale; }},
    {schema::LeagueTierRequirement, [](P, R r, T) { return Around().GetLeagueTierName() == r.check_subject(); }},
    {schema::RewardedUserRequirement, [](P, R, T) { return Around().GetRewardedUserVariant("").has_value(); }},
    {schema::RewardedExperimentVariantRequirement, [](P, R r, T) { return Around().GetRewardedUserVariant(r.check_subject()).value_or(0); }},
};
// clang-format on

}

// The given time reaches only the rules that take it. Timestamp and feature rules read the game
// clock instead, so a check for another moment mixes the two.
std::int32_t Player::GetCurrentRequirementsValue(const schema::Requirement& requirement,
                                                 DateTime time) const {
    // Whatever RequirementManager can answer itself ends here; an empty result means the type is
    // left to the table. The table is therefore not consulted for a type answered here.
    if (const auto composite =
            RequirementManager::GenericGetCurrentRequirementsValue(requirement, time, *this))
        return *composite;
    // A linear search by the type member. A type without an entry ends at the end of the table,
    // which must be tested before the rule is called.
    const auto rule = std::ranges::find(Rules, requirement.requirement_type(), &Rule::type);
    return rule == std::end(Rules) ? Unanswered : rule->value(*this, requirement, time);
}

// An etid that does not lead to a feature is logged and counts as locked. Requirements are judged
// at the current game time, so callers cannot ask about another moment.
bool Player::IsFeatureUnlocked(std::int32_t featureEtid) const {
    const schema::EntityTemplate* et = GetEntityTemplateById(featureEtid);
    if (!et || !et->components().has_feature()) {
        log.Error("There is no feature with the etid ", featureEtid);
        return false;
    }
    return static_cast<bool>(RequirementManager::CheckVisibleAndUnlocked(
        GetRequirements(et->components().feature()), *this, GameTime::Now()));
}

}
