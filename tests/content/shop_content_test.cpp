// What the shop claims to save or to add, held against its prices.
#include <gtest/gtest.h>
#include <limits>
#include <map>

#include "content/game_content.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/features/shop_contents.h"
#include "player/player.h"
#include "player/rules/grant_manager.h"
#include "player/sample_content.h"
#include "runtime/resources.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

namespace {

// One size of a pack that the shop sells, kept under the amount it holds.
struct Pack {
    int price;  // in gems, or in pennies where it holds gems
    // The extra in percent that the shop claims over the smallest pack of the same goods.
    int bonus;
};
using PacksBySize = std::map<int, Pack>;

struct ShopContentTest : testing::Test {
    ShopContentTest() {
        game.player = Player::Create(game.Now(), 7);
        // An aliasing pointer without an owner: it leads to the templates but never deletes them,
        // since they belong to the content member of this fixture.
        game.player->Init({std::shared_ptr<void>(), &content.templates}, game.Now());
        for (const StockedShelf& shelf : FetchAll(*game.player, KnownETs::MainShopEtid, game.Now()))
            for (const schema::ShopItem* item : shelf.contents) AddPack(*item);
    }

    // Notes what an item costs and holds. An item that names a product takes goods and price from
    // that product; another one carries its goods itself and has its price among its cost
    // requirements.
    void AddPack(const schema::ShopItem& item) {
        const bool isForMoney = item.iap_entity_template_id() != 0;
        const GrantList& goods = isForMoney ? ProductOf(item).grants() : item.contents();
        int price = isForMoney ? ProductOf(item).msrp_pennies() : 0;
        // A resource cost replaces the price found so far; with several of them the last one
        // counts.
        for (const schema::Requirement& cost : item.requirements().cost())
            if (cost.requirement_type() == schema::ResourceRequirement) price = cost.check_amount();
        // Bundles of several goods have no price for a single one of them, and free items would
        // make every amount cost nothing, so both stay out. A later item of the same size replaces
        // the earlier one.
        if (goods.size() == 1 && price > 0)
            packs[goods[0].grant_subject_id()][goods[0].grant_amount()] = {price, item.bonus_percentage()};
    }

    const schema::IAPComponent& ProductOf(const schema::ShopItem& item) const {
        return ComponentsOf(content.templates, item.iap_entity_template_id()).iap();
    }

    // Of at least so many, in whichever packs are cheapest together.
    int PriceOf(std::int32_t subject, int amount) const {
        // prices[n] becomes the lowest price of at least n units. Entry 0 stays 0, as nothing has
        // to be bought for it.
        std::vector<int> prices(amount + 1);
        for (int wanted = 1; wanted <= amount; ++wanted) {
            prices[wanted] = std::numeric_limits<int>::max();
            // Tries each pack as the last one bought and adds the price of what is then still
            // wanted; a pack larger than that leaves 0. With 10 for 100 and 25 for 180, 20 units
            // cost min(100 + 100, 180 + 0) = 180. A subject that no pack holds makes at() throw.
            for (const auto& [size, pack] : packs.at(subject))
                prices[wanted] = std::min(prices[wanted], pack.price + prices[std::max(0, wanted - size)]);
        }
        return prices[amount];
    }

    // Declared before game and so destroyed after it, because the player is given a pointer to
    // these templates that does not own them.
    GameContent content;
    SampleGame game;
    std::map<std::int32_t, PacksBySize> packs;  // by what they hold
};

}

TEST_F(ShopContentTest, WhatIsTappedIsWhatIsBought) {
    for (const StockedShelf& shelf : FetchAll(*game.player, KnownETs::MainShopEtid, game.Now()))
        for (const schema::ShopItem* item : shelf.contents)
            if (item->iap_entity_template_id() == 0)
                EXPECT_EQ(FindShopItem(*game.player, KnownETs::MainShopEtid, item->item_id(), game.Now()),
                          item)
                    << "The shop has two items with the itemId " << item->item_id();
}

TEST_F(ShopContentTest, EachProductHasItsOwnPrice) {
    // The store is part of the key, so the same id may occur in two different stores.
    std::map<std::pair<std::string, std::string>, std::string> products;  // by store and id there
    for (const auto* et : content.templates.GetEntityTemplatesByTag(schema::IAP, false)) {
        const std::string name = content.templates.GetEntityTemplateName(et);
        for (const auto& binding : et->components().iap().native_bindings()) {
            // emplace leaves an existing entry alone, so known still names the product that had
            // the id first.
            const auto [known, isNew] = products.emplace(std::pair(binding.first, binding.second), name);
            EXPECT_TRUE(isNew) << name << " and " << known->second << " share the id " << binding.second
                               << " in nativeBindings";
        }
    }
}

TEST_F(ShopContentTest, ALargerPackHoldsAsMuchMoreAsItSays) {
    // Without this count, a shop that lost packs would pass, since the loops below check only what
    // was collected.
    ASSERT_EQ(packs.at(KnownETs::PremiumCurrency).size(), 6);
    for (const auto& [subject, sizes] : packs) {
        // The map is sorted by size, so its first entry is the smallest pack, the measure for the
        // others.
        const auto& [least, smallest] = *sizes.begin();
        // Compares units per price with the smallest pack. If 10 cost 100 and 60 cost 500, the
        // bonus is 100 * 60 * 100 / (10 * 500) - 100 = 20. Multiplying first keeps the integer
        // division exact until the end, where it rounds down; the smallest pack itself gets 0.
        for (const auto& [size, pack] : sizes)
            EXPECT_EQ(pack.bonus, 100 * size * smallest.price / (least * pack.price) - 100)
                << size << " " << content.templates.GetEntityTemplateName(subject);
    }
}

TEST_F(ShopContentTest, AnOfferSavesAsMuchAsItSays) {
    const std::string texts = ReadTextResource("Localization/IaplocalizationSheet").value();
    for (const schema::ShopItem& offer :
         ComponentsOf(content.templates, KnownETs::ShopCatalogLTO).shop_catalog().contents()) {
        SCOPED_TRACE(offer.item_id());
        int gems = 0;
        for (const schema::Grant& grant : ProductOf(offer).grants()) {
            const std::int32_t subject = grant.grant_subject_id();
            if (grant.grant_type() == schema::ExtendAdFreeGrant) continue;  // sold nowhere else
            // Other goods are turned into the gems that they would cost in the shop, so that the
            // whole offer can be priced in one currency.
            gems += subject == KnownETs::PremiumCurrency ? grant.grant_amount()
                                                         : PriceOf(subject, grant.grant_amount());
        }
        // From gems on to pennies, again by the cheapest packs, which makes the claimed saving the
        // most cautious one.
        const int singly = PriceOf(KnownETs::PremiumCurrency, gems);
        // Rounded down: goods worth 2000 pennies in an offer for 999 save 100 * 1001 / 2000 = 50
        // percent.
        const int saved = 100 * (singly - ProductOf(offer).msrp_pennies()) / singly;
        EXPECT_EQ(offer.bonus_percentage(), saved);

        // The first visibility requirement has to name the timed offer, from which the banner text
        // is taken.
        const std::int32_t timedOffer = offer.requirements().visible(0).check_subject_id();
        const std::string& banner = ComponentsOf(content.templates, timedOffer).lto().discount_key();
        // The sheet has to contain the banner's key, an equals sign and the number directly after
        // each other, so a changed price needs a changed text as well.
        const std::string claim = Text(banner, "=", saved, "%");
        if (!banner.empty())
            EXPECT_NE(texts.find(claim), texts.npos) << "IaplocalizationSheet lacks " << claim;
    }
}

}
