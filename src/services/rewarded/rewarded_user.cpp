/*
 * Reads what the service knows of a player and answers questions about it: balances, installed
 * apps, completed offers and experiment variants. Parsing the user fails only when there is no
 * object at all; a refused entry inside it is left out, so sums and lookups work on what was
 * readable. Balances are added up from the grants at each call and stored nowhere. The queries
 * change nothing, so their answers are as fresh as the reply that was parsed.
 */
#include "services/rewarded/rewarded_user.h"

#include <limits>

#include "common/texts/number_text.h"
#include "runtime/device/device_clock.h"
#include "services/rewarded/rewarded_documents.h"

namespace Zedoza::Services::Rewarded {

using namespace DictionaryExtensions;

namespace {

const Logger log("Zedoza.Services.Rewarded.RewardedUser");
// The device's time stands in for a missing date. Such a record looks as if it happened just now,
// and parsing the same reply later gives a different date.
DateTime DateOrNow(const Json& object, std::string_view key) {
    return SafeGetDateTime(object, key, DeviceClock::Current().UtcNow());
}

// One reader serves both currencies. The inner braces fill the RewardedGrant part that they share,
// so the values must keep its order: time, amount, source, source app.
template <class Grant>
std::optional<Grant> ParseGrant(const Json* object, std::string_view failed) {
    if (!object) return Refuse(log, failed, "null dictionary");
    const Grant grant{{DateOrNow(*object, "GrantTime"), SafeGetInt(*object, "GrantAmount"),
                       SafeGetString(*object, "GrantSource"), SafeGetLong(*object, "GrantSourceApp")}};
    // A missing or zero amount is refused here, so a parsed grant adds at least 1 to a balance.
    if (grant.GrantAmount < 1) return Refuse(log, failed, "invalid grant amount");
    if (grant.GrantSource.empty()) return Refuse(log, failed, "invalid grant source");
    return grant;
}

// JSON keys are text, so each id has to be parsed first. A bad key or a refused state leaves no
// entry, and lookups then treat that id as absent. If two keys give the same number, the later one
// replaces the earlier.
template <class State>
std::map<std::int64_t, State> ParseById(const Json& states, std::string_view invalidId) {
    std::map<std::int64_t, State> parsed;
    for (const auto& [key, value] : states.items()) {
        const auto id = ParseInteger<std::int64_t>(key);
        if (!id) log.Error(invalidId, key);
        else if (auto state = State::Parse(AsObject(value))) parsed[*id] = std::move(*state);
    }
    return parsed;
}

RewardedUser::ExperimentVariants ParseVariants(const Json& variants) {
    RewardedUser::ExperimentVariants parsed;
    for (const auto& [name, value] : variants.items())
        if (value.is_number_integer()) parsed[name] = SafeGetInt(variants, name);
    return parsed;
}

std::vector<RewardedExperimentState> ParseExperimentStates(const Json& states) {
    std::vector<RewardedExperimentState> parsed;
    for (const auto& [name, state] : states.items()) {
        if (state.is_object())
            parsed.push_back({name, SafeGetInt(state, "AssignedTreatment"),
                              SafeGetBool(state, "HasAssignedTreatment"), SafeGetFloat(state, "HashRoll")});
        else log.Error("Failed to deserialize experiment state ", name, " was not an object");
    }
    return parsed;
}

// Adds in 64 bits and caps the result at the largest 32-bit number. Two grants of 2,000,000,000
// make 4,000,000,000 and return 2,147,483,647; a plain cast would turn that sum negative. No
// grants give 0.
std::int32_t Sum(const auto& grants) {
    std::int64_t sum = 0;
    for (const RewardedGrant& grant : grants) sum += grant.GrantAmount;
    return static_cast<std::int32_t>(std::min<std::int64_t>(sum, std::numeric_limits<std::int32_t>::max()));
}

}

std::optional<SoftCurrencyGrant> SoftCurrencyGrant::Parse(const Json* object) {
    return ParseGrant<SoftCurrencyGrant>(object, "Failed to parse soft currency grant - ");
}

std::optional<USDPenniesGrant> USDPenniesGrant::Parse(const Json* object) {
    return ParseGrant<USDPenniesGrant>(object, "Failed to parse usd pennies grant - ");
}

std::optional<CashoutRecord> CashoutRecord::Parse(const Json* object) {
    constexpr std::string_view Failed = "Failed to parse cashout record - ";
    if (!object) return Refuse(log, Failed, "null dictionary");
    const CashoutRecord record{DateOrNow(*object, "CashoutTime"), SafeGetInt(*object, "SoftCurrencyWithdraw"),
                               SafeGetInt(*object, "USDPenniesGrant")};
    // Both sides of the exchange must be at least 1, or the record is left out of the history.
    if (record.SoftCurrencyWithdraw < 1) return Refuse(log, Failed, "invalid soft currency withdraw");
    if (record.USDPenniesGrant < 1) return Refuse(log, Failed, "invalid usd pennies grant");
    return record;
}

std::optional<GiftcardRecord> GiftcardRecord::Parse(const Json* object) {
    constexpr std::string_view Failed = "Failed to parse giftcard record - ";
    if (!object) return Refuse(log, Failed, "null dictionary");
    const GiftcardRecord record{DateOrNow(*object, "CashoutTime"), SafeGetInt(*object, "USDPenniesWithdrawn"),
                                SafeGetString(*object, "EmailRecipient")};
    // Only the amount can refuse the record; an empty recipient is kept, so code that shows it
    // must allow for that.
    if (record.USDPenniesWithdrawn < 1) return Refuse(log, Failed, "invalid usd pennies withdrawn");
    return record;
}

std::optional<PendingOrderRecord> PendingOrderRecord::Parse(const Json* object) {
    constexpr std::string_view Failed = "Failed to parse pending order record - ";
    if (!object) return Refuse(log, Failed, "null dictionary");
    const PendingOrderRecord record{
        SafeGetLong(*object, "PendingOrderId"), DateOrNow(*object, "CreatedOnTime"),
        SafeGetInt(*object, "USDPenniesGrant"), SafeGetString(*object, "EmailRecipient")};
    // The order's id isn't checked, so it can't be relied on to be present or unique.
    if (record.USDPenniesGrant < 1) return Refuse(log, Failed, "invalid usd pennies grant");
    return record;
}

std::optional<RewardedUserCollectedOfferState> RewardedUserCollectedOfferState::Parse(const Json* object) {
    if (!object) return Refuse(log, "Failed to parse rewarded user collected offer state - null dictionary");
    // The date is read without DateOrNow, so a missing one isn't passed off as this moment. An
    // object with no fields at all still gives a state.
    return {{SafeGetDateTime(*object, "CollectedOn"), SafeGetBool(*object, "Ready"),
             SafeGetBool(*object, "Collected"), SafeGetInt(*object, "CollectedAmount")}};
}

std::optional<RewardedUserExtendedOfferState> RewardedUserExtendedOfferState::Parse(const Json* object) {
    if (!object) return Refuse(log, "Failed to parse rewarded user extended offer state - null dictionary");
    return RewardedUserExtendedOfferState{SafeGetDateTime(*object, "OfferedOn")};
}

std::optional<RewardedUserProgressionState> RewardedUserProgressionState::Parse(const Json* object) {
    if (!object) return Refuse(log, "Failed to parse rewarded user progression state - null dictionary");
    // An offer refused in either map is missing from that map alone; the app's progression is
    // kept.
    return {{SafeGetBool(*object, "Installed"), DateOrNow(*object, "InstallDate"),
             SafeGetFloat(*object, "RevenueGenerated"), SafeGetString(*object, "AdjustUserId"),
             ParseById<RewardedUserCollectedOfferState>(
                 ObjectAt(*object, "CompletedOffers"),
                 "Failed to parse collected offer state - invalid offer id "),
             ParseById<RewardedUserExtendedOfferState>(
                 ObjectAt(*object, "ExtendedOffers"),
                 "Failed to parse extended offer state - invalid offer id ")}};
}

std::optional<RewardedUser> RewardedUser::Parse(const Json* object) {
    if (!object) return Refuse(log, "Failed to parse rewarded user - null dictionary");
    const Json& me = *object;
    // Named initialisers must follow the order in which the struct declares its fields, so a new
    // field goes in at its own place. LastCollection falls back to now, and HasLastCollection is
    // what tells a real date from that fallback.
    return RewardedUser{
        .RewardedUserId = SafeGetLong(me, "RewardedUserId"),
        .AppId = SafeGetLong(me, "AppId"),
        .PlayerId = SafeGetLong(me, "PlayerId"),
        .InstallDate = DateOrNow(me, "InstallDate"),
        .Country = SafeGetString(me, "Country"),
        .LastCollection = DateOrNow(me, "LastCollection"),
        .HasLastCollection = me.contains("LastCollection"),
        .Variants = ParseVariants(ObjectAt(me, "Variants")),
        .ExperimentOverrides = ParseVariants(ObjectAt(me, "ExperimentOverrides")),
        .ExperimentStates = ParseExperimentStates(ObjectAt(me, "ExperimentStates")),
        .SoftCurrencyGrants = ParseEach<SoftCurrencyGrant>(SafeGetList(me, "SoftCurrency")),
        .SoftCurrencyGrantsHistory = ParseEach<SoftCurrencyGrant>(SafeGetList(me, "SoftCurrencyHistory")),
        .USDPenniesGrants = ParseEach<USDPenniesGrant>(SafeGetList(me, "USDPennies")),
        .USDPenniesGrantsHistory = ParseEach<USDPenniesGrant>(SafeGetList(me, "USDPenniesGrantHistory")),
        .CashoutRecords = ParseEach<CashoutRecord>(SafeGetList(me, "CashoutHistory")),
        .GiftcardRecords = ParseEach<GiftcardRecord>(SafeGetList(me, "GiftcardHistory")),
        .PendingOrderRecords = ParseEach<PendingOrderRecord>(SafeGetList(me, "PendingOrders")),
        .USDPenniesLifetimeEarnings = SafeGetLong(me, "USDPenniesLifetimeEarnings"),
        .SoftCurrencyLifetimeEarnings = SafeGetLong(me, "SoftCurrencyLifetimeEarnings"),
        .ProgressionByApp = ParseById<RewardedUserProgressionState>(
            ObjectAt(me, "ProgressionState"), "Failed to parse progression state - invalid app id ")};
}

// Both balances count the current grants alone; the history lists and lifetime earnings are
// separate and don't enter the sum.
std::int32_t RewardedUser::USDPenniesBalance() const { return Sum(USDPenniesGrants); }
std::int32_t RewardedUser::SoftCurrencyBalance() const { return Sum(SoftCurrencyGrants); }

// Null means that the reply had no readable progression for the app. The pointer leads into the
// map, so it must not be kept once this user is replaced by a newer reply.
const RewardedUserProgressionState* RewardedUser::FindProgression(std::int64_t rewardedAppId) const {
    const auto found = ProgressionByApp.find(rewardedAppId);
    return found == ProgressionByApp.end() ? nullptr : &found->second;
}

bool RewardedUser::HasInstalledApp(std::int64_t rewardedAppId) const {
    const auto* progression = FindProgression(rewardedAppId);
    // An app without a progression counts as not installed.
    return progression && progression->Installed;
}

// An entry in CompletedOffers is enough: an offer counts as completed even while its state says
// that it is neither ready nor collected. To learn whether it was paid out, look at the state
// itself.
bool RewardedUser::HasCompleted(std::int64_t rewardedAppId, std::int64_t offerId) const {
    const auto* progression = FindProgression(rewardedAppId);
    return progression && progression->CompletedOffers.contains(offerId);
}

std::int32_t RewardedUser::GetExperimentVariant(std::string_view experiment,
                                                std::int32_t defaultVariant) const {
    // The order of the two maps is the rule: an override of 1 beats an assigned 2. A variant of 0
    // that is present is returned as it is, and the default serves only a name found in neither
    // map.
    for (const ExperimentVariants* variants : {&ExperimentOverrides, &Variants})
        if (const auto found = variants->find(experiment); found != variants->end()) return found->second;
    return defaultVariant;
}

}
