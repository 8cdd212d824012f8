/*
 * Translates the game's reports into calls on two analytics SDKs. Neither provider keeps state:
 * each call fetches the SDK's current instance, converts names and values, and passes them on. The
 * two differ mainly in values: product analytics is given property lists as they are unless their
 * types are mixed, while mobile analytics gets player properties as text and event parameters as
 * 64-bit integers, doubles or text. Configure and PropertiesOf serve both, so their sections are
 * read and their attribution keys named the same way.
 */
#include "analytics/providers/sdk_providers.h"

#include <QRandomGenerator>
#include <algorithm>

#include "common/numbers/widen.h"
#include "platform/analytics/analytics_sdks.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/configuration/settings.h"
#include "runtime/game_constants.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.AmplitudeAnalyticsProvider");

// Without a section for the provider the sampler keeps the rates it has.
static void Configure(IAnalyticsSampler& sampler, const Json& analyticsSection, std::string_view provider) {
    if (const Json* section = DictionaryExtensions::SafeGetDict(analyticsSection, provider))
        sampler.LoadInstrumentConfiguration(*section);
}

static ProductAnalytics::PlayerProperties PropertiesOf(const Attribution& attribution) {
    return {{NameOf(StatsUserProp::ad_campaign), attribution.campaign},
            {NameOf(StatsUserProp::ad_creative), attribution.creative},
            {NameOf(StatsUserProp::ad_network), attribution.network}};
}

// --- Product analytics

void AmplitudeAnalyticsProvider::Init() {
    ProductAnalytics& sdk = ProductAnalytics::Current();
    // The draw lies in [0, 1), so a rate of 0 never tracks sessions and a rate of 1 does so every
    // time; 0.05 would pick about one Init in twenty. It is made anew at each Init and doesn't
    // depend on the player.
    sdk.TrackSessionEvents(QRandomGenerator::global()->generateDouble() <
                           GameConstants::AmplitudeSessionSampleRate);
    sdk.Init(Settings::Current().productAnalyticsKey);
}

void AmplitudeAnalyticsProvider::Count(const std::string& action, const StatsProps& props) {
    ProductAnalytics::Properties properties;
    for (const auto& [prop, value] : props) properties.emplace_back(NameOf(prop), value);
    ProductAnalytics::Current().LogEvent(action, properties);
}

void AmplitudeAnalyticsProvider::SetPlayerProperty(const std::string& key, const PlayerPropertyValue& value) {
    const auto* list = std::get_if<StatsList>(&value);
    // Looks for two neighbours that hold different types. In 1, 2, "a" the pair 2, "a" is found,
    // so the list is mixed. An int32 beside an int64 counts as mixed too. A list with no or one
    // element has no neighbours and passes as uniform.
    const bool isMixed =
        list && std::ranges::adjacent_find(*list, std::not_equal_to(), &StatsValue::index) != list->end();
    if (isMixed)
        log.Error(
            "Called AmplitudeAnalyticsProvider.SetPlayerProperty with a list - we don't support that "
            "currently and will set it as a string");
    // A uniform list goes on unchanged; just the mixed one becomes text.
    ProductAnalytics::Current().SetUserProperties({{key, isMixed ? PropertyText(value) : value}});
}

// The id is set twice, as the SDK's own user id and as an ordinary property, both times as decimal
// text.
void AmplitudeAnalyticsProvider::SetUserId(std::int64_t playerId) {
    ProductAnalytics::Current().SetUserId(Text(playerId));
    SetPlayerProperty(NameOf(StatsUserProp::customUserId), Text(playerId));
}

void AmplitudeAnalyticsProvider::SetAttribution(const Attribution& attribution) {
    ProductAnalytics::Current().SetUserProperties(PropertiesOf(attribution));
}

void AmplitudeAnalyticsProvider::LoadInstrumentationConfiguration(const Json& analyticsSection,
                                                                  IAnalyticsSampler& sampler) {
    Configure(sampler, analyticsSection, "Amplitude");
}

// Joins all pairs into one property: color with red and size with big give "color_red,size_big".
// With no experiments the property is set to an empty string, not skipped.
void AmplitudeAnalyticsProvider::LogQuarvaneExperiments(const Treatments& treatments) {
    std::string list;
    for (const auto& [experiment, treatment] : treatments)
        list += Text(list.empty() ? "" : ",", experiment, "_", treatment);
    SetPlayerProperty("qx_experiments", list);
}

void AmplitudeAnalyticsProvider::LogRevenue(const std::string& productId, double dollars,
                                            std::int32_t quantity) {
    // The SDK takes the quantity before the dollars, the reverse of this method's own order.
    ProductAnalytics::Current().LogRevenue(productId, quantity, dollars);
}

// --- Mobile analytics

static MobileAnalytics::Value ParameterOf(const StatsValue& value) {
    // get_if yields null for a type that isn't held, so the tests fall through until one fits.
    // Both integer types end as int64 and both floating types as double; whatever remains becomes
    // text.
    if (const auto* number = std::get_if<std::int32_t>(&value)) return std::int64_t{*number};
    if (const auto* number = std::get_if<std::int64_t>(&value)) return *number;
    // A plain cast would turn 0.1f into 0.10000000149011612.
    if (const auto* number = std::get_if<float>(&value)) return WidenAsWritten(*number);
    if (const auto* number = std::get_if<double>(&value)) return *number;
    return ToText(value);
}

std::string FirebaseAnalyticsProvider::FormatEventName(std::string action) {
    // Must come before the erasing, which would drop the hyphens: "level-up!" becomes "level_up"
    // and not "levelup". Different actions can end up with one name, as "a-b" and "a_b" do.
    std::ranges::replace(action, '-', '_');
    // The ranges are spelled out, so the locale plays no part and each byte of a non-ASCII letter
    // is removed.
    std::erase_if(action, [](char c) {
        return !(c == '_' || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9'));
    });
    return action;
}

void FirebaseAnalyticsProvider::Count(const std::string& action, const StatsProps& props) {
    MobileAnalytics::Parameters parameters;
    for (const auto& [prop, value] : props) parameters.emplace_back(NameOf(prop), ParameterOf(value));
    MobileAnalytics::Current().LogEvent(FormatEventName(action), parameters);
}

void FirebaseAnalyticsProvider::SetPlayerProperty(const std::string& key, const PlayerPropertyValue& value) {
    // A default-constructed value stands for none. It is passed as nullopt, so that it isn't
    // turned into text like a real value.
    const bool isNull = value == PlayerPropertyValue();
    MobileAnalytics::Current().SetUserProperty(key,
                                               isNull ? std::nullopt : std::optional(PropertyText(value)));
}

// Set as a property only; the SDK's own user id isn't touched here.
void FirebaseAnalyticsProvider::SetUserId(std::int64_t playerId) {
    SetPlayerProperty(NameOf(StatsUserProp::customUserId), playerId);
}

void FirebaseAnalyticsProvider::SetAttribution(const Attribution& attribution) {
    for (const auto& [key, value] : PropertiesOf(attribution)) SetPlayerProperty(key, value);
}

void FirebaseAnalyticsProvider::LoadInstrumentationConfiguration(const Json& analyticsSection,
                                                                 IAnalyticsSampler& sampler) {
    Configure(sampler, analyticsSection, "Firebase");
}

// AdImpression's source is sent as the format, while the ad_source parameter carries the network's
// name.
void FirebaseAnalyticsProvider::LogAdImpression(const AdImpression& ad) {
    const MobileAnalytics::Parameters parameters = {
        {NameOf(StatsProp::ad_platform), "appLovinMax"}, {NameOf(StatsProp::ad_source), ad.adNetworkName},
        {NameOf(StatsProp::ad_unit_name), ad.adUnitId},  {NameOf(StatsProp::ad_format), ad.source},
        {NameOf(StatsProp::currency), ad.currency},      {NameOf(StatsProp::value), ad.revenue}};
    // Each impression is logged under both names with equal parameters, so adding up the two
    // events would count its revenue twice.
    for (const auto event : {"ad_impression", "custom_ad_impression"})
        MobileAnalytics::Current().LogEvent(event, parameters);
}

}
