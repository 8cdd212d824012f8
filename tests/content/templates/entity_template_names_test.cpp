/*
 * Checks that ReplaceEntityTemplateNames puts numeric ids in place of the quoted template names in
 * a text and leaves the rest as it was.
 */
#include "content/templates/entity_template_names.h"

#include <gtest/gtest.h>

#include "content/fake_templates.h"
#include "runtime/logging/log_recorder.h"

namespace Zedoza::Game {

TEST(EntityTemplateNames, GiveWayToTheIdsOfTheContent) {
    FakeTemplates content;
    content.Add(7, "e_coins");
    content.Add(8, "e_coins_pack");
    LogRecorder log;

    // Whole quoted strings are matched, so e_coins does not spoil e_coins_pack, and the quotes
    // disappear with the name. Only the unknown e_lost is logged; "coins" is not taken for a
    // template name.
    EXPECT_EQ(ReplaceEntityTemplateNames(R"({"a": ["e_coins", "e_coins_pack"], "b": "e_lost", "c": "coins"})",
                                         content),
              R"({"a": [7, 8], "b": "e_lost", "c": "coins"})");
    ASSERT_EQ(log.lines.size(), 1);
    EXPECT_EQ(log.lines[0].message, "failed to lookup etid for e_lost - not replacing");

    // A quote that is never closed leaves the text unchanged, even though the name is known.
    EXPECT_EQ(ReplaceEntityTemplateNames(R"(cut short: "e_coins)", content), R"(cut short: "e_coins)");
}

}
