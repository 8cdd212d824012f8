/*
 * Checks what resources cost and how payment is taken. The conversion tests add a ware with the
 * options under test to a fresh SampleGame and ask for a price or an offer, while the cost test
 * hands over a list of requirements. A price depends on what the player holds at that moment, so
 * an offer is made anew for each trade.
 */
#include <gtest/gtest.h>

#include "commands/rules/costs.h"
#include "commands/rules/resource_conversion_manager.h"
#include "content/templates/known_ets.h"
#include "player/record_values.h"
#include "player/sample_content.h"
#include "schema/player/player.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

namespace {

constexpr std::int32_t Ware = 70000;  // of which a player may hold 1000
constexpr std::int32_t Gems = KnownETs::PremiumCurrency;

// Sells the ware for gems at the given prices, each "multiplier: 2 ...".
void SellWare(SampleGame& game, const std::vector<std::string>& strategies) {
    std::string options;
    // Each strategy is glued to "conversion_", so it has to begin with its multiplier; a floor or
    // discounts behind it land in the same option. An empty list leaves the ware without a price.
    for (const std::string& strategy : strategies)
        options +=
            " conversion_options { entity_template_id: 49777 conversion_type: "
            "LinearResourceConversionStrategy "
            "conversion_" +
            strategy + " }";
    game.content->Add(Ware, "e_ware",
                      "resource { storage: WalletStorageLocation max_value: 1000" + options + " }");
}

}

TEST(ResourceConversion, FindsTheCheapestPriceThatHolds) {
    const std::string locked = " requirements { requirement_type: Unachieveable }";
    struct Case {
        const char* name;
        std::vector<std::string> strategies;
        int amount;
        std::optional<int> price;
    };
    // The price is amount times multiplier, cut to whole gems, so 12.5 gives 12, while 7.5 is
    // raised to the floor of 10. A discount is rounded by itself, with halves going to the even
    // number: 2.5 becomes 2 and 3.5 becomes 4, so 5 and 7 both end at 3. Among several discounts
    // or strategies the best whose requirements hold wins: 10 less 3 is 7, and 2 times 4 is 8.
    for (const Case& c :
         {Case{"least price", {"multiplier: 2.5 conversion_floor: 10"}, 3, 10},
          Case{"whole part", {"multiplier: 2.5 conversion_floor: 10"}, 5, 12},
          Case{"half of 5 is 2", {"multiplier: 1 discounts { discount_percentage: 0.5 }"}, 5, 3},
          Case{"half of 7 is 4", {"multiplier: 1 discounts { discount_percentage: 0.5 }"}, 7, 3},
          Case{"best open discount",
               {"multiplier: 1 discounts { discount_percentage: 0.2 } discounts { discount_percentage: 0.3 }"
                " discounts { discount_percentage: 0.9" +
                locked + " }"},
               10,
               7},
          Case{"cheapest open strategy", {"multiplier: 3", "multiplier: 2", "multiplier: 1" + locked}, 4, 8},
          Case{"more than a player may hold", {"multiplier: 1"}, 1001, {}},
          Case{"dearer than any wallet holds", {"multiplier: 1e9"}, 1000, {}},
          Case{"not for sale", {}, 1, {}}}) {
        SCOPED_TRACE(c.name);
        SampleGame game;
        SellWare(game, c.strategies);

        const auto offer =
            ResourceConversionManager::GetResourcePrice(*game.player, Ware, c.amount, Gems, game.Now());

        ASSERT_EQ(offer.has_value(), c.price.has_value());
        if (!offer) continue;
        EXPECT_EQ(offer->currencyToPayAmount, c.price);
        EXPECT_EQ(offer->netExtra, game.player->GetCash(game.Now()) - *c.price);
    }
}

TEST(ResourceConversion, TradesAndUsesUpWhatTheDiscountAsksFor) {
    SampleGame game;
    Player& player = *game.player;
    SellWare(game, {"multiplier: 4 discounts { discount_percentage: 0.5 requirements { requirement_type: "
                    "ResourceRequirement "
                    "check_subject_id: 53249 check_type: GreaterThanOrEqualTo check_amount: 1 } }"});
    (*player.Record().mutable_wallet())[KnownETs::Scrolls] = 1;
    (*player.Record().mutable_wallet())[Gems] = 20;
    const auto offer = [&](int amount) {
        return ResourceConversionManager::GetResourceOffer(player, Ware, amount, Gems, game.Now());
    };

    // The scroll halves the first price: 2 wares at 4 gems are 8, less 4, so 20 gems become 16.
    // That trade uses the scroll up, so the second costs the full 8.
    for (const int gemsLeft : {16, 8}) {
        offer(2)->ExecuteOffer(player, game.Now(), "shop");
        EXPECT_EQ(player.GetCash(game.Now()), gemsLeft);
        EXPECT_EQ(player.GetResourceValue(KnownETs::Scrolls, game.Now(), false), 0);
    }
    EXPECT_EQ(player.GetResourceValue(Ware, game.Now(), false), 4);
    // The 8 gems left pay for 2 wares exactly, but 3 would cost 12. An offer is made in both
    // cases, and Completeable tells whether it can be paid.
    EXPECT_TRUE(offer(2)->Completeable());
    EXPECT_FALSE(offer(3)->Completeable());
}

TEST(Costs, ArePaidAsAWholeOrNotAtAll) {
    struct Case {
        const char* name;
        int coins;
        int gems;
        bool isPaid;
    };
    // 799 coins cover the entries of 500 and 300 each by itself but not their sum, so entries for
    // the same resource have to be added up before anything is taken.
    for (const Case& c : {Case{"enough of all", 800, 5, true}, Case{"gems fall short", 800, 4, false},
                          Case{"coins fall short over both entries", 799, 5, false}}) {
        SCOPED_TRACE(c.name);
        SampleGame game;
        Player& player = *game.player;
        (*player.Record().mutable_wallet_big())[KnownETs::Coins] = ToBigDoubleValue(c.coins);
        (*player.Record().mutable_wallet())[Gems] = c.gems;
        google::protobuf::RepeatedPtrField<schema::Requirement> costs;
        const auto add = [&](schema::RequirementType type, std::int32_t etid, std::int32_t amount) {
            schema::Requirement& cost = *costs.Add();
            cost.set_requirement_type(type);
            cost.set_check_subject_id(etid);
            cost.set_check_amount(amount);
        };
        add(schema::ResourceRequirement, KnownETs::Coins, 500);
        add(schema::TimestampRequirement, 0, 3600);
        // Relies on the timestamp being the second entry added.
        costs[1].set_check_subject("daily");
        add(schema::ResourceRequirement, Gems, 5);
        add(schema::ResourceRequirement, KnownETs::Coins, 300);

        EXPECT_EQ(AssessCosts(costs, player), c.isPaid);

        // A refusal must leave no trace, not even the timestamp, which then still reads as the
        // default date.
        EXPECT_EQ(player.GetCoins(game.Now()), c.isPaid ? 0 : c.coins);
        EXPECT_EQ(player.GetCash(game.Now()), c.isPaid ? 0 : c.gems);
        EXPECT_EQ(player.GetTimestamp("daily"), c.isPaid ? game.Now() : DateTime());
    }
}
