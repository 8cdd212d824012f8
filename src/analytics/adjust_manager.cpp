/*
 * Stands between the game and the attribution SDK: events and revenue go out, the install's
 * attribution and the device id come in. Init subscribes, starts the SDK, asks for what it already
 * knows and registers for updates. A newly arrived attribution is stored and clears the sent
 * flags; ForwardAttribution and Update then hand it to the store and analytics, and the device id
 * to the account service, once these are in their slots. The stored attribution also answers the
 * questions about network, cost and incentives.
 */
#include "analytics/adjust_manager.h"

#include <QString>
#include <algorithm>
#include <cmath>

#include "analytics/analytics_manager.h"
#include "commands/session/flag_commands.h"
#include "commands/session/record_commands.h"
#include "common/texts/qt_text.h"
#include "content/configuration/remote_configuration_manager.h"
#include "platform/consent/consent_platform.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "runtime/configuration/environment.h"
#include "runtime/configuration/settings.h"
#include "runtime/game_state.h"
#include "runtime/logging/harmless.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "schema/player/player.pb.h"
#include "services/identity/user_account_manager.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.AdjustManager");

// Ends in a space because the text of the exception is appended directly, as DoATTPrompt does.
constexpr std::string_view SdkFailed = "Caught exception in the attribution SDK ";

static void Track(const AttributionSdk::Event& event) {
    Harmlessly(log, SdkFailed, [&] { AttributionSdk::Current().TrackEvent(event); });
}

void AdjustManager::Init() {
    AttributionSdk& sdk = AttributionSdk::Current();
    // Subscribed before the start, so that an attribution which arrives while the SDK is starting
    // is not missed.
    attributionChanges_ = sdk.OnAttributionChanged.Subscribe(
        [this](const AdjustAttribution& found) { OnAttributionChanged(found); });
    Harmlessly(log, SdkFailed, [&] {
        // Read once and stored, so that the SDK starts with the same value that FollowConsent
        // later compares against. If this throws, the field stays false and Start is not reached.
        readsAdvertisingId_ = ConsentPlatform::Current().CanReadAdvertisingId();
        sdk.Start({.appToken = Settings::Current().attributionKey,
                   .isSandbox = Environment::AdjustSandboxMode(),
                   .sendsInBackground = true,
                   .readsAdvertisingId = readsAdvertisingId_});
    });
    // A slow platform may know of the consent only when nobody waits for its answer any more.
    propertyUpdates_ =
        AnalyticsManager::OnUpdatePlayerProperties.Subscribe([this](AnalyticsManager&) { FollowConsent(); });
    LogEvent(AdjustEvent::load_start);
    TaskExtensions::WrapErrors(AskForDeviceId());
    TaskExtensions::WrapErrors(AskForAttribution());
    UpdateManager::Register(*this);
}

void AdjustManager::FollowConsent() {
    const bool isAgreed = ConsentPlatform::Current().CanReadAdvertisingId();
    // Stores the new answer and compares it with the old one in one step. This runs whenever the
    // player's properties are refreshed, which can be with each counted event, so an unchanged
    // consent has to end here.
    if (std::exchange(readsAdvertisingId_, isAgreed) == isAgreed) return;
    Harmlessly(log, SdkFailed, [&] { AttributionSdk::Current().SetReadsAdvertisingId(isAgreed); });
    if (GameState::Player) BindAdvertisingIdIfAvailable();  // else the start is still to do so
}

// Until the answer comes, adId_ holds "Unknown", which keeps Update from binding it to the
// account.
QCoro::Task<> AdjustManager::AskForDeviceId() { adId_ = co_await AttributionSdk::Current().GetDeviceId(); }

QCoro::Task<> AdjustManager::AskForAttribution() {
    // An empty answer leaves alone what OnAttributionChanged may have stored meanwhile. The sent
    // flags are not touched: an attribution found this way serves the getters, but is not
    // announced again.
    if (auto known = co_await AttributionSdk::Current().GetAttribution()) attribution_ = std::move(known);
}

// --- What the service is told

const std::map<std::string, std::string, std::less<>>& AdjustManager::AllEvents() {
    return Settings::Current().attributionEvents;
}

std::string AdjustManager::GetEventKey(std::string_view eventName) {
    // The map has a transparent comparator, so the view is looked up without building a string.
    const auto found = AllEvents().find(eventName);
    return found == AllEvents().end() ? "" : found->second;
}

void AdjustManager::LogEvent(const std::string& identifier) { Track({.identifier = identifier}); }

bool AdjustManager::LogEventOnce(const std::string& identifier) {
    const std::string flag = SavedFlags::AttributionEventTold(identifier);
    // Without a player there is nowhere to keep the flag, so nothing is sent and a later call can
    // still be the first.
    if (!GameState::Player || GameState::Player->GetFlag(flag) >= 1) return false;
    // The flag is set before the event goes out. If the SDK then fails, the event is lost rather
    // than told twice, and the answer is still true.
    SetFlagCommand::Send(flag, 1);
    LogEvent(identifier);
    return true;
}

// Money is logged as an error, the only level that a release keeps.
void AdjustManager::LogPurchase(double amount, const std::string& currency,
                                const std::string& transactionId) {
    log.Error("Attributing ", amount, " ", currency, " transaction id ", transactionId);
    // Filled by position: identifier, revenue, currency, transaction id. The amount stays in whole
    // units of its currency, so 4.99 is passed as 4.99 and not as 499 cents.
    Track({GetEventKey(NameOf(AdjustEvent::purchase)), amount, currency, transactionId});
}

void AdjustManager::LogSubscriptionRevenue(double amount, const std::string& currency) {
    log.Error("Attributing subs revenue ", amount, " ", currency);
    Track({.identifier = GetEventKey(NameOf(AdjustEvent::subscription_revenue)),
           .revenue = amount,
           .currency = currency});
}

void AdjustManager::LogAdImpression(const AdImpression& ad) {
    Harmlessly(log, SdkFailed, [&] {
        // The source and the currency are fixed, so ad.revenue has to be in dollars already.
        AttributionSdk::Current().TrackAdRevenue(
            {"applovin_max_sdk", ad.revenue, "USD", ad.adNetworkName, ad.adUnitId, ad.adNetworkPlacement});
    });
}

// --- What it tells

void AdjustManager::OnAttributionChanged(const AdjustAttribution& attribution) {
    log.Info("Received new attribution data");
    // The flags are cleared and the attribution stored before forwarding, because
    // ForwardAttribution reads both. Clearing them after it would send the same attribution a
    // second time on the next update.
    iapManagerSentLatestAttribution_ = false;
    analyticsManagerSentLatestAttribution_ = false;
    identitySentLatestAttribution_ = false;
    attribution_ = attribution;
    ForwardAttribution();
}

void AdjustManager::ForwardAttribution() {
    if (!attribution_) return;
    // The order of the two conditions matters: the flag is set only once the service exists. While
    // the slot is empty it stays false, and Update tries again about a second later. It is set
    // before the call, so a subscriber that throws is not called again for the same attribution.
    if (ServiceLocator::IapManager && !std::exchange(iapManagerSentLatestAttribution_, true))
        OnAttribution.Raise(*attribution_);
    if (ServiceLocator::Analytics && !std::exchange(analyticsManagerSentLatestAttribution_, true))
        SendAttributionToAnalytics(*attribution_);
}

void AdjustManager::Update() {
    ForwardAttribution();
    const auto player = GameState::Player;
    if (!player) return;
    // Needs no flag of its own, since the player's record shows whether the label was saved. The
    // command is enqueued as long as the two differ, and an empty label never overwrites a saved
    // one.
    if (attribution_ && !attribution_->clickLabel.empty() &&
        attribution_->clickLabel != player->Record().adjust_attribution_label())
        TaskExtensions::WrapErrors(
            PlayerCommand::Enqueue(UpdateAdjustLabelCommand::Create(attribution_->clickLabel)));
    // Tried once a run and once more after each new attribution. A bind that fails is therefore
    // not repeated every second.
    if (ServiceLocator::UserAccountManager && adId_ != Unknown &&
        !std::exchange(identitySentLatestAttribution_, true))
        TaskExtensions::WrapErrors(SendAdIdToAdjust());
}

void AdjustManager::SendAttributionToAnalytics(const AdjustAttribution& from) {
    AnalyticsManager& analytics = *ServiceLocator::Analytics;
    // Filled by position, so the order has to follow the fields of Attribution. The caller has
    // already checked that Analytics is there.
    analytics.SetAttribution({from.adgroup, adId_, from.campaign, from.creative, from.network,
                              from.clickLabel, from.trackerName, from.trackerToken});
    Stats::Count(StatsAction::adjust_attribution_changed, {{StatsProp::adgroup, from.adgroup},
                                                           {StatsProp::adid, adId_},
                                                           {StatsProp::ad_campaign, from.campaign},
                                                           {StatsProp::ad_creative, from.creative},
                                                           {StatsProp::ad_network, from.network},
                                                           {StatsProp::clickLabel, from.clickLabel},
                                                           {StatsProp::trackerName, from.trackerName},
                                                           {StatsProp::trackerToken, from.trackerToken}});
    // The cost is read from attribution_ and not from the parameter, so the attribution must be
    // stored before this method runs.
    analytics.SetPlayerProperty("adjust_cpi_pennies", GetCPIPennies());
    analytics.SetPlayerProperty("adjust_cpi_currency", GetAttributionCostCurrency());
}

QCoro::Task<bool> AdjustManager::SendAdIdToAdjust() {
    const auto player = GameState::Player;
    if (!player) co_return false;
    // The counter is saved with the player, so an id that was bound in an earlier run is not sent
    // again.
    if (player->GetCounterValue(SavedCounters::AdIdLogged) >= 1 || adId_.empty()) co_return true;
    const auto bound = co_await ServiceLocator::UserAccountManager->BindAdjustId(adId_);
    // Counted only after a success: a failed bind leaves the counter at 0 for the next attempt.
    // The local player makes sure that the counter belongs to the player for whom the bind was
    // started, even if another has been loaded during the wait.
    if (bound.successful) player->SetCounter(SavedCounters::AdIdLogged, 1);
    co_return true;
}

void AdjustManager::BindAdvertisingIdIfAvailable() {
    Harmlessly(log, "Caught an exception binding advertising id ", [] {
        // An empty id means that there is nothing to bind. With an id, UserAccountManager must
        // already be in its slot.
        if (const std::string id = ConsentPlatform::AdvertisingId(); !id.empty())
            TaskExtensions::WrapErrors(ServiceLocator::UserAccountManager->BindAdvertisingId(id));
    });
}

std::string AdjustManager::InstallNetwork() const { return attribution_ ? attribution_->network : Unknown; }

std::string AdjustManager::InstallCampaign() const { return attribution_ ? attribution_->campaign : Unknown; }

std::string AdjustManager::GetAttributionCostCurrency() const {
    return attribution_ ? attribution_->costCurrency : Unknown;
}

std::int32_t AdjustManager::GetCPIPennies() const {
    if (!attribution_ || !attribution_->costAmount || attribution_->costCurrency != "USD") return -1;
    // Rounded because a product of doubles can fall just short: 0.29 * 100 gives
    // 28.999999999999996, which a plain cast would turn into 28 instead of 29.
    const double pennies = std::round(*attribution_->costAmount * 100);
    // Casting a double that does not fit into the integer is undefined, so large amounts are
    // clamped to the limits, and infinity or NaN becomes 0.
    return std::isfinite(pennies)
               ? static_cast<std::int32_t>(std::clamp<double>(pennies, INT32_MIN, INT32_MAX))
               : 0;
}

bool AdjustManager::IsIncentivized() {
    const std::string& builtIn = Settings::Current().incentivizedNetworks;
    const auto& remote = ServiceLocator::RemoteConfiguration;
    // The built-in list serves until the remote configuration exists. Once a decision is made, a
    // list that arrives later no longer changes it.
    return Decide(isIncentivizedDecision_, remote ? remote->GetString("incent_networks", builtIn) : builtIn);
}

bool AdjustManager::IsPartnerNetworkIncentivized() {
    // Both spellings are listed because the search in Decide is case-sensitive.
    return Decide(isPartnerNetworkIncentivizedDecision_, "PartnerNetwork,PARTNERNETWORK");
}

// An empty marker would be part of every network's name.
bool AdjustManager::Decide(std::optional<bool>& decision, std::string_view markers) const {
    // Without an attribution the decision stays open: the answer is false for now, and the next
    // call tries again. After that a marker matches anywhere in the name, so "Foo" in "Foo,Bar"
    // matches the network "Foo Ads", and the result is kept even when it is false.
    if (!decision && attribution_)
        decision = std::ranges::any_of(
            QString::fromUtf8(markers).split(',', Qt::SkipEmptyParts),
            [this](const QString& marker) { return ToQt(attribution_->network).contains(marker); });
    return decision.value_or(false);
}

// --- The permission to track

QCoro::Task<bool> AdjustManager::DoATTPrompt() {
    try {
        // Any status other than Authorized answers false, and so does an exception, so callers
        // can't tell a refusal from a failure.
        co_return co_await AttributionSdk::Current().RequestTracking() == TrackingStatus::Authorized;
    } catch (const std::exception& error) {
        log.Error(SdkFailed, error.what());
        co_return false;
    }
}

std::string AdjustManager::GetStatStringForStatus(TrackingStatus status) {
    const std::string prefix = "ATTrackingManagerAuthorizationStatus";
    switch (status) {
        case TrackingStatus::IncorrectPlatform: return prefix + "IncorrectPlatform";
        case TrackingStatus::Unavailable: return prefix + "Unavailable";
        case TrackingStatus::NotDetermined: return prefix + "NotDetermined";
        case TrackingStatus::Restricted: return prefix + "Restricted";
        case TrackingStatus::Denied: return prefix + "Denied";
        case TrackingStatus::Authorized: return prefix + "Authorized";
    }
    // Reached only by a value that is none of the enumerators. With no default case, the compiler
    // can warn when a new status is not handled.
    return "UNKNOWN";
}

}
