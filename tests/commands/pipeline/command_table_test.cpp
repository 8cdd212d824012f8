/*
 * Holds the command table against the schema and against lists written out by hand. The schema's
 * oneof supplies the cases that the table must cover, and the flags of an entry decide whether it
 * belongs among the urgent commands. Whoever adds a case to the envelope must therefore add its
 * table entry too.
 */
#include "commands/pipeline/command_table.h"

#include <gtest/gtest.h>
#include <set>

#include "schema/commands/player_command.pb.h"

using namespace Zedoza::Game;

TEST(CommandTable, NamesCommandsAsContentDoes) {
    // Plain camel case would give "ClaimW2ePromptReward" and "OfferwallGrant", so such names can't
    // be derived from the underscores alone.
    for (const auto& [caseName, name] : {std::pair("merge_towers", "MergeTowers"),
                                         {"claim_w2e_prompt_reward", "ClaimW2EPromptReward"},
                                         {"log_high_cpm", "LogHighCpm"},
                                         {"offerwall_grant", "OfferWallGrant"}})
        EXPECT_EQ(GetCommandName(caseName), name);
}

TEST(CommandTable, HasOneExecutorForEveryCaseOfTheEnvelope) {
    const auto& cases = *schema::PlayerCommand::descriptor()->FindOneofByName("PlayerCommandInternal");
    for (int i = 0; i < cases.field_count(); ++i)
        EXPECT_EQ(std::ranges::count(AllCommands(), cases.field(i)->number(), &CommandType::commandCase), 1)
            << cases.field(i)->name();
}

TEST(CommandTable, SavesAtOnceWhatComesFromOutside) {
    std::set<std::string> payments, others;
    // The sets are compared whole, so a newly urgent command fails here until it is listed.
    for (const CommandType& type : AllCommands())
        if (type.isUrgent) (type.isPaid ? payments : others).insert(type.messageName);
    EXPECT_EQ(payments,
              (std::set<std::string>{"ApplyTrustedPromotionCodeCommand", "ApplyTrustedPurchaseCommand",
                                     "ClaimLeagueRewardsCommand", "ClaimXPromoRewardCommand",
                                     "LogEventRewardClaimedCommand", "MarkMOTDRewardedCommand",
                                     "RecordRequestClaimedCommand", "RecordRequestClickedCommand"}));
    EXPECT_EQ(others,
              (std::set<std::string>{"ActivateTrustedSubscriptionCommand", "SetExperimentOverridesCommand"}));
}
