#pragma once

#include <QCoroTask>
#include <string>
#include <vector>

#include "common/subscription.h"
#include "platform/consent/consent_platform.h"
#include "runtime/logging/stats.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

NAMED_ENUM(CanRequestAdsState, False, True, Uninitialized)

// Gathers the player's consent before any advert is requested, and lets them change it later.
class ComplianceManager {
public:
    struct ConsentResult {
        bool canShowAds = false;
        std::string detailString;
    };

    ComplianceManager();

    // Waits for as long as the player looks at the form.
    QCoro::Task<bool> Init();
    static bool IsEnabled();

    [[nodiscard]] QCoro::Task<bool> CanRequestAds() const;
    [[nodiscard]] CanRequestAdsState CanRequestAdsImmediate() const;
    static bool HasRefusedAds();  // false for whoever has not been asked
    static ConsentStatus GetConsentStatus() { return ConsentPlatform::Current().Status(); }
    static PrivacyOptionsRequirementStatus GetPrivacyOptionsRequirementStatus() {
        return ConsentPlatform::Current().PrivacyOptionsRequirement();
    }
    // The audience network is asked for apart from the framework's vendors. None: unknown.
    static std::optional<bool> GetMetaAdditionalConsentStatus();

    bool DidRequestInSession = false;  // consent was still required when this run's request ended
    Subscribers<> OnConsentWithdrawn;  // also where the platform still allows adverts that need none

    static bool ShouldShowPrivacySettingsButton();
    QCoro::Task<bool> OnPrivacySettingsClicked();  // answers whether adverts may be requested now

    // For developers.
    static void DebugResetCMP() { ConsentPlatform::Current().Reset(); }
    static void DebugOverrideGDPRApplies(bool doesApply);
    QCoro::Task<bool> DebugShowCmpForExistingUser();
    std::string DebugGetComplianceDialogString() const;

private:
    QCoro::Task<bool> GetCMPConsent();
    QCoro::Task<ConsentResult> RequestConsentInfoUpdate();
    ConsentResult Conclude(const std::optional<ConsentPlatform::FormError>& error,
                           std::string_view complaint);
    void SetUserProperties(class AnalyticsManager& analytics) const;
    static std::vector<std::string> GetTestDeviceHashedIds();
    static StatsProps GetStatProps(const ConsentResult& answer);

    Subscription propertyUpdates_;
    CompletionSource<> initialized_;
    bool lastFetchedConsentValue_ = false;
};

}
