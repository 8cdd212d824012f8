/*
 * Checks how grants are worded, pictured and animated, and that a gift reaches the player once.
 * Most cases build grants with MakeGrant and read the result from the returned items or from the
 * screen; animations are timed by stepping frames until their task ends. The last test goes
 * through the dialogs themselves and watches what the player holds.
 */
#include <QQuickItem>

#include "common/texts/number_text.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "play/belongings.h"
#include "play/game_test.h"
#include "player/player.h"
#include "presentation/asset_manager.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "ui/items/ui_utils.h"
#include "ui/rewards/celebration_dialogs.h"
#include "ui/rewards/fly_outs.h"
#include "ui/rewards/fly_up_text.h"
#include "ui/rewards/reward_items.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

class RewardsTest : public GameTest {
protected:
    RewardsTest() { Open(); }

    static schema::Grant MakeGrant(schema::GrantType type, std::int32_t amount,
                                   std::int32_t subject = KnownETs::PremiumCurrency) {
        schema::Grant grant;
        grant.set_grant_type(type);
        grant.set_grant_subject_id(subject);
        grant.set_grant_amount(amount);
        // The cap and the time are the same for every grant made here, and return in the
        // expectations below as "×20" and "59:00".
        grant.set_max_amount(20);
        grant.set_expiring_seconds(3599);
        return grant;
    }

    static GrantList MakeList(std::initializer_list<schema::Grant> grants) {
        return {grants.begin(), grants.end()};
    }

    // Seconds until the task ends.
    double TimeOf(const auto& task) {
        int frames = 0;
        // Sixty frames make a second. A task that never ends gives 10 instead of hanging the test.
        for (; !task.isReady() && frames < 600; ++frames) Step();
        return frames / 60.0;
    }

    std::int32_t EtidOf(std::string_view name) {
        return ActivePlayer().GetEntityTemplateByNameThisIsExpensive(name)->entity_template_id();
    }
};

TEST_F(RewardsTest, EveryKindHasAPicture) {
    const auto& kinds = *schema::GrantType_descriptor();
    for (int i = 0; i < kinds.value_count(); ++i) {
        const auto type = static_cast<schema::GrantType>(kinds.value(i)->number());
        if (type == schema::UnknownGrant || type == schema::CounterGrant) continue;  // no player sees these
        // An unlock's subject is a tower class, not the id of an entity template.
        const std::int32_t subject =
            type == schema::TowerClassUnlock ? schema::Freeze : KnownETs::PremiumCurrency;
        EXPECT_NE(Reward::Of(MakeGrant(type, 1, subject)).icon, "") << kinds.value(i)->name();
    }
}

TEST_F(RewardsTest, FlyUpOneAfterTheOther) {
    // The counter grant in the middle of the list is reported and skipped: the texts go from
    // "1,234,567" to "5" with a single empty reading between them.
    ExpectError("Unhandled grant type: CounterGrant");
    const auto played =
        FlyUpText::Play(MakeList({MakeGrant(schema::ResourceGrant, 1'234'567),
                                  MakeGrant(schema::CounterGrant, 1), MakeGrant(schema::ResourceGrant, 5)}),
                        300ms);
    std::vector<std::string> seen;
    WaitUntil([&] {
        // Notes a text only when it differs from the last one, so the list holds the changes and
        // not every frame.
        if (const std::string text = Read("flyUpText"); seen.empty() || text != seen.back())
            seen.push_back(text);
        return played.isReady();
    });
    EXPECT_EQ(seen, (std::vector<std::string>{"", "1,234,567", "", "5", ""}));
    // A short and a long text take the same second.
    for (const char* text : {"Team joined", "You are one of the Moths and Lanterns of Gorvin's Deep now"})
        EXPECT_NEAR(TimeOf(FlyUpText::PlayGeneric(text)), 1, 0.1);
}

TEST_F(RewardsTest, FlyOutsAnswerAsTheyArrive) {
    // The items have different parents, so their middles compare only in scene coordinates.
    const auto middleOf = [](QQuickItem* item) { return item->mapToScene(item->boundingRect().center()); };
    QQuickItem& button = *Find("buyTowerButton");
    QQuickItem& coins = *Find("coins");

    EXPECT_NEAR(TimeOf(Doober::Spawn(button, coins)), 0.95, 0.06);
    const auto distanceTo = [&](QQuickItem* item) {
        return QLineF(middleOf(Find("dooberIcon")), middleOf(item)).length();
    };
    // The task ends on arrival, while the icon is still there to be measured: it must have come at
    // least five times nearer to the coins than to the button. It goes shortly after.
    EXPECT_LT(distanceTo(&coins), distanceTo(&button) / 5);
    Step(0.2);
    EXPECT_FALSE(Find("dooberIcon"));

    EXPECT_NEAR(TimeOf(Doober::SpawnClone(button, coins)), 0.45, 0.06);
    EXPECT_NEAR(TimeOf(FlyingGift::FlyToCenterScreen(coins, middleOf(&button))), 1.4, 0.06);

    auto container = std::make_unique<QQuickItem>(&coins);
    // Destroying the container in mid-flight must end the task, or whoever awaits it would wait
    // forever.
    const auto cutShort = FlyingGift::FlyToCenterScreen(*container, {});
    container.reset();
    EXPECT_TRUE(cutShort.isReady()) << "nobody waits for a gift whose screen has closed";
}

TEST_F(RewardsTest, LinesAndBundlesWordEachKindOfGrant) {
    struct Case {
        schema::GrantType type;
        std::int32_t amount;
        const char *quantity, *discount, *timer;
    };
    // Each kind fills its own fields and leaves the others empty. A random resource shows the cap,
    // not its amount of 0, and 90 of the ad-free kind rounds down to "1 h".
    for (const Case& c : {Case{schema::ResourceGrant, 1500, "×1,500", "", ""},
                          Case{schema::RandomResourceGrant, 0, "×20", "", ""},
                          Case{schema::ExtendAdFreeGrant, 90, "1 h", "", ""},
                          Case{schema::ExpiringResourceGrant, 3, "×3", "", "59:00"},
                          Case{schema::DiscountedResourceGrant, 25, "", "25% OFF", "59:00"}}) {
        SCOPED_TRACE(schema::GrantType_Name(c.type));
        const schema::Grant grant = MakeGrant(c.type, c.amount);
        const RewardLineItem line = RewardLineItem::Render(&grant);
        EXPECT_EQ(std::tie(line.quantity, line.discount, line.timer),
                  std::tie(c.quantity, c.discount, c.timer));
        EXPECT_FALSE(line.icon.isEmpty());
    }
    // Null is allowed and gives a hidden line, so callers needn't check first.
    EXPECT_FALSE(RewardLineItem::Render(nullptr).isShown);
    const schema::Grant loot = MakeGrant(schema::LootTableGrant, 1, EtidOf("e_wooden_chest_loot"));
    // Changes the loaded template in place, since Render looks the table up by its id. The roll is
    // then shaped twice: with a count of 0 there is nothing to show, with 1 the outcome's grants
    // compete for the line.
    auto& roll = const_cast<schema::LootTableRoll&>(
        ActivePlayer().GetEntityTemplateById(loot.grant_subject_id())->components().loot_table().rolls(0));
    roll.set_roll_count(0);
    EXPECT_FALSE(RewardLineItem::Render(&loot).isShown);
    roll.set_roll_count(1);
    *roll.mutable_outcomes(0)->mutable_grants() =
        MakeList({MakeGrant(schema::ResourceGrant, 7), MakeGrant(schema::ResourceGrant, 50),
                  MakeGrant(schema::DiscountedResourceGrant, 50)});
    // The discount of 50 ties with the resource but comes later. Had it won, the quantity would be
    // empty.
    EXPECT_EQ(RewardLineItem::Render(&loot).quantity, "×50") << "the first of the largest";
    // The default subject is a currency, which has no loot table to roll.
    const schema::Grant noTable = MakeGrant(schema::LootTableGrant, 1);
    EXPECT_FALSE(RewardLineItem::Render(&noTable).isShown);

    // A bare line with a blank item to start from; the rendered one replaces it below.
    ServiceLocator::AssetManager->SetLayout("TestLine", R"(
        import UI.Rewards
        RewardLine { objectName: "line"; item: ({ isShown: false, icon: "", quantity: "", discount: "", timer: "" }) })");
    const schema::Grant discount = MakeGrant(schema::DiscountedResourceGrant, 25);
    auto* line = ServiceLocator::AssetManager->CreateAsset<QQuickItem>("TestLine");
    UIUtils::SetParent(*line, *Find("coins"), false);
    line->setProperty("item", QVariant::fromValue(RewardLineItem::Render(&discount)));
    // The discount has no quantity, and the line leaves no gap for it.
    EXPECT_EQ(Read("line"), "25% OFF | 59:00");

    // At most three of the five: the counter is passed over without using up a place, so the 1200,
    // the ad-free time and the chest fill the bundle and the 7 drops out. The chest's amount of 0
    // reads as "×1".
    const QVariantList bundle = ShopBundleSingleItem::PopulateShopBundleItemsFromGrants(
        3, MakeList({MakeGrant(schema::CounterGrant, 1), MakeGrant(schema::ResourceGrant, 1200),
                     MakeGrant(schema::ExtendAdFreeGrant, 60), MakeGrant(schema::ChestGrant, 0),
                     MakeGrant(schema::ResourceGrant, 7)}));
    ASSERT_EQ(bundle.size(), 3);
    EXPECT_EQ(bundle[0].value<Reward>().amount, "×1,200");
    EXPECT_EQ(bundle[1].value<Reward>().amount, "for 1h");
    EXPECT_EQ(bundle[2].value<Reward>().amount, "×1");
}

TEST_F(RewardsTest, AGiftIsClaimedOnceHoweverItsDialogCloses) {
    const schema::Grant& gift =
        ComponentsOf(ActivePlayer(), EtidOf("e_welcome_gift")).single_time_grant().grants(0);
    const auto held = [&] { return Held(gift.grant_subject_id()); };
    const int before = held();
    // Both rounds expect the same total, before plus one gift. The first proves that closing with
    // Back still claims it, the second that showing the dialog again doesn't claim it twice.
    for (int time = 0; time < 2; ++time) {
        const auto shown = SingleTimeGrantDialog::Display(EtidOf("e_welcome_gift"));
        EXPECT_EQ(Read("reward"), GroupedText(gift.grant_amount()));
        if (time == 0) Picture("SingleTimeGrant");
        PressBack();
        Step();
        EXPECT_TRUE(shown.isReady());
        EXPECT_EQ(held(), before + gift.grant_amount());
    }

    // The amount shown is the caller's 1200, unrelated to what the gift grants.
    const auto shown = SingleRewardCelebrationDialog::Display(gift.grant_subject_id(), 1200, "Well earned!");
    EXPECT_EQ(Read("reward"), "1,200");
    Picture("SingleRewardCelebration");
    Tap("collectButton");
    EXPECT_TRUE(shown.isReady());
    EXPECT_EQ(held(), before + gift.grant_amount()) << "it only celebrates";
}

}
