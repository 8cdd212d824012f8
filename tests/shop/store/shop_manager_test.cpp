/*
 * Checks the order of the shop's shelves, the reading of promotion codes and the price texts,
 * without screens or a real service. The promotion tests hand a fake service to
 * ApplyPromotionCode, which asks it to check the code, turns the lines of its reply into grants,
 * and asks it to claim the code only if these are paid. The fake logs its calls in order, so a
 * test can compare what the player got with what the service was told.
 */
#include "shop/store/shop_manager.h"

#include <QCoroTask>
#include <gtest/gtest.h>

#include "commands/economy/purchase_commands.h"
#include "commands/session/session_commands.h"
#include "common/texts/text.h"
#include "player/meta_game.h"
#include "player/rules/grant_manager.h"
#include "runtime/tasks/await.h"
#include "runtime/tasks/tasks.h"
#include "schema/content/offer.pb.h"
#include "shop/store/store_listing.h"

using namespace Zedoza;
using namespace Zedoza::Game;

using namespace Services::PromoCodes;
using G = MetaGame;

namespace {

struct FakePromoCodeService : IPromoCodeService {
    // Each check takes its task from this one source, so a test can hold several checks open and
    // answer them with one SetResult.
    CompletionSource<CheckPromoCommandResult> reply;
    std::string calls;

    QCoro::Task<CheckPromoCommandResult> CheckPromotion(std::string code) override {
        calls += "check " + code + ";";
        return reply.Task();
    }
    QCoro::Task<bool> ClaimPromotion(PendingPromotion promotion) override {
        calls += "claim " + promotion.payload + ";";
        co_return true;
    }
};

}

// The highest priority comes first: b 10, a 5, c 1. Both shelves of priority 7 are missing: d
// because its catalog has only hidden contents, e because the shelf itself is hidden.
TEST(ShopManager, ShowsVisibleShelvesThatHaveVisibleItemsByPriority) {
    MetaGame game;
    const std::string hidden = " requirements { visible " + Needs("never") + " } ";
    const auto shelf = [](const char* name, std::int32_t priority, std::int32_t catalog,
                          const std::string& more = "") {
        return Text("shelves { key: '", name, "' value { priority: ", priority, more,
                    " data_sources { static { entity_template_id: ", catalog, " } } } } ");
    };
    game.content->Add(1, "e_hidden", "shop_catalog { contents {" + hidden + "} }");
    game.content->Add(KnownETs::MainShopEtid, "e_shop",
                      "shop { " + shelf("a", 5, G::Catalog) + shelf("b", 10, G::Catalog) +
                          shelf("c", 1, G::Catalog) + shelf("d", 7, 1) + shelf("e", 7, G::Catalog, hidden) +
                          "}");
    std::string names;
    for (const ShopView::Shelf& shown : ShopManager::GetMainView().ShelvesSorted()) names += shown.shelfName;
    EXPECT_EQ(names, "bac");
}

TEST(ShopManager, PaysAPromotionOnlyWhenItCanReadAllOfIt) {
    struct Case {
        CheckPromoCommandResult reply;
        bool autoApply;
        std::int32_t errorCode, hammers;
    };
    // The first reply pays 100 + 5 = 105 hammers: a blank line, spaces, a plus sign and a third
    // column do no harm. Without autoApply a good reply succeeds but pays nothing. In the 1000
    // cases one bad line voids the whole reply, so good lines before it are not paid either. The
    // service's own refusal, 5002, is passed on.
    for (const Case& c :
         std::vector<Case>{{{true, 0, "GRATIS\r\n\n e_hammers, +100 ,x\ne_hammers,5", {}}, true, 0, 105},
                           {{true, 0, "e_hammers,100", {}}, false, 0, 0},
                           {{true, 0, "e_hammers,100\ne_hammers,many", {}}, true, 1000, 0},
                           {{true, 0, "e_hammers", {}}, true, 1000, 0},
                           {{true, 0, "e_hammers,0", {}}, true, 1000, 0},
                           {{true, 0, "e_hammers,100\ne_hammers,-50", {}}, true, 1000, 0},
                           {{true, 0, "e_nothing,1", {}}, true, 1000, 0},
                           {{true, 0, "e_any_card,1", {}}, true, 1000, 0},
                           {{true, 0, "e_hammers,100\ne_chest,1", {}}, true, 1000, 0},
                           {{true, 0, "e_gem_pack,1", {}}, true, 1000, 0},
                           {{false, 5002, "", {}}, true, 5002, 0}}) {
        SCOPED_TRACE(c.reply.contents);
        MetaGame game;
        game.content->Add(1, "e_any_card", "resource {} derived { is_abstract: true }");
        const auto service = std::make_shared<FakePromoCodeService>();
        service->reply.SetResult(c.reply);
        const PromotionOffer offer = Await(ShopManager::ApplyPromotionCode(service, "spring", c.autoApply));
        EXPECT_EQ(offer.successful, c.errorCode == 0);
        EXPECT_EQ(offer.errorCode, c.errorCode);
        EXPECT_EQ(game.Held(G::Hammers), c.hammers);
        EXPECT_EQ(game.player->Record().gratis_account(), c.hammers > 0);
        // A code that paid nothing is not used up, and the service is not asked to claim it.
        EXPECT_EQ(ApplyTrustedPromotionCodeCommand::CanApply(*game.player, "SPRING"), c.hammers == 0);
        EXPECT_EQ(service->calls, c.hammers == 0 ? "check SPRING;" : "check SPRING;claim ;");
    }
}

TEST(ShopManager, RedeemsACodeOnceThoughItIsEnteredTwiceAtOnce) {
    MetaGame game;
    const auto service = std::make_shared<FakePromoCodeService>();
    const auto first = Follow(ShopManager::ApplyPromotionCode(service, "spring", true));
    // Spaces and case are ignored, so this is the same code. Both checks are open when the reply
    // comes, and only one of them may pay.
    const auto second = Follow(ShopManager::ApplyPromotionCode(service, " Spring", true));
    service->reply.SetResult({true, 0, "e_hammers,100", {"signed", ""}});
    EXPECT_TRUE(first->value().successful);
    EXPECT_EQ(second->value().errorCode, 5005);
    // By now the code is known as used, so it is refused without a third check, as the calls below
    // show.
    EXPECT_EQ(Await(ShopManager::ApplyPromotionCode(service, "SPRING", true)).errorCode, 5005);
    EXPECT_EQ(service->calls, "check SPRING;check SPRING;claim signed;");
    EXPECT_EQ(game.Held(G::Hammers), 100);
    EXPECT_TRUE(Await(PlayerCommand::Enqueue(StartSessionCommand::Create()))->successful())
        << "the game goes on";
}

TEST(StoreListing, ShowsDollarsUntilTheStoreAnswers) {
    schema::IAPComponent product;
    // Cents keep two digits: 1 gives $0.01, and 1000 gives $10.00.
    for (const auto& [pennies, price] :
         {std::pair(0, "$0.00"), {1, "$0.01"}, {499, "$4.99"}, {1000, "$10.00"}}) {
        product.set_msrp_pennies(pennies);
        EXPECT_EQ(DoDefaultAssignment(product, "e_pack").localizedPrice, price);
    }
}
