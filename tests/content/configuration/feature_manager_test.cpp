/*
 * Checks how the feature manager sorts authored templates into open, locked and rejected ones, and
 * which lines it logs while loading and when asked.
 */
#include "content/configuration/feature_manager.h"

#include <gtest/gtest.h>

#include "content/fake_templates.h"
#include "content/requirements/dictionary_requirements_value_provider.h"
#include "runtime/logging/log_recorder.h"

namespace Zedoza::Game {

TEST(FeatureManager, OpensWhatThePlayerHasUnlocked) {
    FakeTemplates templates;
    // mutable_feature() creates the component even though nothing is set in it. A feature without
    // requirements is open.
    templates.Add(1, "e_open", schema::Feature).mutable_components()->mutable_feature();
    templates.Add(2, "e_locked", schema::Feature)
        .mutable_components()
        ->mutable_feature()
        ->mutable_requirements()
        ->add_unlock()
        ->set_requirement_type(schema::Unachieveable);
    // The tag alone gets this template looked at, but without a feature component it is left out
    // of the 2 that count as loaded.
    templates.Add(3, "e_mistagged", schema::Feature);
    const DictionaryRequirementsValueProvider::Dictionary nothing;

    // Must exist before Init, because the first two expected lines are logged while loading. The
    // third comes from asking for feature 3.
    LogRecorder log;
    FeatureManager features;
    features.Init(std::make_shared<DictionaryRequirementsValueProvider>(nothing), templates);
    EXPECT_TRUE(features.IsFeatureUnlocked(1));
    EXPECT_FALSE(features.IsFeatureUnlocked(2));
    EXPECT_FALSE(features.IsFeatureUnlocked(3));
    EXPECT_EQ(log.lines, (std::vector<LogRecorder::Line>{
                             {LogLevel::Error, "3 had a feature tag but was not a feature"},
                             {LogLevel::Info, "Completed loading features, loaded 2 features"},
                             {LogLevel::Error, "Unknown feature 3"}}));
}

}
