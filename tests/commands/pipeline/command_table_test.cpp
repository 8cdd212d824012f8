#include "commands/pipeline/command_table.h"

#include <gtest/gtest.h>

using namespace Zedoza::Game;

TEST(CommandTable, NamesCommandsAsContentDoes) {
    for (const auto& [caseName, name] : {std::pair("merge_towers", "MergeTowers"),
                                         {"claim_w2e_prompt_reward", "ClaimW2EPromptReward"},
                                         {"log_high_cpm", "LogHighCpm"},
                                         {"offerwall_grant", "OfferWallGrant"}})
        EXPECT_EQ(GetCommandName(caseName), name);
}
