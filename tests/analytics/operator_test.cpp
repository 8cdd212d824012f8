// What arrives at the backend and at the outside services while the game is played.

#include <QTcpServer>
#include <nlohmann/json.hpp>
#include <thread>

#include "analytics/analytics_manager.h"
#include "analytics/loggly_appender.h"
#include "analytics/player_properties.h"
#include "analytics/providers/quarvane_analytics_provider.h"
#include "common/files/game_file.h"
#include "content/configuration/remote_configuration_manager.h"
#include "content/templates/known_ets.h"
#include "core/main_game.h"
#include "platform/analytics/desktop_analytics.h"
#include "platform/attribution/desktop_attribution_sdk.h"
#include "platform/configuration/desktop_remote_configuration.h"
#include "platform/store/desktop_purchase_service.h"
#include "play/game_test.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "runtime/application.h"
#include "runtime/clock/game_time.h"
#include "runtime/clock/update_manager.h"
#include "runtime/configuration/environment.h"
#include "runtime/configuration/logging_configuration_manager.h"
#include "runtime/configuration/settings.h"
#include "runtime/diagnostics/log_spooler.h"
#include "runtime/diagnostics/trace.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "sandbox/core/database.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "services/identity/user_account.h"
#include "services/identity/user_account_manager.h"
#include "shop/store/checkout.h"
#include "shop/store/iap_manager.h"

using namespace Zedoza;
using namespace Zedoza::Game;

namespace {

// The logger's name reaches the collector too, as the prefix of a message in square brackets.
const Logger logger("Zedoza.Game.Test");

struct OperatorTest : GameTest {
    // Opened anew for each query, so a call sees what the backend has stored up to then. The path
    // follows the data folder of the running test.
    static Sandbox::Database Db() {
        return Sandbox::Database(Application::DataFolder() / "sandbox/sandbox.db");
    }

    static std::vector<Json> Reports(const char* kind) {
        std::vector<Json> reports;
        for (const Json& row : Db().Rows("SELECT Report FROM reports WHERE Kind = ?", kind))
            reports.push_back(row["Report"]);
        return reports;
    }
    // Batches without the part are skipped. The size of the result is thus the number of batches
    // that carried it, not the number of entries, which lie one level deeper.
    static std::vector<Json> Batched(const char* part) {
        std::vector<Json> parts;
        for (const Json& batch : Reports("StatsBatch"))
            if (batch.contains(part)) parts.push_back(batch[part]);
        return parts;
    }
    // Keeps the lines whose message contains the words. A line without a message is treated as
    // having an empty one.
    static std::vector<Json> Lines(std::string_view words) {
        auto lines = Reports("ErrorLine");
        std::erase_if(lines, [&](const Json& line) {
            return line.value("Message", "").find(words) == std::string::npos;
        });
        return lines;
    }
    static std::string UploadedLog() {
        // The blob's name is a JSON array, and its first element tells the kind.
        return Db().String("SELECT Contents FROM blobs WHERE Blob ->> 0 = 'LogFile'");
    }

    static std::vector<Json> Events(const char* name) {
        return DesktopForm<DesktopMobileAnalytics>().Journal.All(name);
    }

    // The appender collects lines and sends them at intervals. The clock is moved a second beyond
    // the interval, and the step then gives it the chance to send. Without this call a line just
    // logged can't be expected at the backend.
    void FlushErrorLines() {
        Clock().Advance(LogglyAppender::FlushRateSeconds + 1);
        Step();
    }
};

}

TEST_F(OperatorTest, LearnsOfTheInstallTheWavesAndTheMoney) {
    Open();
    Newcomer newcomer(*this);
    while (ActivePlayer().CurWaveNumber() < 3) newcomer.Act();
    const auto gems =
        ActivePlayer().GrantResource(KnownETs::PremiumCurrency, 80, GameTime::Now(), GrantContextType::IAP);
    // A negative grant is a spending. It is reported as econ_resource_spent with the positive
    // quantity 5, and the additional source "chest" becomes the primary one.
    ActivePlayer().GrantResource(KnownETs::PremiumCurrency, -5, GameTime::Now(),
                                 {GrantContextType::Shop, {{StatsProp::additional_source, "chest"}}});
    ServiceLocator::Analytics->LogRevenue("e_gems", 19.99, 1);
    ServiceLocator::Analytics->LogRewardedVideo("ad_chest");
    ServiceLocator::Analytics->LogAdImpression(
        {.source = "REWARDED", .adNetworkName = "Posters", .revenue = 0.0123, .currency = "USD"});
    Step();

    // The second entry, as the newcomer has won waves 1 and 2 on the way to wave 3.
    EXPECT_EQ(Events("wave_complete").at(1).dump(),
              R"({"wave_result":"won","wave_type":"normal","wave_number":2,"sample":100.0})");
    EXPECT_EQ(Events("econ_resource_earned").back()["new_value"], gems.ToDouble());
    const Json spent = Events("econ_resource_spent").at(0);
    EXPECT_EQ(spent["quantity"].dump(), "5");
    EXPECT_EQ(spent["source"], "Shop");
    EXPECT_EQ(spent["primary_source"], "chest");
    // The kind of value differs by resource: coins are sent as text, scrolls as a whole number.
    EXPECT_TRUE(Events("econ_wallet").at(0)["coins"].is_string());
    EXPECT_TRUE(Events("econ_wallet").at(0)["scrolls"].is_number_integer());
    EXPECT_EQ(Events("ad_impression"), Events("custom_ad_impression"));
    EXPECT_EQ(DesktopForm<DesktopAttributionSdk>().Journal.All("ad_revenue").at(0)["network"], "Posters");

    auto& product = DesktopForm<DesktopProductAnalytics>();
    EXPECT_EQ(product.UserId, "5001");
    EXPECT_EQ(product.Journal.All("dau").at(0)["is_subscriber"], false);
    EXPECT_EQ(product.Journal.Count("wave_complete"), 0u) << "5001 is just outside the first percent";
    EXPECT_EQ(product.UserProperties["is_globally_sampled"], PlayerPropertyValue(true));
    EXPECT_EQ(product.UserProperties["wave_number"], PlayerPropertyValue("3"));
    EXPECT_EQ(product.UserProperties["days_since_install"], PlayerPropertyValue(0));
    EXPECT_EQ(product.UserProperties["login"], PlayerPropertyValue("guest"));

    // Dollars become pennies here, and 19.99 has no exact binary form, so the product must be
    // rounded to 1999 and not cut off.
    EXPECT_EQ(Batched("IAPLogs").at(0).dump(), R"([{"Package":"e_gems","MSRPPennies":1999}])");
    EXPECT_EQ(Batched("AdImpressions").at(0).dump(), R"([{"AdType":"rv","Source":"ad_chest"}])");
    EXPECT_EQ(Reports("AdImpressionMax").at(0)["Revenue"].dump(), "0.0123");
    Restart();
    // Looked at after the restart, which must not report the install or the day a second time.
    EXPECT_EQ(Batched("Install").size(), 1u);
    EXPECT_EQ(Batched("DAU").size(), 1u);
}

TEST_F(OperatorTest, LearnsOfAPurchaseThatABrokenProviderCannotSpoil) {
    struct Broken : IAnalyticsProvider {
        void Count(const std::string&, const StatsProps&) override { throw std::runtime_error("no room"); }
        void LogRevenue(const std::string&, double, std::int32_t) override {
            throw std::runtime_error("no room");
        }
    };
    AllowError("");
    ExpectError("no room");
    DesktopForm<DesktopPurchaseService>().Purchasing = DesktopPurchaseService::Outcome::Paid;
    Open();
    WaitUntil([] { return ServiceLocator::IapManager->HasCompletedLoading(); });
    // Joins the providers that the game has set up itself. Its exceptions must neither stop the
    // purchase nor keep the others from hearing of it.
    ServiceLocator::Analytics->AddProvider(std::make_unique<Broken>(),
                                           std::make_unique<PermissiveAnalyticsSampler>());

    // The expected price comes from this template further down, so the test holds when the shop's
    // prices change.
    const auto* product = ActivePlayer().GetEntityTemplateByNameThisIsExpensive("e_iap_gems_1");
    const auto purchase = Checkout::BuyProduct(product->entity_template_id(), "shop");
    WaitUntil([&] { return purchase.isReady(); });
    Step();

    EXPECT_GT(ActivePlayer().GetResourceValue(KnownETs::PremiumCurrency, GameTime::Now(), true), 0);
    EXPECT_EQ(Events("econ_resource_earned").at(0)["source"], "IAP");
    EXPECT_EQ(DesktopForm<DesktopProductAnalytics>().Journal.Count("iap_transaction_completed"), 1u);
    EXPECT_EQ(Batched("IAPLogs").at(0)[0]["MSRPPennies"], product->components().iap().msrp_pennies());
}

TEST_F(OperatorTest, GetsWhatItsSettingsHeldBackOnceTheyAllowIt) {
    Open();
    // A provider of the test's own beside the game's, so that its settings can be changed step by
    // step.
    QuarvaneAnalyticsProvider provider;
    PermissiveAnalyticsSampler sampler;
    // Loading the settings doesn't send anything by itself. Update makes the provider post what it
    // may, and the step carries the post to the backend.
    const auto configure = [&](const char* settings) {
        provider.LoadInstrumentationConfiguration(ParseJson(settings), sampler);
        provider.Update();
        Step();
    };
    provider.Init();
    provider.SetTokens("user", "game");
    // Logged before any settings allow it, and it never arrives. The ad bars after it are logged
    // just as early but wait in a queue.
    provider.LogRevenue("dropped", 1, 1);
    // More than the queue holds, so the batch that comes at last has exactly MaxQueued entries.
    for (int i = 0; i < 1500; ++i) provider.LogAdBar(std::to_string(i));
    provider.QueueCount({.counter = Stats::CounterShop});
    configure("{}");
    // Enabled, but not for ad impressions. These must stay in the queue and not be thrown away, as
    // the next settings release them.
    configure(R"({"Quarvane": {"Enabled": true, "ShouldLogAdImpressions": false}})");
    provider.OnPause();
    Step();
    EXPECT_EQ(Reports("StatsBatch").back().size(), 4u) << "a pause posts even an empty batch";

    constexpr auto All = R"({"Quarvane": {"Enabled": true, "ShouldLogCounters": true}})";
    configure(All);
    EXPECT_EQ(Batched("AdImpressions").at(0).size(), QuarvaneAnalyticsProvider::MaxQueued);
    EXPECT_EQ(Batched("IAPLogs").size(), 0u);

    provider.QueueCount({.counter = Stats::CounterWave});
    configure(All);
    EXPECT_EQ(Batched("Counts").size(), 1u) << "a few counters wait";
    // Just over a minute, after which even a single counter is sent. Until then the batch count
    // stays at the one that took the shop counter along.
    PassTime(std::chrono::seconds(61));
    configure(All);
    EXPECT_EQ(Batched("Counts").at(1)[0]["Counter"], "wave");
}

TEST_F(OperatorTest, HearsOnceOfAPurchaseThatAnOutageHeldBack) {
    AllowError("Failed to load");
    Open();
    // In the first outage the backend never sees the purchase, so it has to be sent again. In the
    // second it has stored the purchase and only the answer is lost; the repeated report must then
    // not become a second entry.
    for (const auto& [product, outage] :
         {std::pair<const char*, Sandbox::Behaviour>{"never arrived", {.losesRequestsOf = "/Analytics/"}},
          {"answer lost", {.losesRepliesOf = "/Analytics/"}}}) {
        const std::size_t before = Batched("IAPLogs").size();
        SetBackend(outage);
        ServiceLocator::Analytics->LogRevenue(product, 4.99, 1);
        Step(2);
        SetBackend({});
        // Ten minutes leave room for the repeats, including one too many that would show up in the
        // count.
        for (int minutes = 0; minutes < 10; ++minutes) PassTime(std::chrono::minutes(1));
        const auto purchases = Batched("IAPLogs");
        ASSERT_EQ(purchases.size(), before + 1) << product;
        EXPECT_EQ(purchases.back()[0]["Package"], product);
    }
}

TEST_F(OperatorTest, GetsErrorLinesSampledCutAndBounded) {
    AllowError("");
    Open();
    // A warning isn't sent, which is why the four messages about trouble make three lines.
    logger.Warn("trouble, mild");
    logger.Error("trouble & more=", std::string(6000, 'x'));
    qWarning("trouble in a layout");
    // A trace of 6000 characters is cut in the middle, so both its beginning and its end survive
    // around the marker. The long message above is cut at its end instead, to exactly 5000 with
    // the dots.
    EngineLog::Report({"deep trouble", std::string(3000, 'a') + std::string(3000, 'z')});
    FlushErrorLines();

    const auto lines = Lines("trouble");
    ASSERT_EQ(lines.size(), 3u);
    const std::string message = lines[0]["Message"], trace = lines[2]["Stack_Trace"];
    EXPECT_TRUE(message.starts_with("-[Zedoza.Game.Test] trouble & more=x") && message.ends_with("x..."));
    EXPECT_EQ(message.size(), 5000u);
    EXPECT_TRUE(trace.find("a...TRUNCATED...z") != trace.npos && trace.size() <= 5000);
    EXPECT_TRUE(lines[0].value("Stack_Trace", "").starts_with("play_tests+0x")) << lines[0]["Stack_Trace"];
    EXPECT_EQ(lines[1]["LEVEL"], "Error");
    EXPECT_EQ(lines[1]["Player_Id"], "5001");
    EXPECT_EQ(lines[1]["Application_Environment"], "prod");

    // With a rate of 0 the next warning must vanish. The empty settings afterwards bring the usual
    // rate back, or the flood below would be lost as well.
    LoggingConfigurationManager::LoadInstrumentationSettings({{"UnstructuredSampleRate", 0}});
    qWarning("flood, sampled away");
    LoggingConfigurationManager::LoadInstrumentationSettings(Json::object());
    for (int i = 0; i < 300; ++i) EngineLog::Report({.text = Text("flood ", i)});
    FlushErrorLines();
    // A single flush sends no more than LinesAFlush. Thirty more empty the queue, and the total
    // shows how many of the 300 lines it kept. As "flood 0" is among them, a full queue doesn't
    // push out its oldest line.
    EXPECT_EQ(Lines("flood").size(), LogglyAppender::LinesAFlush);
    for (int i = 0; i < 30; ++i) FlushErrorLines();
    EXPECT_EQ(Lines("flood").size(), LogglyAppender::MaxQueued);
    EXPECT_EQ(Lines("flood").at(0)["Message"], "flood 0");
}

TEST_F(OperatorTest, FindsAnotherThreadsErrorsInTheDaysLogAlone) {
    Open();
    Environment::Current->LogToTraceService = true;
    Trace::Configure(Environment::AppId, 5001, "", Trace::LogModeAlways);
    ExpectError("disk full");
    ExpectError("trouble");
    // Joined before the main thread logs its own error, so the other thread's line is surely
    // written when the trace arrives. Its absence there can't be a matter of timing.
    std::thread([] { logger.Error("disk full"); }).join();
    logger.Error("trouble");
    WaitUntil([] { return !Reports("Trace").empty(); });
    EXPECT_EQ(Json(Reports("Trace")).dump().find("disk full"), std::string::npos);
    EXPECT_NE(GameFile::ReadAllText(Application::DataFolder() / "RecentLogs.txt").find("disk full"),
              std::string::npos);
}

TEST_F(OperatorTest, HearsOfAnExceptionThatEndedAFrame) {
    struct Faulty : IUpdateable {
        void Update() override {
            // The exchange returns the old value and sets the flag before the throw. So the first
            // update alone fails, and the wait below can end although that call never returned.
            if (!std::exchange(hasThrown, true)) throw std::runtime_error("out of step");
        }
        float UpdateFrequencySeconds() const override { return 0; }
        bool hasThrown = false;
    } faulty;
    Open();
    ExpectError("Uncaught exception out of step");
    UpdateManager::Register(faulty);
    WaitUntil([&] { return faulty.hasThrown; });
    FlushErrorLines();
    EXPECT_EQ(Lines("out of step").at(1)["LEVEL"], "Exception");
}

TEST_F(OperatorTest, ACollectorThatIsDownMakesNoLinesOfItsOwn) {
    Open();
    SetBackend({.losesRequestsOf = "POST /inputs"});
    ExpectError("trouble");
    logger.Error("trouble");
    FlushErrorLines();
    SetBackend({});
    FlushErrorLines();
    EXPECT_EQ(Lines("trouble").size(), 0u) << "it is not sent again";
    // A failed delivery must not be logged as an error line, since each outage would otherwise
    // produce more lines to deliver.
    EXPECT_EQ(Lines("Failed").size(), 0u);
}

TEST_F(OperatorTest, LearnsThePropertiesThatFeaturesAdd) {
    Open();
    AnalyticsManager& analytics = *ServiceLocator::Analytics;
    ActivePlayer().GrantResource(KnownETs::Scrolls, 1500, GameTime::Now(), GrantContextType::IAP);
    // The balance is told as text with a separator for the thousands, "1,500".
    SetInventoryPlayerProp(analytics, StatsUserProp::coins_balance, KnownETs::Scrolls);
    UpdatePlayerPropertyIfInitialized(analytics, StatsUserProp::tower_level, 3, 0);
    // The value equals the last argument, 0, and counts as not initialized. It is skipped, and the
    // 3 from the line before stays.
    UpdatePlayerPropertyIfInitialized(analytics, StatsUserProp::tower_level, 0, 0);
    auto& told = DesktopForm<DesktopProductAnalytics>().UserProperties;
    EXPECT_EQ(told["coins_balance"], PlayerPropertyValue("1,500"));
    EXPECT_EQ(told["tower_level"], PlayerPropertyValue(3));
}

TEST_F(OperatorTest, ACollectorThatNeverAnswersHoldsNothingUp) {
    // Listens but never takes a connection or writes a byte, so a request to it gets through and
    // then hangs.
    QTcpServer silent;
    ASSERT_TRUE(silent.listen(QHostAddress::LocalHost));
    Open();
    // No reply will come, so the fixture must not wait for one. It is switched back on below,
    // before the flush whose lines have to arrive.
    WaitsForReplies = false;
    Settings::Current().logCollectionAddress = Text("http://127.0.0.1:", silent.serverPort(), "/inputs/");
    ExpectError("trouble");
    logger.Error("trouble");
    FlushErrorLines();
    // A pending connection proves that the request is under way. The purchase of a tower after it
    // then shows that the game plays on meanwhile.
    WaitUntil([&] { return silent.hasPendingConnections(); });

    TapBuyButton();
    WaitUntil([this] { return ActivePlayer().Record().tower_states_size() > 0; });
    logger.Error("more trouble");
    // Set back before the restart, so that the line still waiting goes to the backend and not to
    // the silent server.
    Settings::Current().logCollectionAddress = "/inputs/";
    Restart();
    WaitsForReplies = true;
    FlushErrorLines();
    EXPECT_EQ(Lines("more trouble").size(), 1u) << "what had not left outlives the restart";
}

TEST_F(OperatorTest, NoLogAndNoReportHoldsASecretEvenInAnOutage) {
    AllowError("");
    UseDeveloperBuild();
    Open();
    LogSpooler::SetMaxLogLevel(LogLevel::On);
    Restart();
    const std::string password = "hoot-hoot-42";
    const std::string signedAddress = LogSpooler::GetLogFileUrl();
    // The backend fails in two ways, by being down and by refusing writes, since each may lead to
    // other error texts in which a secret could be quoted.
    for (const Sandbox::Behaviour& outage : {Sandbox::Behaviour{.isDown = true}, {.refusesWrites = true}}) {
        SetBackend(outage);
        ServiceLocator::Analytics->LogRevenue("e_gems", 1, 1);
        TaskExtensions::WrapErrors(
            ServiceLocator::UserAccountManager->AttachEmail("owl@example.org", password));
        TaskExtensions::WrapErrors(LogSpooler::UploadLogs());
        // Brings the signed address into a log message directly, so the search below also covers
        // text that was logged as it stands.
        qWarning("Cannot open %s", signedAddress.c_str());
        LeaveFor(1);
        Step(1);
    }
    SetBackend({});
    EXPECT_FALSE(Game().IsPanicked());
    FlushErrorLines();
    TaskExtensions::WrapErrors(LogSpooler::UploadLogs());
    Step();
    // These two assertions make sure that the failures were logged and delivered. Otherwise the
    // search would pass on empty text.
    ASSERT_NE(UploadedLog().find("Failed to load"), std::string::npos);
    ASSERT_FALSE(Lines("Failed to load").empty());

    // Gathers the places where text leaves the game or stays on the disk: the uploaded log, the
    // backend's reports, the recent logs and the files in the outbox.
    std::string told = UploadedLog() + Db().Rows("SELECT Report FROM reports").dump() +
                       GameFile::ReadAllText(Application::DataFolder() / "RecentLogs.txt");
    for (const auto& journal : std::filesystem::directory_iterator(Application::DataFolder() / "Outbox"))
        told += GameFile::ReadAllText(journal.path());
    const Settings& settings = Settings::Current();
    // Of the signed address, twelve characters from the question mark on are searched for, as the
    // part before it may well be logged.
    for (const std::string& secret :
         {password, GameState::UserAccount->sessionToken, GameState::GameAccount->sessionToken,
          signedAddress.substr(signedAddress.find('?'), 12), settings.signingText, settings.helpIntegrityText,
          settings.saveCipherSalt, settings.attributionKey, settings.productAnalyticsKey,
          settings.socialNetworkToken, settings.logCollectionAddress})
        EXPECT_EQ(told.find(secret), std::string::npos) << secret;
}

TEST_F(OperatorTest, ConfiguresTheGameFromOutsideWhereTheMakerIsSilent) {
    auto& outside = DesktopForm<DesktopRemoteConfiguration>();
    outside.Published = {{"both", "7"}, {"outside", "1"}};
    SetBackend({.remoteConfig = R"({"both": {"intVal": 5}})"});
    Open();
    // Both sources know this name, with 5 in the maker's and 7 outside. The maker's value wins.
    EXPECT_EQ(ServiceLocator::RemoteConfiguration->GetInt("both", 0), 5);
    // This getter asks the maker's configuration alone. It returns the default, although the
    // outside one has published a 1.
    EXPECT_FALSE(ServiceLocator::RemoteConfiguration->GetQuarvaneBool("outside", false));

    // The fetch fails in the second run, so the value read below, a "1" taken as true, must have
    // been kept from the first.
    outside.IsReachable = false;
    ExpectError("Failed to fetch the remote configuration");
    Restart();
    EXPECT_TRUE(ServiceLocator::RemoteConfiguration->GetFirebaseBool("outside", false))
        << "from the last fetch";
}
