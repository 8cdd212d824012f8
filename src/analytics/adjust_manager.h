#pragma once

#include <QCoroTask>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "common/texts/named_enum.h"
#include "platform/attribution/attribution_sdk.h"
#include "runtime/clock/update_manager.h"

namespace Zedoza::Game {

struct AdImpression;

// The events that features report. Their identifiers are settings, under these names.
// clang-format off
NAMED_ENUM(AdjustEvent,
    enter_shop, first_rewarded_ad, interstitial_ad, level10_complete, level15_grant, level20_complete,
    level2_start, level50_complete, level5_start, level8_complete, level_complete, load_complete, load_start,
    purchase, rewarded_ad, see_offer, sub_buy, sub_trial, subscription_pop, ads_revenue, subscription_revenue,
    ad_rev_milestone, ad_rev_50_cents_unique, league_beginner2, league_beginner3, league_rookie1,
    league_rookie2, league_rookie3, league_pro1, league_pro2, league_pro3, league_genius1, league_genius2,
    league_genius3, league_champion, top_1_champion, top_5_champion, top_5_genius_1, top_5_genius_2,
    top_5_genius_3, top_5_professional_1, top_5_professional_2, top_5_professional_3, top_5_rookie_1,
    top_5_rookie_2, top_5_rookie_3, top_5_beginner_1, top_5_beginner_2, top_5_beginner_3, impression_ad_rev)
// clang-format on

// Tells the attribution service what the player does and pays, and passes on what it knows of the install.
// Reporting never throws: it stands between a payment and its grant.
class AdjustManager final : public IUpdateable {
public:
    void Init();
    void FollowConsent();  // the service gets the advertising id, or may no longer read it

    void LogEvent(AdjustEvent event) { LogEvent(GetEventKey(NameOf(event))); }
    void LogEvent(const std::string& identifier);
    // Once in a player's life; answers whether this was the time.
    bool LogEventOnce(AdjustEvent event) { return LogEventOnce(GetEventKey(NameOf(event))); }
    bool LogEventOnce(const std::string& identifier);
    static std::string GetEventKey(std::string_view eventName);  // empty where none is set
    static const std::map<std::string, std::string, std::less<>>& AllEvents();

    void LogPurchase(double amount, const std::string& currency, const std::string& transactionId);
    void LogSubscriptionRevenue(double amount, const std::string& currency);
    void LogAdImpression(const AdImpression& impression);

    // The store hears of each new attribution, as soon as it is in its slot.
    static inline Subscribers<const AdjustAttribution&> OnAttribution;

    // These answer "Unknown" until the service has.
    const std::string& AdId() const { return adId_; }
    // Waits for partners that match installs.
    const std::string& AdjustId() const { return adId_; }
    std::string InstallNetwork() const;
    std::string InstallCampaign() const;
    std::string GetAttributionCostCurrency() const;
    std::int32_t GetCPIPennies() const;  // -1: not known in dollars
    // Whether the player was paid to install. Decided once a run, by the first attribution that is asked.
    bool IsIncentivized();
    bool IsPartnerNetworkIncentivized();

    // Waits for a device that asks before tracking, like the next.
    TrackingStatus AdTrackingStatus() const { return AttributionSdk::Current().GetTrackingStatus(); }
    QCoro::Task<bool> DoATTPrompt();  // true: tracking is allowed
    static std::string GetStatStringForStatus(TrackingStatus status);

    static void BindAdvertisingIdIfAvailable();

    void Update() override;
    float UpdateFrequencySeconds() const override { return 1; }

private:
    QCoro::Task<> AskForDeviceId();
    QCoro::Task<> AskForAttribution();
    void OnAttributionChanged(const AdjustAttribution& attribution);
    void ForwardAttribution();
    void SendAttributionToAnalytics(const AdjustAttribution& attribution);
    QCoro::Task<bool> SendAdIdToAdjust();
    bool Decide(std::optional<bool>& decision, std::string_view markers) const;

    static constexpr const char* Unknown = "Unknown";

    std::string adId_ = Unknown;
    std::optional<AdjustAttribution> attribution_;
    // An attribution that is known at the start was forwarded by an earlier run.
    bool iapManagerSentLatestAttribution_ = true;
    bool analyticsManagerSentLatestAttribution_ = true;
    bool identitySentLatestAttribution_ = false;
    std::optional<bool> isIncentivizedDecision_;
    std::optional<bool> isPartnerNetworkIncentivizedDecision_;
    bool readsAdvertisingId_ = false;
    Subscription attributionChanges_;
    Subscription propertyUpdates_;
};

}
