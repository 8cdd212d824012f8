/*
 * Checks that payments made to one save reach another through Receipts::CarryOver, once and with
 * the same goods. Sending a payment command leaves a receipt in the player's record; a copy of
 * that record is the payer, whose receipts are brought into a record that lacks them. The helpers
 * supply goods of random size and signed requests, so that goods opened afresh or paid twice show
 * in the count of hammers.
 */
#include "commands/pipeline/receipts.h"

#include <algorithm>
#include <gtest/gtest.h>

#include "commands/ads/ad_reward_commands.h"
#include "commands/economy/purchase_commands.h"
#include "commands/social/event_reward_commands.h"
#include "commands/social/league_commands.h"
#include "commands/social/team_commands.h"
#include "common/files/hash.h"
#include "player/meta_game.h"
#include "player/random_manager.h"
#include "runtime/configuration/settings.h"
#include "runtime/logging/log_recorder.h"

using namespace Zedoza;
using namespace Zedoza::Game;

using G = MetaGame;

namespace {

// A chest of up to a million hammers.
constexpr std::int32_t Chest = 62000, ChestLoot = 62001;

// The amount is drawn between 1 and 90000, so opening the chest a second time would hardly give
// the same count.
void AddChest(SampleContent& content) {
    content.Add(Chest, "e_big_chest", Text("chest { loot_table_etid: ", ChestLoot, " }"), {schema::Chest});
    content.Add(
        ChestLoot, "e_big_chest_loot",
        Text("loot_table { rolls { roll_type: All outcomes { grants { grant_type: RandomResourceGrant "
             "grant_subject_id: ",
             G::Hammers, " min_amount: 1 max_amount: 90000 } } } }"),
        {schema::LootTable});
}

GrantList Goods() {
    GrantList goods;
    schema::Grant& chest = *goods.Add();
    chest.set_grant_type(schema::ChestGrant);
    chest.set_grant_subject_id(Chest);
    return goods;
}

// The signature covers payload, shared text, request and players in this order, joined by hyphens.
// A click is signed for "9-7" and a claim for "7-9", so the two sides name the players in opposite
// order.
PlayerCommand Help(std::string request, const char* players, bool isClicker) {
    const std::string payload =
        R"({"Grants": [{"grantType": "ResourceGrant", "grantSubjectId": "e_hammers", "grantAmount": 5}]})";
    const std::string signature = HashUtils::CreateMD5(
        Text(payload, "-", Settings::Current().helpIntegrityText, "-", request, "-", players));
    return isClicker ? RecordRequestClickedCommand::Create(request, payload, 9, signature)
                     : RecordRequestClaimedCommand::Create(request, payload, 9, signature);
}

}

// A payment reaches one device; the save that is kept is another's, which then goes on to a third.
TEST(Receipts, CarryEveryKindOfPaymentOverOnceWithTheGoodsAsTheyArrived) {
    const LogRecorder log;
    for (const PlayerCommand& payment :
         {ApplyTrustedPurchaseCommand::Create(G::GemPack, Goods(), "GPA.1"),
          ApplyTrustedPromotionCodeCommand::Create("welcome", Goods(), false),
          ClaimXPromoRewardCommand::Create(3, Goods()), MarkMOTDRewardedCommand::Create(3, Goods()),
          ClaimLeagueRewardsCommand::Create(3, 1, "", Goods()),
          LogEventRewardClaimedCommand::Create(3, Goods(), LogEventRewardClaimedCommand::FinalReward),
          LogEventRewardClaimedCommand::Create(3, Goods(), 2), Help("r1", "9-7", true),
          Help("r2", "7-9", false)}) {
        MetaGame game;
        AddChest(*game.content);
        const std::string name = GetCommandType(payment.Envelope()).name;
        SCOPED_TRACE(name);
        const schema::Player before = game.player->Record();
        ASSERT_EQ(game.Send(payment), "");
        const std::int32_t hammers = game.Held(G::Hammers);
        ASSERT_GT(hammers, 0);

        for (int device = 2; device <= 3; ++device) {
            // Device 3 is paid from device 2's record, so a receipt that was itself carried over
            // must serve as a source too. The copy has to be made before the record is set back.
            const schema::Player payer = game.player->Record();
            game.player->Record() = before;
            // The record that was set back could otherwise draw the same amount again and hide a
            // chest that was opened anew.
            game.player->Random().RollExclusive(RandomManager::LootTables, 0, device);  // other dice
            game.Reload();
            game.Seat();
            // The second time must change nothing: still one receipt and the same hammers.
            for (int times = 0; times < 2; ++times) Receipts::CarryOver(payer, *game.player);
            EXPECT_EQ(game.Held(G::Hammers), hammers);
            EXPECT_EQ(game.player->Record().receipts_size(), 1);
        }
    }
    EXPECT_EQ(std::ranges::count(log.lines, LogLevel::Error, &LogRecorder::Line::level), 0);
}

TEST(Receipts, AreKeptForTheLatestOfEachKind) {
    MetaGame game;
    game.Send(ApplyTrustedPurchaseCommand::Create(G::GemPack, {}, "GPA.1"));
    for (std::int64_t message = 1; message <= 60; ++message)
        game.Send(MarkMOTDRewardedCommand::Create(message, MakeResourceGrants(G::Hammers, 1)));
    const schema::Player payer = game.player->Record();
    // The limit of 50 counts within a kind, so sixty messages don't push out the one purchase,
    // though it is the oldest. The 50 messages that remain bring one hammer each.
    EXPECT_EQ(payer.receipts_size(), 1 + 50);

    MetaGame other;
    Receipts::CarryOver(payer, *other.player);
    EXPECT_EQ(other.Held(G::Hammers), 50);
    EXPECT_TRUE(ApplyTrustedPurchaseCommand::WasApplied(*other.player, "GPA.1"));
    EXPECT_FALSE(MarkMOTDRewardedCommand::CanClaim(*other.player, 60));
}

// Another device comes out of a drawer, after more help than a save remembers.
TEST(Receipts, PayForNoHelpASecondTime) {
    MetaGame game;
    game.Send(Help("first", "9-7", true));
    const schema::Player payer = game.player->Record();
    for (int id = 0; id < 600; ++id) game.Send(Help(Text("r", id), "9-7", true));
    game.clock.Advance(30 * 24 * 3600);
    // With none held, a repeated payment of 5 would show at once.
    game.Hold(G::Hammers, 0);
    Receipts::CarryOver(payer, *game.player);
    EXPECT_EQ(game.Held(G::Hammers), 0);
}
