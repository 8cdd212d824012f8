/*
 * Turns the calls to both analytics services into entries of their journals, with the values as
 * JSON. Events and their parameters go through ObjectOf, which has JsonOf convert each value by
 * its type. Properties of the player are also kept by name, so that only a change is written.
 */
#include "platform/analytics/desktop_analytics.h"

#include <nlohmann/json.hpp>

#include "common/numbers/widen.h"

namespace Zedoza::Game {

// Declared ahead because JsonOf and ObjectOf call each other.
static Json ObjectOf(const auto& namedValues);

template <class Value>
static Json JsonOf(const Value& value) {
    // Empty braces give a JSON null. A float needs care on its way to a double: plainly widened,
    // 0.1f would read 0.10000000149011612.
    if constexpr (std::is_same_v<Value, std::monostate>) return {};
    else if constexpr (std::is_same_v<Value, float>) return WidenAsWritten(value);
    else if constexpr (std::is_same_v<Value, StatsMap>) return ObjectOf(value);
    else if constexpr (std::is_same_v<Value, StatsList>) {
        // Made an array at once, so that an empty list gives [] and not null.
        Json list = Json::array();
        for (const StatsValue& item : value) list.push_back(JsonOf(item));
        return list;
    } else if constexpr (requires { value.index(); })
        return std::visit([](const auto& held) { return JsonOf(held); }, value);
    else return value;
}

static Json ObjectOf(const auto& namedValues) {
    Json object = Json::object();
    // If a name comes twice, the later value wins.
    for (const auto& [name, value] : namedValues) object[name] = JsonOf(value);
    return object;
}

std::unique_ptr<ProductAnalytics> ProductAnalytics::MakeDesktopForm() {
    return std::make_unique<DesktopProductAnalytics>();
}

void DesktopProductAnalytics::Init(const std::string&) {
    // Reads the flag as it is now, so TrackSessionEvents has to come before Init to show here.
    Journal.Write("init", {{"sessions", tracksSessions_}});
}

void DesktopProductAnalytics::SetUserProperties(const PlayerProperties& properties) {
    // The exchange stores the new value and returns the old one to compare: wave 7 and then 7
    // again writes one entry, and 8 writes another.
    for (const auto& [name, value] : properties)
        if (std::exchange(UserProperties[name], value) != value)
            Journal.Write("user", {{name, JsonOf(value)}});
}

void DesktopProductAnalytics::LogEvent(const std::string& name, const Properties& properties) {
    Journal.Write(name, ObjectOf(properties));
}

void DesktopProductAnalytics::LogRevenue(const std::string& productId, std::int32_t quantity,
                                         double dollars) {
    Journal.Write("revenue", {{"product", productId}, {"quantity", quantity}, {"dollars", dollars}});
}

std::unique_ptr<MobileAnalytics> MobileAnalytics::MakeDesktopForm() {
    return std::make_unique<DesktopMobileAnalytics>();
}

QCoro::Task<std::string> DesktopMobileAnalytics::CheckAndFixDependencies() {
    co_return std::string(DependencyStatus);
}

void DesktopMobileAnalytics::SetUserProperty(const std::string& name,
                                             const std::optional<std::string>& value) {
    // A new name starts as nullopt, so clearing a property that was never set writes nothing.
    if (std::exchange(UserProperties[name], value) != value)
        Journal.Write("user", {{name, value ? Json(*value) : Json()}});
}

void DesktopMobileAnalytics::LogEvent(const std::string& name, const Parameters& parameters) {
    Journal.Write(name, ObjectOf(parameters));
}

}
