/*
 * Stocks a sample game with four gem packages and checks which of them is proposed for a given
 * need, and how many gems a player lacks for a requirement.
 */
#include "shop/offers/out_of_premium.h"

#include <gtest/gtest.h>

#include "common/texts/text.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/sample_content.h"

namespace Zedoza::Game {

TEST(OutOfPremium, FindsTheCheapestPackageThatCoversTheShortfall) {
    const SampleGame game;
    std::string catalog;
    for (const auto [etid, gems, pennies] :
         {std::array{1, 500, 499}, {2, 80, 99}, {3, 550, 499}, {4, 1200, 999}}) {
        game.content->Add(
            etid, Text("gems_", etid),
            Text("iap { msrp_pennies: ", pennies, " grants { grant_type: ResourceGrant grant_subject_id: ",
                 KnownETs::PremiumCurrency, " grant_amount: ", gems, " } }"));
        catalog += Text("contents { iap_entity_template_id: ", etid, " } ");
    }
    game.content->Add(KnownETs::PremiumCurrencyCatalog, "gem_catalog", Text("shop_catalog { ", catalog, "}"));
    // 80 gems are just covered by package 2, while 81 need a larger one. Packages 1 and 3 cost the
    // same, and 1 is chosen although 3 holds more. From 501 on it no longer suffices and 3
    // follows. Nothing covers 1201, and a negative need asks for nothing, so both give -1.
    for (const auto [need, package] : {std::pair{-1, -1}, {0, 2}, {80, 2}, {81, 1}, {501, 3}, {1201, -1}})
        EXPECT_EQ(OutOfPremium::GetSufficientPremiumPackage(*game.player, need), package) << need;

    game.player->SetResourceValue(KnownETs::PremiumCurrency, 30, game.Now(), GrantContextType::Admin);
    std::array<schema::Requirement, 1> failed;
    failed[0].set_requirement_type(schema::ResourceRequirement);
    failed[0].set_check_amount(100);
    // A requirement that doesn't name the premium currency has no shortfall in it, which a
    // negative number says. Once it does, 100 needed less 30 held leaves 70.
    EXPECT_LT(OutOfPremium::Shortfall(*game.player, failed), 0);
    failed[0].set_check_subject_id(KnownETs::PremiumCurrency);
    EXPECT_EQ(OutOfPremium::Shortfall(*game.player, failed), 70);
}

}
