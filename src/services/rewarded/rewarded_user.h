/*
 * Describes, as plain data, a player's record from a rewards service: what was granted, exchanged
 * and paid out, which experiments apply and how far the player is with each app. The Parse
 * functions take a pointer to JSON and return an optional, so a caller must test the result before
 * using it. The const queries of the last type answer from a record that is already in memory.
 */
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "common/date_time.h"
#include "common/files/json.h"
#include "common/texts/number_text.h"

namespace Zedoza::Services::Rewarded {

// The experiments that the service assigns; the game's own know nothing of them.
struct KnownRewardedExperiments {
    static constexpr std::string_view LTVPayouts = "ltv_based_payouts";  // not 0: there are no offers
    static constexpr std::string_view ProgressiveLtv = "progressive_ltv";

    // Nothing ties this list to the constants above, so a new experiment has to be added in both
    // places. The strings own their text and come in the order of declaration.
    static std::vector<std::string> GetAllExperimentNames() {
        return {std::string(LTVPayouts), std::string(ProgressiveLtv)};
    }
};

// Shared fields of both currencies' grants. The derived types add no data, but as separate types
// they keep a list of coins from passing as a list of cents. There is no virtual destructor, so a
// grant must not be deleted through a pointer to this base.
struct RewardedGrant {
    DateTime GrantTime;
    std::int32_t GrantAmount = 0;
    std::string GrantSource;
    std::int64_t GrantSourceApp = 0;
};

struct SoftCurrencyGrant : RewardedGrant {
    [[nodiscard]] static std::optional<SoftCurrencyGrant> Parse(const Json* object);
};

struct USDPenniesGrant : RewardedGrant {
    [[nodiscard]] static std::optional<USDPenniesGrant> Parse(const Json* object);
};

// Coins that became cents.
struct CashoutRecord {
    DateTime CashoutTime;
    std::int32_t SoftCurrencyWithdraw = 0;
    // Inside this struct the field hides the type of the same name, which would need its namespace
    // or the word struct here.
    std::int32_t USDPenniesGrant = 0;

    [[nodiscard]] static std::optional<CashoutRecord> Parse(const Json* object);
};

struct GiftcardRecord {
    DateTime CashoutTime;
    std::int32_t USDPenniesWithdrawn = 0;
    std::string EmailRecipient;

    [[nodiscard]] static std::optional<GiftcardRecord> Parse(const Json* object);
};

struct PendingOrderRecord {
    std::int64_t PendingOrderId = 0;
    DateTime CreatedOnTime;
    std::int64_t USDPenniesGrant = 0;
    std::string EmailRecipient;

    [[nodiscard]] static std::optional<PendingOrderRecord> Parse(const Json* object);
};

struct RewardedUserCollectedOfferState {
    DateTime CollectedOn;
    bool Ready = false;
    bool Collected = false;
    std::int32_t CollectedAmount = 0;

    [[nodiscard]] static std::optional<RewardedUserCollectedOfferState> Parse(const Json* object);
};

struct RewardedUserExtendedOfferState {
    DateTime OfferedOn;

    [[nodiscard]] static std::optional<RewardedUserExtendedOfferState> Parse(const Json* object);
};

// How far the player is with one app.
struct RewardedUserProgressionState {
    bool Installed = false;
    DateTime InstallDate;
    float RevenueGenerated = 0;
    std::string AdjustUserId;
    std::map<std::int64_t, RewardedUserCollectedOfferState> CompletedOffers;
    std::map<std::int64_t, RewardedUserExtendedOfferState> ExtendedOffers;  // those that were shown

    [[nodiscard]] static std::optional<RewardedUserProgressionState> Parse(const Json* object);
};

struct RewardedExperimentState {
    std::string ExperimentName;
    std::int32_t AssignedTreatment = 0;
    // Tells a player who was given treatment 0 from one who has none, as both leave 0 in
    // AssignedTreatment.
    bool HasAssignedTreatment = false;
    float HashRoll = 0;
};

// The player as the service sees them. Each reply brings the whole record; the game never edits it.
struct RewardedUser {
    using ExperimentVariants = std::map<std::string, std::int32_t, std::less<>>;

    std::int64_t RewardedUserId = 0;
    std::int64_t AppId = 0;
    std::int64_t PlayerId = 0;
    DateTime InstallDate;
    std::string Country;
    DateTime LastCollection;
    // LastCollection holds some value either way, so this has to be asked first.
    bool HasLastCollection = false;

    // The comparer std::less<> lets the map be searched by string_view, the type that
    // GetExperimentVariant receives, without building a string first.
    ExperimentVariants Variants;
    ExperimentVariants ExperimentOverrides;
    std::vector<RewardedExperimentState> ExperimentStates;

    std::vector<SoftCurrencyGrant> SoftCurrencyGrants;
    std::vector<SoftCurrencyGrant> SoftCurrencyGrantsHistory;
    std::vector<USDPenniesGrant> USDPenniesGrants;
    std::vector<USDPenniesGrant> USDPenniesGrantsHistory;
    std::vector<CashoutRecord> CashoutRecords;
    std::vector<GiftcardRecord> GiftcardRecords;
    std::vector<PendingOrderRecord> PendingOrderRecords;
    std::int64_t USDPenniesLifetimeEarnings = 0;
    std::int64_t SoftCurrencyLifetimeEarnings = 0;

    std::map<std::int64_t, RewardedUserProgressionState> ProgressionByApp;

    std::int32_t USDPenniesBalance() const;
    std::int32_t SoftCurrencyBalance() const;  // waits for a page of all that was earned, like the next
    // The balance counts whole cents: 1250 stands for 12 dollars and 50 cents, so DollarText is
    // given cents and not dollars.
    std::string FormatedUSDPenniesBalance() const { return DollarText(USDPenniesBalance()); }

    const RewardedUserProgressionState* FindProgression(std::int64_t rewardedAppId) const;
    bool HasInstalledApp(std::int64_t rewardedAppId) const;  // waits for a page of installed games
    bool HasCompleted(std::int64_t rewardedAppId, std::int64_t offerId) const;
    std::int32_t GetExperimentVariant(std::string_view experiment, std::int32_t defaultVariant) const;

    [[nodiscard]] static std::optional<RewardedUser> Parse(const Json* object);
};

}
