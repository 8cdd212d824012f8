/*
 * Tests how the product catalog manager turns a discovery reply into the game's configuration. The
 * first test talks to the shared sandbox backend; the others start a local server with a canned
 * reply, point the backend address at it and then run Init. They check the results that Init
 * returns, the copy in GameState and the product lookups. Together they set out which oddities in
 * a reply are tolerated and which make Init fail.
 */
#include "services/discovery/product_catalog_manager.h"

#include "runtime/device/device.h"
#include "runtime/game_state.h"
#include "runtime/logging/log_recorder.h"
#include "runtime/network/local_server.h"
#include "services/backend_test.h"
#include "services/discovery/product_initialization_results.h"

using namespace Zedoza;
using namespace Zedoza::Services;
using namespace Zedoza::Services::Discovery;
using Game::GameState;

namespace {

// Each test gets a new fixture. The base constructor runs before the manager is built, so the
// backend address and the request manager are already set by then.
class ProductCatalog : public BackendTest {
protected:
    ProductCatalogManager manager;
};

}

TEST_F(ProductCatalog, KnowsTheGameOnceDiscovered) {
    const auto results = Await(manager.Init(Game::GameConstants::AppId));
    // Init both returns its results and publishes them in GameState.
    EXPECT_EQ(GameState::ProductConfiguration, results);
    ASSERT_TRUE(manager.CurrentProduct());
    EXPECT_EQ(manager.CurrentProduct()->product_display_name(), Game::GameConstants::AppDisplayName);
    EXPECT_EQ(results->manifest->cdnUrl, Backend().Host());
}

TEST_F(ProductCatalog, KeepsTheOrderOfTheReply) {
    const LocalServer service([](const auto&, auto& response) {
        // The keys are deliberately unsorted, since a protobuf map keeps no order. Sorted by key,
        // the experiments would read 246531 and the versions 123789. The reply also mixes
        // snake-case and camel-case names and sends the product id as text.
        response.set_content(R"({"fullCatalog":{"products":{"26":{},"7":{}}},"app_details":{"productId":"8",
            "appConfiguration":{"Android":{"manifest_version_map":
                {"1.9":"9","1.1":"1","1.8":"8","1.2":"2","1.7":"7","1.3":"3"}}}},
            "experiments":{"z":{"instanceId":1},"a":{"instanceId":2},"y":{"instanceId":3},
                           "b":{"instanceId":4},"x":{"instanceId":5},"c":{"instanceId":6}}})",
                             "application/json");
    });
    SetBackendAddress(service.Url(""));
    const auto results = Await(manager.Init(65));

    std::string experiments, versions;
    for (const auto& experiment : results->experiments) experiments += Text(experiment.instance_id());
    for (const auto& [application, manifest] : results->manifest->manifestVersionMap) versions += manifest;
    EXPECT_EQ(experiments, "123456");
    EXPECT_EQ(versions, "918273");
    // The reply names product 8, while its catalog holds only 26 and 7.
    EXPECT_FALSE(manager.CurrentProduct());
    // The record of product 7 is empty, so it has to be found by its map key.
    EXPECT_TRUE(manager.GetProductById(7));
    // Only the start is compared, so the value after "__cb=" is left open.
    EXPECT_TRUE(service.Requests().at(0).target.starts_with(
        "/Discover?Action=Discover&AppId=65&IncludeCatalog=true&IncludeInstruments=true&IncludeAds=true&"
        "IncludeAdsPlatform=true&IncludeMOTDs=true&IncludeXPromos=true&IncludeRC=true&IncludeUGC=true&__"
        "cb="));
}

TEST_F(ProductCatalog, ReadsWhatIsMeantForThisKindOfPhone) {
    const LocalServer service([](const auto&, auto& response) {
        response.set_content(R"({"fullCatalog":{},"app_details":{"appConfiguration":{
            "iOS":{"defaultManifestVersion":"iOS","manifestVersionMap":{"1.0":"iOS"}},
            "Android":{"defaultManifestVersion":"Android","manifestVersionMap":{"1.0":"Android"}}}}})",
                             "application/json");
    });
    SetBackendAddress(service.Url(""));
    // One manager serves both passes, so Init has to look at the platform each time and replace
    // what the pass before has left.
    for (const char* platform : {"Android", "iOS"}) {
        Device::Current().platform = platform;
        const auto results = Await(manager.Init(65));
        EXPECT_EQ(results->manifest->defaultManifestVersion, platform);
        // The version map is a sequence of pairs, so at(0) is its first entry and not a lookup by
        // key.
        EXPECT_EQ(results->manifest->manifestVersionMap.at(0).second, platform);
    }
}

TEST_F(ProductCatalog, PassesOverWhatOnlyNewerProgramsKnowAndWhatIsMistyped) {
    for (const char* remoteConfig : {"remoteConfig", "remote_config"}) {
        SCOPED_TRACE(remoteConfig);
        const LocalServer service([&](const auto&, auto& response) {
            // An unknown member is dropped alone, but a mistyped value takes its whole entry with
            // it. "abc" is no number and 99999999999999999999 doesn't fit in 64 bits, so those two
            // settings go, while the third loses just its comment and keeps 600. Of the
            // experiments, "1" goes because of its hash rate.
            response.set_content(
                Text(R"({"supportChatUrl":"x","fullCatalog":{"news":[1]},"appDetails":{"appConfiguration":{
                "Android":{"minVersion":"9.0.0","note":"the new village"}}},")",
                     remoteConfig, R"(":{"ad_cpm_samples":{"intVal":"abc"},
                "rate_app_version":{"intVal":99999999999999999999},
                "suspend_reload_seconds":{"intVal":600,"comment":{"by":"Ann"}}},
                "experiments":{"1":{"experimentName":"sale","hashRate":"all"},"2":{"hashRate":50}}})"),
                "application/json");
        });
        SetBackendAddress(service.Url(""));
        const auto results = Await(manager.Init(65));
        EXPECT_EQ(results->response->app_details().app_configuration().android().min_version(), "9.0.0");
        EXPECT_EQ(results->response->remote_config_size(), 1);
        EXPECT_EQ(results->response->remote_config().at("suspend_reload_seconds").int_val(), 600);
        EXPECT_EQ(results->experiments.size(), 1u);
    }
}

TEST_F(ProductCatalog, TakesAListForNoneWhereAMapBelongs) {
    for (const char* field : {"remoteConfig", "remote_config", "experiments"}) {
        SCOPED_TRACE(field);
        const LocalServer service([&](const auto&, auto& response) {
            // The first literal ends with the quote that opens the member name, and the next one
            // begins with the quote that closes it.
            response.set_content(Text(R"({"fullCatalog":{},"appDetails":{"appId":65},")", field, "\":[1]}"),
                                 "application/json");
        });
        SetBackendAddress(service.Url(""));
        // The rest of the reply must still be read, which the application id shows.
        EXPECT_EQ(Await(manager.Init(65))->response->app_details().app_id(), 65);
    }
}

TEST_F(ProductCatalog, TakesAnEmptyListForAnEmptyMapAtAnyDepth) {
    const LocalServer service([](const auto&, auto& response) {
        // An empty list stands in for a map at the top level and deep inside the application's
        // configuration, for both platforms.
        response.set_content(R"({"fullCatalog":{},"experiments":[],"adsConfiguration":{"networks":[]},
            "appDetails":{"appConfiguration":{
                "Android":{"defaultManifestVersion":"1.0.5","manifestVersionMap":[]},
                "iOS":{"manifestVersionMap":[]}}}})",
                             "application/json");
    });
    SetBackendAddress(service.Url(""));
    const auto results = Await(manager.Init(65));
    EXPECT_EQ(results->manifest->defaultManifestVersion, "1.0.5");
    // This field is kept as text, so the empty list inside it must stay a list and not become {}.
    EXPECT_EQ(results->response->ads_configuration(), R"({"networks":[]})");
}

TEST_F(ProductCatalog, TakesJsonThatShouldBeATextThatHoldsIt) {
    // Parsing and printing this again could turn 2.0 into 2 or put "a" before "b", so an exact
    // match shows that the text is passed on as it was sent.
    constexpr char Sent[] = R"({"b":[2.0],"a":"x"})";
    for (const char* name :
         {"instruments_configuration", "ads_configuration", "motds_configuration", "x_promos_configuration",
          "ads_platform_configuration", "universal_game_config"}) {
        const auto* field = schema::discovery::ServiceDiscoveryResponse::descriptor()->FindFieldByName(name);
        // Covers both spellings of a field, such as ads_configuration and adsConfiguration.
        for (const std::string& member : {field->name(), field->json_name()}) {
            SCOPED_TRACE(member);
            const LocalServer service([&](const auto&, auto& response) {
                response.set_content(Text(R"({"fullCatalog":{},"appDetails":{},")", member, "\":", Sent, "}"),
                                     "application/json");
            });
            SetBackendAddress(service.Url(""));
            // A new recorder for each pass, made before Init, so that the count below covers this
            // reply alone.
            const LogRecorder log;
            const auto results = Await(manager.Init(65));
            // Reading through the descriptor lets one check serve all six fields.
            EXPECT_EQ(results->response->GetReflection()->GetString(*results->response, field), Sent);
            ASSERT_EQ(log.lines.size(), 1u);
            // The log line must name the member as the reply spelt it, not as the schema does.
            EXPECT_TRUE(log.lines[0].message.ends_with(member)) << log.lines[0].message;
        }
    }
}

TEST_F(ProductCatalog, IsEmptyWithoutAUsableReply) {
    struct Case {
        const char* name;
        int status;
        const char* reply;
        bool isError;
    };
    // A refused request isn't an error: Init ends normally but leaves no configuration. A reply
    // with status 200 that lacks the catalog or the application, or has a catalog of the wrong
    // kind, makes Init throw.
    for (const Case& c : {
             Case{"outage", 403, "", false},
             Case{"field of another kind", 200, R"({"fullCatalog":1,"appDetails":{}})", true},
             Case{"no catalog", 200, R"({"appDetails":{}})", true},
             Case{"no application", 200, R"({"fullCatalog":{"products":{"26":{}}}})", true},
         }) {
        SCOPED_TRACE(c.name);
        const LocalServer service([&](const auto&, auto& response) {
            response.status = c.status;
            response.set_content(c.reply, "application/json");
        });
        SetBackendAddress(service.Url(""));

        EXPECT_EQ(Await(Fails(manager.Init(65))), c.isError);
        EXPECT_FALSE(GameState::ProductConfiguration);
        // The last reply does list product 26, so this also checks that nothing is kept from a
        // reply that was turned down.
        EXPECT_FALSE(manager.GetProductById(26));
    }
}
