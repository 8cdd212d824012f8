/*
 * Drives the remote configuration manager through its two suppliers, the maker's values passed to
 * Init and the remote values that arrive when the test completes a task, and through experiments
 * that change single keys. The commands that the manager sends are caught in a list instead of
 * being run. Load then writes the decisions in them into the player's record, so a later load in
 * the same test sees what an earlier one decided. The last test calls the weighted draw directly
 * with fixed dice.
 */
#include "content/configuration/remote_configuration_manager.h"

#include <gtest/gtest.h>

#include "content/experiments/experiment_manager.h"
#include "content/experiments/experiment_treatment.h"
#include "content/fake_templates.h"
#include "content/requirements/dictionary_requirements_value_provider.h"
#include "runtime/tasks/await.h"
#include "schema/commands/player_command.pb.h"
#include "schema/player/player.pb.h"
#include "schema/services/discovery.pb.h"

namespace Zedoza::Game {

namespace {

struct RemoteConfigurationTest : testing::Test {
    void SetMakerValue(const std::string& key, std::int64_t number, const std::string& text = "") {
        makerValues[key].set_int_val(number);
        makerValues[key].set_string_val(text);
    }

    // Runs one experiment through the manager and then does to the record what the sent commands
    // would do. The list is emptied first, so afterwards it holds just what this load sent, while
    // the player's experiment states carry over from load to load.
    void Load(const schema::discovery::ExperimentConfiguration& experiment) {
        sent.clear();
        configuration.LoadQuarvaneExperiments({experiment}, {player, values, templates});
        // What the player's record holds once the command has run.
        for (const schema::PlayerCommand& command : sent) {
            const auto& decision = command.record_experiment_decision();
            auto& state = (*player.mutable_experiment_states())[decision.experiment_name()];
            state.set_hash_roll(decision.hash_roll());
            state.set_assigned_treatment(decision.assigned_treatment());
            state.set_has_assigned_treatment(decision.has_assigned_treatment());
        }
    }

    RemoteConfigurationManager::MakerValues makerValues;
    // Lets a test choose the moment when the remote values arrive: the task stays pending until
    // SetResult.
    CompletionSource<ConfigurationValues> remoteValues;
    std::vector<schema::PlayerCommand> sent;
    // Both callbacks reach into the fixture, so the members that they use are declared above and
    // outlive the manager.
    RemoteConfigurationManager configuration{[this](const auto& command) { sent.push_back(command); },
                                             [this] { return remoteValues.Task(); }};

    schema::Player player;
    // The failing requirement in DecidesNothingYet is measured against this 5.
    const DictionaryRequirementsValueProvider::Dictionary dictionary{{"waves", 5}};
    const DictionaryRequirementsValueProvider values{dictionary};
    const FakeTemplates templates;
};

// Everybody may join, and treatment 2 of 3 is always drawn.
schema::discovery::ExperimentConfiguration PriceExperiment() {
    schema::discovery::ExperimentConfiguration experiment;
    experiment.set_experiment_name("price");
    experiment.set_hash_rate(100);
    // The first treatment names no weight and the third has 0, so neither takes a share of the
    // draw and each roll lands on the second. Treatments are numbered from 1 in the order of the
    // list.
    experiment.set_treatments_raw(R"([{"RemoteConfigChanges":[{"RemoteConfigKey":"price","NewValue":"1"}]},
        {"Weight":5,"RemoteConfigChanges":[{"RemoteConfigKey":"price","NewValue":"2"}]},
        {"Weight":0,"RemoteConfigChanges":[{"RemoteConfigKey":"price","NewValue":"3"}]}])");
    return experiment;
}

}

TEST_F(RemoteConfigurationTest, TheMakersValuesWinWhateverArrivesFirst) {
    SetMakerValue("both", 5);
    SetMakerValue("text", 5, "hello");
    SetMakerValue("zero", 0);
    // Init takes in the maker's values at once but finishes only with the remote ones, so done is
    // read after SetResult. Until then GetInt already answers from the maker's values.
    const auto done = Follow(configuration.Init(makerValues));
    EXPECT_EQ(configuration.GetInt("both", 0), 5);
    // Set before the remote values arrive, and must outlast them: early reads as 8 afterwards, not
    // as the remote 7.
    configuration.OverrideValue("early", "8");
    EXPECT_FALSE(configuration.HasRemoteConfigLoaded());

    // The texts try out the parsing. " +2 " reads as 2 despite its spaces and sign, while 12.5 has
    // a fraction and 3000000000 is above 2147483647, the largest signed 32-bit number, so both
    // give the caller's default.
    remoteValues.SetResult({{"both", "7"},
                            {"early", "7"},
                            {"remote", " +2 "},
                            {"fraction", "12.5"},
                            {"huge", "3000000000"},
                            {"word", "true"},
                            {"negative", "-1"}});
    EXPECT_EQ(*done, true);
    EXPECT_EQ(configuration.GetInt("both", 0), 5);
    EXPECT_EQ(configuration.GetQuarvaneInt("both", 0), 5);
    // The remote value is still kept under the maker's: the same key gives 5 through GetInt and 7
    // here.
    EXPECT_EQ(configuration.GetFirebaseInt("both", 0), 7);
    EXPECT_EQ(configuration.GetInt("early", 0), 8);
    EXPECT_EQ(configuration.GetInt("remote", 0), 2);
    EXPECT_EQ(configuration.GetInt("fraction", 1), 1);
    EXPECT_EQ(configuration.GetInt("huge", 1), 1);
    EXPECT_EQ(configuration.GetString("text", ""), "hello");
    EXPECT_EQ(configuration.GetString("zero", "none"), "none") << "a text that was cleared";
    EXPECT_EQ(configuration.TryGetString("missing"), std::nullopt);
    // Numbers serve as flags: 2 reads as true and -1 as false, each against the opposite default.
    EXPECT_TRUE(configuration.GetBool("remote", false));
    EXPECT_TRUE(configuration.GetBool("word", true));
    EXPECT_FALSE(configuration.GetBool("negative", true));
}

// The variants have to reach the experiments in whichever order the player and the remote values
// come. Announcements made before the values arrive lead to a single handover when they do,
// however many there were, and each later announcement leads to one more.
TEST_F(RemoteConfigurationTest, HandsOverWhateverComesSecond) {
    struct Case {
        const char* name;
        int announcedBefore, announcedAfter;
        std::size_t handOvers;
    };
    // Two announcements before the values make 1 handover, one on either side makes 1 + 1 = 2, and
    // two afterwards make 2.
    for (const Case& c :
         {Case{"player first", 2, 0, 1}, Case{"one each", 1, 1, 2}, Case{"values first", 0, 2, 2}}) {
        SCOPED_TRACE(c.name);
        // Each case completes the source once, so each needs a fresh one.
        remoteValues = {};
        sent.clear();
        // Hides the fixture's manager of the same name, since each case needs one that has met
        // neither a player nor any values.
        RemoteConfigurationManager configuration([this](const auto& command) { sent.push_back(command); },
                                                 [this] { return remoteValues.Task(); });
        ExperimentManager experiments(player);
        SetMakerValue("offerwall", 1);
        const auto done = Follow(configuration.Init(makerValues));

        for (int i = 0; i < c.announcedBefore; ++i) configuration.OnPlayerLoaded(experiments);
        // The maker's 1 for offerwall is passed on with the announcement itself, without waiting
        // for the remote values. The bool compares as 1 or 0, the variant that is expected.
        EXPECT_EQ(experiments.GetVariant("offerwall"), c.announcedBefore > 0);
        EXPECT_FALSE(experiments.RemoteConfigLoaded());
        remoteValues.SetResult({{"mrec_ads", "2"}});
        for (int i = 0; i < c.announcedAfter; ++i) configuration.OnPlayerLoaded(experiments);

        EXPECT_EQ(experiments.GetVariant("mrec_ads"), 2);
        ASSERT_EQ(sent.size(), c.handOvers);
        EXPECT_EQ(sent[0].log_experiment_state().experiment_state().at("mrec_ads"), 2);
    }
}

// Three loads work on one player record. The first draws a treatment and records it, the second
// applies it again although the experiment is paused, and the third leaves it out because the rate
// has dropped to 0. Only the first sends a decision.
TEST_F(RemoteConfigurationTest, APlayerKeepsTheTreatmentOnceDrawn) {
    auto experiment = PriceExperiment();
    Load(experiment);
    ASSERT_EQ(sent.size(), 1);
    EXPECT_EQ(sent[0].record_experiment_decision().assigned_treatment(), 2);
    EXPECT_EQ(configuration.GetInt("price", 0), 2);
    EXPECT_EQ(configuration.AssignedExperiments().at("price"), 2);

    experiment.set_experiment_status(1);  // paused
    // Covers the 2 from the first load, so that reading 2 afterwards proves that the treatment was
    // applied again and isn't just left over.
    configuration.OverrideValue("price", "9");
    Load(experiment);
    EXPECT_TRUE(sent.empty());
    EXPECT_EQ(configuration.GetInt("price", 0), 2);

    experiment.set_hash_rate(0);  // a lower rate drops the player
    // This time the 9 has to stay, as a player outside the rate gets no change from the
    // experiment.
    configuration.OverrideValue("price", "9");
    Load(experiment);
    EXPECT_TRUE(sent.empty());
    EXPECT_EQ(configuration.GetInt("price", 0), 9);
}

// At a rate of -1 the player stays out, yet that outcome is sent and recorded, without a
// treatment. It isn't final: once the rate is 101 the same player is let in and a second decision
// goes out.
TEST_F(RemoteConfigurationTest, ARaisedRateTakesThePlayerIn) {
    auto experiment = PriceExperiment();
    experiment.set_hash_rate(-1);
    Load(experiment);
    ASSERT_EQ(sent.size(), 1);
    EXPECT_FALSE(sent[0].record_experiment_decision().has_assigned_treatment());
    EXPECT_TRUE(configuration.AssignedExperiments().empty());

    experiment.set_hash_rate(101);
    Load(experiment);
    ASSERT_EQ(sent.size(), 1);
    EXPECT_EQ(sent[0].record_experiment_decision().assigned_treatment(), 2);
}

// Each case spoils one thing in an experiment that would otherwise draw treatment 2. The manager
// must then send nothing at all, unlike for a player who misses the rate, so that the experiment
// can still be decided later.
TEST_F(RemoteConfigurationTest, DecidesNothingYet) {
    struct Case {
        const char* name;
        void (*change)(schema::discovery::ExperimentConfiguration&);
    };
    // The cases share one manager and one player, so a decision that slipped through in one would
    // also disturb those after it.
    for (const Case& c : {
             Case{"paused", [](auto& e) { e.set_experiment_status(1); }},
             Case{"starts later", [](auto& e) { e.set_start_time(32'503'680'000); }},
             Case{"requirement fails",
                  [](auto& e) {
                      // waves is 5 in the fixture and GreaterThan asks for more than 5, so the
                      // equal value fails.
                      e.set_requirements_raw(R"([{"requirementType":"DictionaryCheckRequirement",
                          "checkType":"GreaterThan","checkSubject":"waves","checkAmount":5}])");
                  }},
             Case{"requirement does not parse", [](auto& e) { e.set_requirements_raw("[1]"); }},
             Case{"requirements are no list", [](auto& e) { e.set_requirements_raw("{}"); }},
             Case{"no treatments", [](auto& e) { e.clear_treatments_raw(); }},
             Case{"treatments are no list", [](auto& e) { e.set_treatments_raw("{]"); }},
             Case{"treatment without changes", [](auto& e) { e.set_treatments_raw(R"([{"Weight":1}])"); }},
             Case{"value is no text",
                  [](auto& e) {
                      // The new value is the number 1 instead of the text "1". Such a treatment
                      // isn't converted but rules out the decision.
                      e.set_treatments_raw(
                          R"([{"RemoteConfigChanges":[{"RemoteConfigKey":"price","NewValue":1}]}])");
                  }},
         }) {
        auto experiment = PriceExperiment();
        c.change(experiment);
        Load(experiment);
        EXPECT_TRUE(sent.empty()) << c.name;
        EXPECT_TRUE(configuration.AssignedExperiments().empty()) << c.name;
    }
}

// Each treatment owns a stretch of the total weight, in the order of the list. With 30 and 70 the
// rolls 0 to 29 give treatment 2 and 30 to 99 give treatment 3, while the weight 0 of treatment 1
// owns nothing, not even the roll 0.
TEST(ExperimentTreatment, IsDrawnByWeight) {
    const std::vector<ExperimentTreatment> treatments{{1, 0, {}}, {2, 30, {}}, {3, 70, {}}};
    struct Case {
        std::int64_t drawn;
        std::int32_t treatment;
    };
    for (const Case& c : {Case{0, 2}, Case{29, 2}, Case{30, 3}, Case{99, 3}}) {
        // The dice are told how many outcomes there are, which has to be the sum of the weights, 0
        // + 30 + 70.
        const auto dice = [&](std::int64_t count) {
            EXPECT_EQ(count, 100);
            return c.drawn;
        };
        EXPECT_EQ(DrawTreatment(treatments, dice), c.treatment);
    }
    // Without any weight there is nothing to draw, and the result is 0, a number that no treatment
    // counted from 1 has.
    EXPECT_EQ(DrawTreatment({{1, 0, {}}}, [](std::int64_t) { return 0; }), 0);
}

}
