/*
 * Asks the backend what it knows of an application and turns the reply into
 * ProductInitializationResults. Discover builds the query from the scope, repeats it for a while
 * if nobody answers, and passes the body to ParseResponse. That reads the reply as a protobuf
 * message, with a second attempt on a repaired copy if the first fails, and takes from the JSON
 * itself the orders that protobuf maps lose. Knock sends a bare query and reports just the status.
 */
#include "services/discovery/service_discovery.h"

#include <google/protobuf/util/json_util.h>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "common/files/json.h"
#include "common/texts/text.h"
#include "runtime/configuration/environment.h"
#include "runtime/device/device.h"
#include "runtime/device/real_time.h"
#include "runtime/logging/logger.h"
#include "runtime/network/backend.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "services/discovery/product_initialization_results.h"

namespace Zedoza::Services::Discovery {

static const Logger log("Zedoza.Services.Discovery");

namespace {

// Ties each query argument to its flag in DiscoveryScope. A new flag has no effect on the query
// until it has a row here.
constexpr std::pair<std::string_view, bool DiscoveryScope::*> ScopeArguments[] = {
    {"IncludeCatalog", &DiscoveryScope::fullCatalog},
    {"IncludeInstruments", &DiscoveryScope::instruments},
    {"IncludeAds", &DiscoveryScope::ads},
    {"IncludeAdsPlatform", &DiscoveryScope::adsPlatform},
    {"IncludeMOTDs", &DiscoveryScope::motds},
    {"IncludeXPromos", &DiscoveryScope::xPromos},
    {"IncludeRC", &DiscoveryScope::remoteConfiguration},
};

// A reply may spell a field in either way.
struct FieldName {
    std::string_view json, schema;
};

// Gives a null value for whatever is missing, so calls can be chained through absent levels
// without checks. The result refers into the object, which must outlive it.
const Json& Member(const Json& object, FieldName name) {
    // Static because a reference to it is returned.
    static const Json nothing;
    if (!object.is_object()) return nothing;
    auto found = object.find(name.json);
    if (found == object.end()) found = object.find(name.schema);
    return found == object.end() ? nothing : *found;
}

// The entries of a map of the response in the order in which the text has them.
template <class Map>
auto InOrder(const Json& text, const Map& map) {
    // The text supplies the order and the map the parsed values. A key that the map lacks is
    // passed over, and a null text gives no entries.
    std::vector<std::pair<std::string, typename Map::mapped_type>> entries;
    for (const auto& [key, value] : text.items())
        if (const auto found = map.find(key); found != map.end()) entries.emplace_back(key, found->second);
    return entries;
}

auto Read(const std::string& text, google::protobuf::Message& message) {
    // The reply that tells old programs to update is written for the newest one.
    google::protobuf::util::JsonParseOptions options;
    options.ignore_unknown_fields = true;
    return google::protobuf::util::JsonStringToMessage(text, &message, options);
}

// An operator easily sends the list or object itself where a text that holds it belongs.
void WriteJsonAsTexts(Json& reply) {
    constexpr FieldName Texts[] = {{"instrumentsConfiguration", "instruments_configuration"},
                                   {"adsConfiguration", "ads_configuration"},
                                   {"motdsConfiguration", "motds_configuration"},
                                   {"xPromosConfiguration", "x_promos_configuration"},
                                   {"adsPlatformConfiguration", "ads_platform_configuration"},
                                   {"universalGameConfig", "universal_game_config"}};
    for (const FieldName name : Texts) {
        for (const std::string_view spelling : {name.json, name.schema}) {
            const auto value = reply.find(spelling);
            // Texts are right already, and null is how JSON leaves a protobuf field unset.
            if (value == reply.end() || value->is_string() || value->is_null()) continue;
            log.Error("Should be a text that holds JSON: ", spelling);
            *value = value->dump();
        }
    }
}

// Some backends write an empty map as a list, and an empty list says no more than none.
void DropEmptyLists(Json& json) {
    if (!json.is_structured()) return;
    // {"a": [], "b": {"c": []}} becomes {"b": {}}. The iterator moves on before the descent, and
    // erase returns the next one, so no element is skipped.
    for (auto value = json.begin(); value != json.end();) {
        if (value->is_array() && value->empty()) value = json.erase(value);
        else DropEmptyLists(*value++);
    }
}

// What an operator has mistyped costs that value, not everybody's start.
template <class Value>
void DropUnreadable(Json& reply, const char* field) {
    const auto values = reply.find(field);
    if (values == reply.end() || values->is_null()) return;
    if (!values->is_object()) {
        log.Error("Should be an object: ", field);
        reply.erase(values);
        return;
    }
    // Tries each entry by itself as a message of its type, so that one bad entry goes and its
    // neighbours stay.
    for (auto value = values->begin(); value != values->end();) {
        if (Value parsed; Read(value->dump(), parsed).ok()) {
            ++value;
            continue;
        }
        log.Error("Unreadable in ", field, ": ", value.key());
        value = values->erase(value);
    }
}

// Throws if the text isn't JSON, or if it can't be read even after the repairs.
ProductInitializationResults ParseResponse(const std::string& text) {
    Json json = ParseJson(text);
    auto response = std::make_shared<schema::discovery::ServiceDiscoveryResponse>();
    auto status = Read(text, *response);
    // The repairs run only when the reply can't be read as it came, so a sound one is never
    // altered. Their order matters: configurations become texts first, so that empty lists inside
    // them survive; then empty lists go, so that an entry isn't dropped for a map that was written
    // as a list.
    if (!status.ok()) {
        WriteJsonAsTexts(json);
        DropEmptyLists(json);
        for (const char* spelling : {"remoteConfig", "remote_config"})
            DropUnreadable<schema::discovery::RemoteConfigurationInstance>(json, spelling);
        DropUnreadable<schema::discovery::ExperimentConfiguration>(json, "experiments");
        // A failed read may have filled part of the message already.
        response->Clear();
        status = Read(json.dump(), *response);
    }
    if (!status.ok()) throw std::runtime_error(Text("Service discovery is unreadable: ", status.ToString()));

    ProductInitializationResults results{.response = response};
    for (auto& [name, experiment] :
         InOrder(Member(json, {"experiments", "experiments"}), response->experiments()))
        results.experiments.push_back(std::move(experiment));

    const auto& configuration = response->app_details().app_configuration();
    // Without a configuration for this platform the manifest stays unset, which differs from one
    // that is set but has an empty version map.
    if (const auto* platform = PlatformConfiguration(configuration)) {
        const std::string_view phone = Device::Current().platform;
        // Goes down one level per name, for "ios" through appDetails, appConfiguration and ios to
        // manifestVersionMap. If a level is missing, it ends at the null value and the map comes
        // out empty.
        const Json* versions = &json;
        for (const FieldName name : {FieldName{"appDetails", "app_details"},
                                     {"appConfiguration", "app_configuration"},
                                     {phone, phone},
                                     {"manifestVersionMap", "manifest_version_map"}})
            versions = &Member(*versions, name);
        results.manifest = {.cdnUrl = configuration.cdn_url(),
                            .defaultManifestVersion = platform->default_manifest_version(),
                            .manifestVersionMap = InOrder(*versions, platform->manifest_version_map())};
    }
    return results;
}

}

// Uses the shared request manager, the same one whose WasLastAnswered steers the loop in Discover.
static QCoro::Task<Game::HttpResponse> Ask(Game::HttpOptions options) {
    return Game::ServiceLocator::Requests->Get(BackendUrl("/Discover"), std::move(options));
}

static Game::HttpOptions OptionsFor(std::int64_t appId) {
    return {.queryParams = {{"Action", "Discover"}, {"AppId", std::to_string(appId)}}, .cacheBust = true};
}

QCoro::Task<int> Knock(std::int64_t appId) {
    // On connections of its own: one that was begun in a tunnel keeps later requests waiting, too.
    Game::HttpRequestManager requests;
    // Awaited here rather than passed on, so that the local manager lives until the request is
    // done.
    co_return (co_await requests.Get(BackendUrl("/Discover"), OptionsFor(appId))).statusCode;
}

QCoro::Task<ProductInitializationResults> Discover(std::int64_t appId, DiscoveryScope scope) {
    Game::HttpOptions options = OptionsFor(appId);
    options.retry = true;
    // Unwanted parts are left out of the query instead of being sent as false.
    for (const auto& [argument, isWanted] : ScopeArguments)
        if (scope.*isWanted) options.queryParams.emplace_back(argument, "true");
    options.queryParams.emplace_back("IncludeUGC", "true");

    constexpr double Patience = 10;  // seconds, which are too few to make an outage worse
    const double begun = RealTime();
    // Passed as a copy, because a repeat needs the same options again.
    Game::HttpResponse response = co_await Ask(options);
    // The time is checked between requests and doesn't cut one short: an attempt that ends
    // unanswered after 9.5 seconds is still followed by a pause and another request at 10.5.
    while (!Game::ServiceLocator::Requests->WasLastAnswered() && RealTime() - begun < Patience) {
        co_await Delay(std::chrono::seconds(1));
        response = co_await Ask(options);
    }
    // A failed request gives empty results with a null response, while a reply that came but can't
    // be read makes ParseResponse throw.
    if (!response.success) co_return ProductInitializationResults{};
    co_return ParseResponse(response.bytes);
}

// Callers treat every platform but "ios" as Android.
static bool IsOnIOS() { return Game::Environment::Platform() == "ios"; }

// Tests for presence, so a configuration that was sent empty still counts. The pointer leads into
// the argument and is good only as long as that lives.
const schema::discovery::ApplicationConfiguration* PlatformConfiguration(
    const schema::discovery::GlobalConfiguration& configuration) {
    if (IsOnIOS()) return configuration.has_ios() ? &configuration.ios() : nullptr;
    return configuration.has_android() ? &configuration.android() : nullptr;
}

// Refers into the product, so copy it if it must outlast that. An address that was never set comes
// back as an empty string.
const std::string& AppUrl(const schema::discovery::ProductDetails& product) {
    const auto& application = product.production_application();
    return IsOnIOS() ? application.ios_app_url() : application.android_app_url();
}

}
