/*
 * Spreads events, revenue and player properties over a list of providers, each paired with a
 * sampler. The constructor makes the manager the sink of Stats, so Stats::Count arrives in Count,
 * which refreshes the properties, tidies the event and lets each sampler decide whether its
 * provider gets it. Revenue, installs and ads go through Report, which refreshes the properties
 * too but asks no sampler here. Tell passes a call on without a refresh. Until Init or AddProvider
 * has filled the list, calls reach nobody.
 */
#include "analytics/analytics_manager.h"

#include <QRandomGenerator>
#include <QScopedValueRollback>

#include "analytics/adjust_manager.h"
#include "analytics/bug_snag_manager.h"
#include "analytics/milestones.h"
#include "analytics/player_properties.h"
#include "analytics/providers/quarvane_analytics_provider.h"
#include "analytics/providers/sdk_providers.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/logging/harmless.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.AnalyticsManager");

// The balances that LogInventory sends, each under its own property. A resource that is added here
// becomes part of the wallet event without further changes.
constexpr std::pair<std::int32_t, StatsProp> WalletResources[] = {
    {KnownETs::Coins, StatsProp::coins},
    {KnownETs::UpgradeCurrency, StatsProp::upgrade_currency},
    {KnownETs::PremiumCurrency, StatsProp::premium_currency},
    {KnownETs::Scrolls, StatsProp::scrolls},
};

AnalyticsManager::AnalyticsManager() { Stats::Sink = this; }

// A restart makes the next manager before the last one goes.
AnalyticsManager::~AnalyticsManager() {
    if (Stats::Sink == this) Stats::Sink = nullptr;
}

// Until the player is known, a random id stands in for the sampling.
void AnalyticsManager::Init() {
    // The id lies between 0 and INT32_MAX - 1, as the bound is exclusive. SetUserId hands the
    // sampler the real one later.
    AddProvider(
        std::make_unique<AmplitudeAnalyticsProvider>(),
        std::make_unique<UserPercentageAnalyticsSampler>(QRandomGenerator::global()->bounded(INT32_MAX)));
    AddProvider(std::make_unique<QuarvaneAnalyticsProvider>(),
                std::make_unique<PermissiveAnalyticsSampler>());
}

void AnalyticsManager::AddProvider(std::unique_ptr<IAnalyticsProvider> provider,
                                   std::unique_ptr<IAnalyticsSampler> sampler) {
    // The sampler starts first, and if it throws, the provider's Init is skipped. Either way the
    // pair joins the list below and is served by later calls.
    Harmlessly(log, "Caught exception starting an analytics provider ", [&] {
        sampler->Init();
        provider->Init();
    });
    implementations_.push_back({std::move(provider), std::move(sampler)});
}

void AnalyticsManager::ForEachStrategy(const auto& serve) {
    // Each provider has its own guard inside the loop; one guard around the loop would let the
    // first error silence the rest. What is served must not add a provider, since growing the
    // vector would invalidate this iteration.
    for (const AnalyticsStrategy& strategy : implementations_)
        Harmlessly(log, "Caught exception in an analytics provider ",
                   [&] { serve(*strategy.provider, *strategy.sampler); });
}

void AnalyticsManager::Tell(auto operation, const auto&... arguments) {
    // The operation is a pointer to a member of the interface. The arguments are passed as const
    // references and never moved, because the next provider needs them as well.
    ForEachStrategy(
        [&](IAnalyticsProvider& provider, IAnalyticsSampler&) { (provider.*operation)(arguments...); });
}

void AnalyticsManager::Report(auto operation, const auto&... arguments) {
    UpdateAllPlayerProperties();
    Tell(operation, arguments...);
}

void AnalyticsManager::LoadInstrumentationConfiguration(const Json& analyticsSection) {
    ForEachStrategy([&](IAnalyticsProvider& provider, IAnalyticsSampler& sampler) {
        // The provider receives its own sampler along with the section, so that it can set up the
        // sampling from the same configuration.
        provider.LoadInstrumentationConfiguration(analyticsSection, sampler);
    });
}

void AnalyticsManager::Update() { Tell(&IAnalyticsProvider::Update); }

void AnalyticsManager::OnPause() { Tell(&IAnalyticsProvider::OnPause); }

void AnalyticsManager::OnResume() { Tell(&IAnalyticsProvider::OnResume); }

// --- Who plays

void AnalyticsManager::SetUserId(std::int64_t playerId) {
    ForEachStrategy([&](IAnalyticsProvider& provider, IAnalyticsSampler& sampler) {
        // The sampler learns the id before its provider does, so it already works with the new
        // player when the provider reacts.
        sampler.SetUserId(playerId);
        provider.SetUserId(playerId);
    });
}

void AnalyticsManager::SetTokens(const std::string& userSession, const std::string& gameSession) {
    Tell(&IAnalyticsProvider::SetTokens, userSession, gameSession);
}

void AnalyticsManager::SetAttribution(const Attribution& attribution) {
    Tell(&IAnalyticsProvider::SetAttribution, attribution);
}

void AnalyticsManager::LogQuarvaneExperiments(const Treatments& treatments) {
    Tell(&IAnalyticsProvider::LogQuarvaneExperiments, treatments);
}

void AnalyticsManager::SetPlayerProperty(const std::string& key, const PlayerPropertyValue& value) {
    Tell(&IAnalyticsProvider::SetPlayerProperty, key, value);
}

void AnalyticsManager::SetCMPUserProperties(std::int32_t totalConsentCount,
                                            std::int32_t totalLegitimateInterestCount) {
    SetPlayerProperty(StatsUserProp::cmp_total_consent_count, totalConsentCount);
    SetPlayerProperty(StatsUserProp::cmp_total_legitimate_interest_count, totalLegitimateInterestCount);
}

void AnalyticsManager::UpdateAllPlayerProperties() {
    if (isUpdatingProperties_) return;  // asking for one, such as an experiment, may count an event
    // Resets the flag on every way out, including an exception. If it stayed true, the properties
    // would never be refreshed again.
    const QScopedValueRollback updating(isUpdatingProperties_, true);
    ForEachStrategy([](IAnalyticsProvider& provider, IAnalyticsSampler& sampler) {
        // These two differ between providers, as each has its own sampler. They are set apart from
        // the rest, so they still arrive when gathering the player's properties fails below.
        provider.SetPlayerProperty(NameOf(StatsUserProp::global_sample), sampler.GetGlobalSampleRate());
        provider.SetPlayerProperty(NameOf(StatsUserProp::is_globally_sampled), sampler.IsGloballySampled());
    });
    Harmlessly(log, "Caught exception updating the player's properties ", [this] {
        // Gathered once and then given to every provider. This is where an event may be counted
        // from within: that inner Count finds the flag set, skips the refresh and goes out with
        // the properties set so far.
        const PlayerProperties properties = GetPlayerProperties();
        ForEachStrategy([&](IAnalyticsProvider& provider, IAnalyticsSampler&) {
            for (const auto& [prop, value] : properties) provider.SetPlayerProperty(NameOf(prop), value);
        });
        SetPlayerProperty(StatsUserProp::team_type, GetTeamType());
        // Raised last, so that a subscriber's value replaces one of the same name set above. An
        // exception earlier in this block skips it for this round.
        OnUpdatePlayerProperties.Raise(*this);
    });
}

// --- What happens

static void InjectGeneratedProperties(StatsProps& props) {
    // The order is the precedence: with both additional_source and source present,
    // additional_source becomes the primary_source. With neither, none is set.
    for (const StatsProp source : {StatsProp::additional_source, StatsProp::source})
        if (props.contains(source)) {
            // The value is copied first, because inserting primary_source changes the container
            // that the reference points into.
            props[StatsProp::primary_source] = StatsValue(props.at(source));
            return;
        }
}

static void CullInvalidProperties(const std::string& action, StatsProps& props) {
    // Loops over a copy, since erasing from the container being iterated would invalidate the
    // loop. The name and value come from the copy and stay valid after the erase.
    for (const auto& [prop, value] : StatsProps(props)) {
        if (!std::holds_alternative<std::monostate>(value)) continue;
        log.Info("stat contains null property value, culling prop: stat: ", action,
                 " property: ", NameOf(prop));
        props.erase(prop);
    }
}

void AnalyticsManager::Count(const std::string& action, StatsProps props) {
    UpdateAllPlayerProperties();
    // Generated before the culling, so that a null copied into primary_source is removed as well.
    InjectGeneratedProperties(props);
    CullInvalidProperties(action, props);
    ForEachStrategy([&](IAnalyticsProvider& provider, IAnalyticsSampler& sampler) {
        const auto [isSent, sampleRate] = sampler.ShouldFireCount(action);
        // Leaves only the lambda: this provider is passed over, and the next one still gets its
        // turn.
        if (!isSent) return;
        // Overwritten for each provider, as they share one set of props. If the first sampler
        // answers a rate of 0.1 and the second 1, each provider sees its own.
        props[StatsProp::sample] = sampleRate;
        provider.Count(action, props);
    });
}

void AnalyticsManager::LogInstall() { Report(&IAnalyticsProvider::LogInstall); }

void AnalyticsManager::LogDAU() { Report(&IAnalyticsProvider::LogDAU); }

void AnalyticsManager::LogInventory() {
    if (!GameState::Player) return;
    StatsProps balances;
    for (const auto& [etid, prop] : WalletResources)
        balances[prop] = GetPlayerResourceStatsValue(*GameState::Player, etid);
    // Goes through Stats and so to the current sink, which after a restart can be another manager
    // than this one.
    Stats::Count(StatsAction::econ_wallet, std::move(balances));
}

// Only gems are followed: the other resources change with every enemy.
void AnalyticsManager::LogResourceChanged(std::int32_t etid, const BigDouble& value, const BigDouble& change,
                                          const GrantContext& context, bool isExpiring) {
    if (etid != KnownETs::PremiumCurrency || change == 0 || !GameState::Player) return;
    const Player& player = *GameState::Player;
    const bool isEarned = change > 0;
    // A copy of the context's properties, so the caller's stay as they are. The entries set below
    // replace any of the same name that the context brought along.
    StatsProps props = context.properties;
    props[StatsProp::entity_template_name] =
        Text(isExpiring ? "expiring_" : "", player.GetEntityTemplateName(etid));
    // Count later copies this into primary_source, unless the context has supplied an
    // additional_source.
    props[StatsProp::source] = context.GetStatString();
    // The quantity is always positive and the direction lies in the action: a change of -5 is
    // reported as 5 under econ_resource_spent, a change of 5 as 5 under econ_resource_earned.
    props[StatsProp::quantity] = ToStatsValue(player, etid, isEarned ? change : -change);
    props[StatsProp::new_value] = ToStatsValue(player, etid, value);
    Stats::Count(isEarned ? StatsAction::econ_resource_earned : StatsAction::econ_resource_spent,
                 std::move(props));
}

void AnalyticsManager::OnWaveStarted() { Milestones::OnWaveStarted(); }

void AnalyticsManager::OnWaveWon(bool isBoss, int waveNumber) { Milestones::OnWaveWon(isBoss, waveNumber); }

void AnalyticsManager::OnStageCompleted(int stageNumber) { Milestones::OnStageCompleted(stageNumber); }

// --- What it earns

void AnalyticsManager::LogRevenue(const std::string& productId, double dollars, std::int32_t quantity) {
    Report(&IAnalyticsProvider::LogRevenue, productId, dollars, quantity);
}

void AnalyticsManager::LogSubscriptionBegin(const std::string& productId, std::int32_t listPricePennies,
                                            std::int32_t durationDays, std::int32_t freeDays) {
    Report(&IAnalyticsProvider::LogSubscriptionBegin, productId, listPricePennies, durationDays, freeDays);
}

void AnalyticsManager::LogAdImpression(const AdImpression& impression) {
    Report(&IAnalyticsProvider::LogAdImpression, impression);
    // Attribution is not one of the providers and needs its own call. It may not exist yet, and
    // then only the providers hear of the impression.
    if (ServiceLocator::Adjust) ServiceLocator::Adjust->LogAdImpression(impression);
}

void AnalyticsManager::LogRewardedVideo(const std::string& source) {
    Report(&IAnalyticsProvider::LogRewardedVideo, source);
}

void AnalyticsManager::LogInterstitial(const std::string& source) {
    // The breadcrumb is left before the report, so it is already there if something goes wrong
    // while the providers are served.
    if (ServiceLocator::BugSnag)
        ServiceLocator::BugSnag->LogBreadCrumb("Interstitial Video Began - " + source);
    Report(&IAnalyticsProvider::LogInterstitial, source);
}

void AnalyticsManager::LogBannerImpression(const std::string& source) {
    // Providers know a banner as an ad bar; the source is passed on unchanged.
    Report(&IAnalyticsProvider::LogAdBar, source);
}

}
