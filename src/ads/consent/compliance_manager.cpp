/*
 * Asks for the player's consent through the platform's form and tells the rest of the game whether
 * adverts may be requested. Init runs GetCMPConsent, which updates the platform's information and
 * shows the form when one is due. The answer is kept in lastFetchedConsentValue_, and initialized_
 * releases those waiting in CanRequestAds. The privacy settings open a form of their own but end
 * in the same Conclude, so Adjust and the subscribers to OnConsentWithdrawn learn of both. The
 * platform's present state is asked before the remembered answer.
 */
#include "ads/consent/compliance_manager.h"

#include <QStringList>

#include "ads/consent/iab_utils.h"
#include "analytics/adjust_manager.h"
#include "analytics/analytics_manager.h"
#include "common/texts/qt_text.h"
#include "content/experiments/experiment_names.h"
#include "platform/ads/ad_mediation.h"
#include "player/player.h"
#include "runtime/configuration/environment.h"
#include "runtime/configuration/settings.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"
#include "runtime/texts/loc.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/items/gameplay_pause.h"

namespace Zedoza::Game {

using namespace IABUtils;

static const Logger log("Zedoza.Game.ComplianceManager");

constexpr std::chrono::seconds InformationPatience{10};  // the form itself may take its time
constexpr std::int32_t AudienceNetworkVendorId = 89;

static ConsentPlatform& Platform() { return ConsentPlatform::Current(); }

// A platform that breaks down has not been answered, and nobody needs it to play.
static ConsentPlatform::Outcome Attempt(std::function<ConsentPlatform::Outcome(ConsentPlatform&)> ask) {
    // The await has to stand inside the try: returning the task unawaited would let its exception
    // pass by. Callers then handle a thrown error and a reported one alike, as a FormError.
    try {
        co_return co_await ask(Platform());
    } catch (const std::exception& error) {
        co_return ConsentPlatform::FormError{0, error.what()};
    }
}

ComplianceManager::ComplianceManager()
    : propertyUpdates_(AnalyticsManager::OnUpdatePlayerProperties.Subscribe(
          [this](AnalyticsManager& analytics) { SetUserProperties(analytics); })) {}

// Any variant above 0 turns consent on. Without a player the answer leans to enabled, so that
// adverts wait for consent instead of going ahead without it.
bool ComplianceManager::IsEnabled() {
    if (const auto& player = GameState::Player)
        return player->GetExperimentVariant(ExperimentNames::ConsentManagementPlatform, 0) > 0;
    log.Error("player was null in Compliance IsExperimentEnabled - assuming enabled");
    return true;
}

// The result is true whatever the player chose; the choice itself is read through CanRequestAds.
// While consent management is disabled, initialized_ stays incomplete, which is why CanRequestAds
// must test IsEnabled before it waits.
QCoro::Task<bool> ComplianceManager::Init() {
    DidRequestInSession = false;
    if (IsEnabled()) {
        // Stored before initialized_ completes, as whoever waits on that reads this value next.
        lastFetchedConsentValue_ = co_await GetCMPConsent();
        log.Info("Got result from GetCMPConsent ", lastFetchedConsentValue_);
        initialized_.SetResult();
    }
    co_return true;
}

QCoro::Task<bool> ComplianceManager::GetCMPConsent() {
    // A QCoro task starts at once, so the update is under way before the check below. Even a
    // player whose earlier answer allows adverts gets fresh information, and a new form if one is
    // due.
    auto request = RequestConsentInfoUpdate();
    if (Platform().CanRequestAds()) {  // by an earlier start's answer, so nobody needs to wait
        // Nobody awaits this request any more, so its result is not counted in the statistics.
        // Should it end in a refusal, Conclude still records that.
        TaskExtensions::WrapErrors(std::move(request));
        co_return true;
    }
    const ConsentResult result = co_await request;
    Stats::Count(StatsAction::cmp_consent_result, GetStatProps(result));
    co_return result.canShowAds;
}

QCoro::Task<ComplianceManager::ConsentResult> ComplianceManager::RequestConsentInfoUpdate() {
    ConsentResult result;
    const auto update = [ids = GetTestDeviceHashedIds()](ConsentPlatform& platform) {
        return platform.UpdateConsentInformation({false, ids});
    };
    // Running out of patience yields the same kind of error as a failed update: no form is shown,
    // canShowAds keeps its default of false, and the detail reads "consent error: 0: No answer".
    const auto error = co_await AnswerWithin(InformationPatience, Attempt(update),
                                             ConsentPlatform::FormError{0, "No answer"});
    if (error) {
        result.detailString = Text("consent error: ", error->Code, ": ", error->Message);
        log.Error("Failed to fetch consent info with ", result.detailString);
    } else {
        log.Info("Showing consent form if required");
        result = Conclude(co_await Attempt(&ConsentPlatform::LoadAndShowConsentFormIfRequired),
                          "Failed to fetch consent info with ");
    }
    // Read after the form has closed, or after the error, so Required here means that the question
    // is still open.
    if (GetConsentStatus() == ConsentStatus::Required) DidRequestInSession = true;
    co_return result;
}

// The common end of both forms. An error returns early, leaving the remembered answer, Adjust and
// the subscribers as they were.
ComplianceManager::ConsentResult ComplianceManager::Conclude(
    const std::optional<ConsentPlatform::FormError>& error, std::string_view complaint) {
    if (error) {
        const std::string detail = Text("form error: ", error->Code, ": ", error->Message);
        log.Error(complaint, detail);
        return {false, detail};
    }
    const bool canRequestAds = Platform().CanRequestAds();
    // Only a refusal needs recording, since a yes is seen directly through the platform. Without
    // this line, the true from Init would outlive a consent withdrawn in the settings.
    if (!canRequestAds) lastFetchedConsentValue_ = false;
    ServiceLocator::Adjust->FollowConsent();
    // Depends on the advertising id and not on canRequestAds, so it can be raised while the result
    // is true. It is raised after each form step that ends this way, not just on a change, so
    // subscribers must bear repeats.
    if (!Platform().CanReadAdvertisingId()) OnConsentWithdrawn.Raise();
    return {canRequestAds, canRequestAds ? "CanRequestAds" : "CannotRequestAds"};
}

std::vector<std::string> ComplianceManager::GetTestDeviceHashedIds() {
    std::vector<std::string> ids;
    if (!Environment::Current->ComplianceDebugGeographyTestDevicesEnabled()) return ids;
    const QString listed = ToQt(Settings::Current().consentTestDevices);
    // "a1, b2," gives "a1" and "b2": the empty piece after the last comma is skipped and the space
    // is trimmed.
    for (const QString& id : listed.split(',', Qt::SkipEmptyParts)) ids.push_back(id.trimmed().toStdString());
    return ids;
}

// Answers at once when consent management is off or the platform already allows adverts. Otherwise
// it waits until Init has its answer, which can take as long as the form stays open.
QCoro::Task<bool> ComplianceManager::CanRequestAds() const {
    if (!IsEnabled() || Platform().CanRequestAds()) co_return true;
    co_await initialized_.Task();
    co_return bool{lastFetchedConsentValue_};
}

CanRequestAdsState ComplianceManager::CanRequestAdsImmediate() const {
    if (Platform().CanRequestAds()) return CanRequestAdsState::True;
    // Also the state while consent management is disabled and the platform does not allow adverts,
    // because Init then never completes initialized_.
    if (!initialized_.IsCompleted()) return CanRequestAdsState::Uninitialized;
    return lastFetchedConsentValue_ ? CanRequestAdsState::True : CanRequestAdsState::False;
}

// Obtained says that the question was answered, not how; the platform's present permission tells a
// refusal from a yes.
bool ComplianceManager::HasRefusedAds() {
    return IsEnabled() && GetConsentStatus() == ConsentStatus::Obtained && !Platform().CanRequestAds();
}

std::optional<bool> ComplianceManager::GetMetaAdditionalConsentStatus() {
    return AdMediation::Current().AdditionalConsentStatus(AudienceNetworkVendorId);
}

bool ComplianceManager::ShouldShowPrivacySettingsButton() {
    return IsEnabled() && GetPrivacyOptionsRequirementStatus() == PrivacyOptionsRequirementStatus::Required;
}

// A disabled platform is only logged here, and the form opens all the same.
QCoro::Task<bool> ComplianceManager::OnPrivacySettingsClicked() {
    if (!IsEnabled())
        log.Error(
            "ERROR - clicked on privacy button while consent management platform is disabled, probably did "
            "it from debug menu, forwarding request");
    log.Info("Showing privacy options form");
    const GameplayPause behindTheForm;  // the settings close as it opens
    const auto error = co_await Attempt(&ConsentPlatform::ShowPrivacyOptionsForm);
    // After an error this holds false without any refusal by the player; lastFetchedConsentValue_
    // is not touched.
    const ConsentResult result = Conclude(error, "Failed to show privacy options with ");
    log.Info("Got response for WaitForPrivacyOptionsUpdate");
    Stats::Count(StatsAction::cmp_privacy_settings_result, GetStatProps(result));
    // The alert is not awaited, so the caller has its answer before the player closes it.
    if (error)
        TaskExtensions::WrapErrors(AlertDialog::Display(Loc::alize("alert_generic_error_header"),
                                                        Loc::alize("privacy_options_error_body")));
    co_return result.canShowAds;
}

// --- Statistics

void ComplianceManager::SetUserProperties(AnalyticsManager& analytics) const {
    // Uninitialized is not sent, so a value set earlier is not overwritten before the answer is
    // known.
    if (const auto state = CanRequestAdsImmediate(); state != CanRequestAdsState::Uninitialized)
        analytics.SetPlayerProperty(StatsUserProp::cmp_can_request_ads, NameOf(state));
    analytics.SetPlayerProperty(StatsUserProp::cmp_consent_status, NameOf(GetConsentStatus()));
    analytics.SetPlayerProperty(StatsUserProp::cmp_privacy_options_requirement_status,
                                NameOf(GetPrivacyOptionsRequirementStatus()));
}

// Besides building the properties, this passes both totals on to the player's analytics
// properties.
StatsProps ComplianceManager::GetStatProps(const ConsentResult& answer) {
    using enum StatsProp;
    StatsProps props{{can_show_ads, answer.canShowAds}, {details, answer.detailString}};
    // Records the size and also returns it, so that the sums below add up the very numbers that
    // are reported.
    const auto count = [&props](StatsProp prop, const std::vector<std::int32_t>& ids) {
        props[prop] = static_cast<std::int32_t>(ids.size());
        return static_cast<std::int32_t>(ids.size());
    };

    const TransparencyAndConsentData data = GetTransparencyAndConsentData();
    std::int32_t consents =
        count(vendor_consent_count, data.VendorConsentIDs) +
        count(purpose_consent_count, data.PurposeConsentIDs) +
        count(publisher_consent_count, data.PublisherConsentIDs) +
        count(publisher_custom_purposes_consent_count, data.PublisherCustomPurposesConsentIDs);
    const std::int32_t interests =
        count(vendor_legitimate_interest_count, data.VendorLegitimateInterestIDs) +
        count(purpose_legitimate_interest_count, data.PurposeLegitimateInterestIDs) +
        count(publisher_legitimate_interest_count, data.PublisherLegitimateInterestIDs) +
        count(publisher_custom_purposes_legitimate_interest_count,
              data.PublisherCustomPurposesLegitimateInterestIDs);
    // Additional consents count towards the total, disclosed ids do not: 3 vendor and 2 purpose
    // consents with 4 additional ones and 6 disclosed ids make 9. Without an additional string
    // both of its properties are left out instead of being 0.
    if (const auto additional = GetAdditionalConsentData()) {
        consents += count(user_consented_ids_count, additional->UserConsentedIds);
        count(disclosed_ids_count, additional->DisclosedIds);
    }
    props[total_consent_count] = consents;
    props[total_legitimate_interest_count] = interests;

    if (ServiceLocator::Analytics) ServiceLocator::Analytics->SetCMPUserProperties(consents, interests);
    return props;
}

// --- For developers

void ComplianceManager::DebugOverrideGDPRApplies(bool doesApply) {
    // Stores 0 for "does not apply", because a missing key would read as -1, which says nothing
    // either way.
    SetIABInt(IAB_KEY_GDPR_APPLIES, doesApply ? 1 : 0);
    SetIABInt(IAB_KEY_CMP_SDK_ID, GOOGLE_CMP_SDK_ID);
}

QCoro::Task<bool> ComplianceManager::DebugShowCmpForExistingUser() {
    // The reset must come first, or an earlier answer would let GetCMPConsent return before the
    // form is done.
    DebugResetCMP();
    return GetCMPConsent();
}

// Reads everything afresh, so the text shows the state at the moment of the call. A -1 among the
// numbers stands for a key with no integer stored.
std::string ComplianceManager::DebugGetComplianceDialogString() const {
    const std::optional<bool> meta = GetMetaAdditionalConsentStatus();
    std::string text;
    const auto line = [&text](const auto&... parts) { text += Text(parts..., "\n"); };
    line("CMP Enabled: ", IsEnabled());
    line("CMP SDK ID:", GetIABInt(IAB_KEY_CMP_SDK_ID), " Ver: ", GetIABInt(IAB_KEY_CMP_SDK_VERSION),
         " Policy Ver: ", GetIABInt(IAB_KEY_POLICY_VERSION));
    line("Consent Status: ", NameOf(GetConsentStatus()));
    line("Privacy Options Requirement Status: ", NameOf(GetPrivacyOptionsRequirementStatus()));
    line("Can Request Ads?: ", NameOf(CanRequestAdsImmediate()));
    // Left blank when unknown, to keep that apart from a refusal.
    line("Meta Consent Status: ", meta ? Text(*meta) : "");
    line("GDPR_APPLIES: ", GetIABInt(IAB_KEY_GDPR_APPLIES));
    line("PUBLISHER_COUNTRY_CODE: ", GetIABInt(IAB_KEY_PUBLISHER_COUNTRY_CODE));
    line("PURPOSE_ONE_TREATMENT: ", GetIABInt(IAB_KEY_PURPOSE_ONE_TREATMENT));
    line("USE_NON_STANDARD_TEXTS: ", GetIABInt(IAB_KEY_USE_NON_STANDARD_TEXTS));

    const auto counts = [&line](const char* name, const auto& consents, const auto& interests) {
        line(name, " consents: ", consents.size(), " legit-ints: ", interests.size());
    };
    const TransparencyAndConsentData data = GetTransparencyAndConsentData();
    counts("vendor", data.VendorConsentIDs, data.VendorLegitimateInterestIDs);
    counts("purpose", data.PurposeConsentIDs, data.PurposeLegitimateInterestIDs);
    counts("publisher", data.PublisherConsentIDs, data.PublisherLegitimateInterestIDs);
    counts("publisher custom", data.PublisherCustomPurposesConsentIDs,
           data.PublisherCustomPurposesLegitimateInterestIDs);
    // These three lines are missing when there is no additional string or it cannot be parsed.
    if (const auto additional = GetAdditionalConsentData()) {
        line("ac version: ", additional->Version);
        line("ac user consented ids count: ", additional->UserConsentedIds.size());
        line("ac disclosed ids count: ", additional->DisclosedIds.size());
    }
    return text;
}

}
