/*
 * Checks which log lines get through before and after the environment is known, and how sample
 * rates are read and applied. The manager and the logger's minimum level are shared by the
 * process, so settings made in one test last beyond it.
 */
#include "runtime/configuration/logging_configuration_manager.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "runtime/configuration/environment.h"

using namespace Zedoza;
using Manager = Zedoza::Game::LoggingConfigurationManager;

TEST(LoggingConfigurationManager, AcceptsAllUntilTheEnvironmentIsKnown) {
    // Static, because the manager keeps the first sink, and with it a reference to this list,
    // after the test has ended.
    static std::vector<std::string> first, second;
    const Logger log("A");
    const auto start = [&log](std::vector<std::string>& sink) {
        Manager::EarlyConfigure(
            [&sink](const Logger&, LogLevel, const std::string& line) { sink.push_back(line); });
        log.Info("early");
        Manager::ConfigureLogging();
        log.Info("late");
        log.Error("error");
    };
    Game::Environment::Current = std::make_shared<Game::Environment>("", "prod");
    start(first);
    start(second);
    Logger::SetMinimumLevel(LogLevel::On);

    // Each start accepts everything again, so "early" passes twice. The prod level, Error, then
    // holds back "late".
    EXPECT_EQ(first, (std::vector<std::string>{"early", "error", "early", "error"}));
    EXPECT_TRUE(second.empty()) << "the sink of the first start outlives restarts";
}

TEST(LoggingConfigurationManager, RatesComeFromInstrumentationWhereItIsSound) {
    // Only A has a sound rate of its own. The negative rate, the entry without a logger and the
    // bare 7 are passed over, so B and "" get the base rate of 10. "many" is no number and leaves
    // 100.
    Manager::LoadInstrumentationSettings(Json::parse(R"({
        "BaseSampleRate": 10,
        "UnstructuredSampleRate": "many",
        "Samplers": [{"Logger": "A", "Rate": 0}, {"Logger": "B", "Rate": -5}, {"Rate": 3}, 7]
    })"));
    EXPECT_EQ(Manager::GetSampleRate("A"), 0);
    EXPECT_EQ(Manager::GetSampleRate("B"), 10);
    EXPECT_EQ(Manager::GetSampleRate(""), 10);
    EXPECT_EQ(Manager::UnstructuredSampleRate, 100);
}

TEST(LoggingConfigurationManager, KeepsAllLinesOfAPlayerOrNone) {
    struct Case {
        int rate;
        std::int64_t playerId;
        bool isSampled;
    };
    // A player is sampled when the last two digits of the id are at most the rate: 34 > 10 is out,
    // 10 is in. Even rate 0 keeps ids that end in 00.
    for (const Case& c : {Case{10, 1234, false}, Case{10, 1210, true}, Case{0, 1200, true},
                          Case{0, 1201, false}, Case{99, 1299, true}, Case{100, 1, true}})
        EXPECT_EQ(Manager::IsSampled(c.rate, c.playerId), c.isSampled) << c.rate << " " << c.playerId;
}
