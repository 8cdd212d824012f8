// Whatever is paid for arrives, once.

#include "commands/economy/offer_commands.h"
#include "commands/pipeline/simulation_manager.h"
#include "commands/saves/saved_copy.h"
#include "platform/ads/desktop_ad_mediation.h"
#include "platform/analytics/desktop_analytics.h"
#include "platform/store/desktop_store_ledger.h"
#include "player/features/piggy_bank.h"
#include "player/features/progressive_iap_manager.h"
#include "player/model_events.h"
#include "player/record_values.h"
#include "player/rules/spending.h"
#include "runtime/application.h"
#include "runtime/configuration/settings.h"
#include "sandbox/cloud.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "schema/services/storage.pb.h"
#include "services/links/promo_code_manager.h"
#include "shop/offers/piggy_bank_manager.h"
#include "shop/shop_test.h"
#include "shop/store/checkout.h"
#include "shop/store/shop_manager.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;
namespace fs = std::filesystem;

namespace {

// Kills the game at different moments of a purchase by keeping copies of its files and starting
// again from each. Copy 0 is made by payments_ at the first payment; the subscription in
// DieAtEachStep adds one after each later command while an entry is unconfirmed. Tests that do not
// need these copies steer the store's outcome instead.
class DeliveryTest : public ShopTest {
protected:
    // True for an empty ledger too, so waiting for it proves something only once an order is known
    // to be there.
    static bool IsAllConfirmed() {
        return std::ranges::all_of(DesktopStoreLedger::Read().entries,
                                   &DesktopStoreLedger::Entry::isConfirmed);
    }

    // Buys once, and keeps the device's files as they are when the store has the money and after each command
    // that follows. Then it starts from each of them, as after a death at that moment.
    void DieAtEachStep(const char* product, GrantList overrideGrants, const std::function<void()>& check) {
        deaths_ = 0;
        {
            const Subscription commands =
                CommandProcessedModelEvent::Subscribe(ActivePlayer(), [this](const auto&) {
                    // Commands from before the payment are skipped, and so are those after the
                    // confirmation, when the store no longer holds the order open.
                    if (deaths_ > 0 && !IsAllConfirmed()) KeepFiles();
                });
            const GameplayPause quiet;
            Store().PayTime = 11s;  // by then a save is due
            const auto bought = Follow(Manager().PurchaseConsumable(Etid(product), "test", overrideGrants));
            PassTime(11s);
            ASSERT_TRUE(bought->value().Successful);
        }
        // The same check runs after the undisturbed purchase and after each restart, so it must
        // compare totals, not changes since its last run.
        check();
        ASSERT_GE(deaths_, 2);
        // The count stays above zero during the loop, so payments_ makes no new copies while the
        // restarted games are paid.
        for (int death = 0, last = deaths_; death < last; ++death) {
            SCOPED_TRACE(death);
            Close();
            // A save left in the cloud could bring back progress from after the death.
            Cloud(Application::DataFolder()).Clear();
            CopyDevice(Files(death), Application::DataFolder());
            // If the copy were already confirmed, the wait below would end at once and prove
            // nothing.
            ASSERT_FALSE(IsAllConfirmed());
            Open();
            WaitUntil(IsAllConfirmed);
            EXPECT_EQ(GetIAPPurchaseCount(ActivePlayer()), 1);
            check();
        }
    }

private:
    // Copies over what is there: files of the same name are replaced, others remain. The entry
    // named sandbox is left out in both directions, so a restored game keeps what the data folder
    // holds there.
    static void CopyDevice(const fs::path& from, const fs::path& to) {
        for (const fs::path& file : fs::directory_iterator(from))
            if (file.filename() != "sandbox")
                fs::copy(file, to / file.filename(),
                         fs::copy_options::recursive | fs::copy_options::overwrite_existing);
    }
    fs::path Files(int death) const { return kept_.filePath(QString::number(death)).toStdString(); }
    void KeepFiles() {
        fs::create_directory(Files(deaths_));
        CopyDevice(Application::DataFolder(), Files(deaths_++));
    }

    ::QTemporaryDir kept_;
    // Both the number of copies and a switch: zero means no payment seen yet.
    int deaths_ = 0;
    // Declared after kept_ and deaths_, which its callback uses, and so destroyed before them.
    Subscription payments_ = Store().OnPurchaseProcessed.Subscribe([this](const auto&) {  // before the game's
        if (deaths_ == 0) KeepFiles();
    });
};

}

// The bank is written straight into the record with 470 gems, and the order carries the same
// amount. The player starts with none, so 470 means one payment, while 940 would mean two.
TEST_F(DeliveryTest, PaysAPiggyBankAsItWasOrderedWheneverTheGameDies) {
    BeginAtWave(37, 0, [](Player& player) {
        player.Record().mutable_piggy_bank_state()->set_etid(Etid(player, "e_piggy_bank"));
        player.Record().mutable_piggy_bank_state()->set_amount(470);
    });
    DieAtEachStep("e_iap_piggy_bank", MakeResourceGrants(KnownETs::PremiumCurrency, 470), [this] {
        EXPECT_EQ(Gems(), 470);
        EXPECT_EQ(PiggyBank::GetState(ActivePlayer())->amount(), 0);
    });
}

TEST_F(DeliveryTest, EndsAnOfferWithItsPurchaseWheneverTheGameDies) {
    BeginAtWave(22);
    DieAtEachStep("e_iap_harvest_bundle", {}, [this] {
        EXPECT_EQ(Gems(), GemsIn("e_iap_harvest_bundle"));
        EXPECT_EQ(ActivePlayer().Record().lto_state().at(Etid("e_lto_harvest")).completion_count(), 1);
    });
}

TEST_F(DeliveryTest, TakesOneProgressiveStepForOnePaymentWheneverTheGameDies) {
    BeginAtWave(35);
    while (!ProgressiveIapManager::IsActive(ActivePlayer())) PassTime(24h);
    // Two free steps lead up to the paid one: 2 + 1 gives the index 3 expected below. Gems are
    // read afterwards, so nothing granted here is mistaken for the purchase.
    for (int free = 0; free < 2; ++free)
        PlayerCommand::Enqueue(ClaimNextProgressiveIapRewardsCommand::Create());
    const int before = Gems();
    DieAtEachStep("e_iap_trail_1", {}, [&] {
        EXPECT_EQ(Gems(), before + GemsIn("e_iap_trail_1"));
        EXPECT_EQ(ProgressiveIapManager::GetState(ActivePlayer()).index(), 3);
    });
}

TEST_F(DeliveryTest, GrantsWhatIsPaidLateAndLeavesNobodyWaiting) {
    BeginAtWave(1);
    const std::int32_t pack = Etid("e_iap_gems_1");
    ExpectFailure("Deferred");
    ExpectFailure("ExistingPurchasePending");
    Store().Purchasing = Outcome::Deferred;
    const auto ordered = MakeResourceGrants(KnownETs::PremiumCurrency, 7);
    EXPECT_EQ(Finish(Manager().PurchaseConsumable(pack, "test", ordered)).ErrorReason, "Deferred");
    Store().Purchasing = Outcome::Paid;
    EXPECT_EQ(Finish(Manager().PurchaseConsumable(pack, "test")).ErrorReason, "ExistingPurchasePending");
    EXPECT_EQ(Gems(), 0);
    Store().ApproveDeferred();
    EXPECT_EQ(Gems(), 7) << "as it was first ordered";

    ExpectError("duplicate native purchase task");
    // The second call comes while the first is in progress. It fails, yet the first gets its
    // answer too, and the payment still brings 7 more gems: 7 + 7 = 14.
    const auto first = Follow(Manager().PurchaseConsumable(pack, "test", ordered));
    EXPECT_FALSE(Finish(Manager().PurchaseConsumable(pack, "test")).Successful);
    EXPECT_TRUE(first->has_value());
    WaitUntil([] { return Gems() > 7; });
    EXPECT_EQ(Gems(), 14);

    // The store now takes the money without telling the game. The ledger shows an unconfirmed
    // entry, and the waiting task is settled by the return to the game.
    Store().Purchasing = Outcome::PaidUnheard;
    const auto unheard = Follow(Manager().PurchaseConsumable(pack, "test"));
    WaitUntil([] { return !IsAllConfirmed(); });
    LeaveFor(5);
    EXPECT_TRUE(unheard->value().Successful) << "the game asks again when it comes back";
    EXPECT_EQ(Gems(), 14 + GemsIn("e_iap_gems_1"));

    const SdkJournal& counted = DesktopForm<DesktopMobileAnalytics>().Journal;
    // Five calls were made: deferred, refused as pending, first, duplicate and unheard. Three were
    // paid: the deferred one, the first and the unheard one.
    EXPECT_EQ(counted.Count("iap_transaction_initiated"), 5u);
    EXPECT_EQ(counted.Count("iap_transaction_completed"), 3u) << "once for each payment";
}

TEST_F(DeliveryTest, PaysABundleAsItWasOrderedThoughItHasShrunk) {
    BeginAtWave(22);
    ExpectFailure("Deferred");
    Store().Purchasing = Outcome::Deferred;
    Finish(Manager().PurchaseConsumable(Etid("e_iap_harvest_bundle"), "test"));
    Restart();
    WaitForStore();
    const int ordered = GemsIn("e_iap_harvest_bundle");
    // This alters the template that the running game holds, so it comes after the restart and
    // after the full amount has been read. The order was placed earlier and must keep that amount.
    auto& bundle = const_cast<schema::EntityTemplate&>(
        *ActivePlayer().GetEntityTemplateByNameThisIsExpensive("e_iap_harvest_bundle"));
    bundle.mutable_components()->mutable_iap()->mutable_grants(0)->set_grant_amount(1);
    Store().ApproveDeferred();
    WaitUntil(IsAllConfirmed);
    EXPECT_EQ(Gems(), ordered);
}

TEST_F(DeliveryTest, HoldsNobodyWhomTheStoreForgets) {
    BeginAtWave(1);
    ExpectFailure("Failed to purchase");
    AllowError("missing task");
    Store().PayTime = 1min;
    Checkout::BuyProduct(Etid("e_iap_gems_1"), "test");
    PressBack();
    Step(5);
    Tap("leaveButton");
    Step();
    EXPECT_TRUE(Shows("Waiting for payment"));
    Tap("okButton");
    EXPECT_FALSE(IsWaiting());
    EXPECT_EQ(Gems(), 0);
    // Passes the rest of the minute that the payment takes. Nobody waits for the purchase any
    // more, but it must still be granted.
    Step(60);
    EXPECT_EQ(Gems(), GemsIn("e_iap_gems_1")) << "what was paid after all arrives";
}

// No fixed grants are given here: the purchase goes through the piggy bank manager and pays what
// the bank holds at approval, which is the savings plus the 20 added while the payment is pending.
TEST_F(DeliveryTest, PaysAPiggyBankWithAllThatWasSavedUntilItsPayment) {
    BeginAtWave(37);
    const auto fill = [](int amount) { PlayerCommand::Enqueue(FillPiggyBankCommand::Create(amount)); };
    const int before = Gems(), savings = EnoughSavings();
    fill(savings);
    ExpectFailure("Deferred");
    ExpectFailure("ExistingPurchasePending");
    Store().Purchasing = Outcome::Deferred;
    // The first tap is deferred and the second finds that order pending; both show the same
    // message and both tasks end.
    for (int tap = 0; tap < 2; ++tap) {
        const auto bought = Follow(ServiceLocator::PiggyBank->Purchase());
        WaitForDialog("AlertDialog");
        EXPECT_TRUE(Shows("Waiting for payment"));
        PressBack();
        EXPECT_FALSE(bought->value());
    }
    fill(20);
    Store().ApproveDeferred();
    WaitUntil(IsAllConfirmed);
    EXPECT_EQ(Gems(), before + savings + 20);
    EXPECT_EQ(PiggyBank::GetState(ActivePlayer())->amount(), 0);
}

TEST_F(DeliveryTest, SellsAgainOnceTheStoreIsBack) {
    ExpectError("PurchasingUnavailable");
    AllowError("Failed to purchase");
    Store().Unavailable = InitializationFailureReason::PurchasingUnavailable;
    // BeginAtWave is not used, because it would wait for the store to finish loading.
    Given([](Player& player) { player.ProgressWaves(17); });
    const auto buy = [] { return Follow(Checkout::BuyProduct(KnownETs::IapStarterBundle, "test")); };
    auto bought = buy();
    WaitForDialog("AlertDialog");
    EXPECT_TRUE(Shows("The store is shut"));
    PressBack();

    // There is no restart, so the second attempt itself has to reach the store.
    Store().Unavailable.reset();
    bought = buy();
    WaitForDialog("ChestOpenedDialog");
    EXPECT_TRUE(bought->value().Successful) << "and the chest opens in the middle of the battle";
}

TEST_F(DeliveryTest, OpensAChestThatIsPaidLateWhereThePlayerIs) {
    BeginAtWave(17);
    ExpectFailure("Deferred");
    Store().Purchasing = Outcome::Deferred;
    Finish(Manager().PurchaseConsumable(KnownETs::IapStarterBundle, "test"));
    Press("villageButton");
    // The approval falls in the middle of a scene change, and the chest must still open.
    WaitUntil([] { return ServiceLocator::UI->IsLoadingScene(); });
    Store().ApproveDeferred();
    // Asks for the purchases on top of the approval; the gems must still be those of one bundle.
    Store().FetchPurchases();
    WaitForDialog("ChestOpenedDialog");
    EXPECT_EQ(Gems(), GemsIn("e_iap_starter_bundle"));
    EXPECT_TRUE(IsAllConfirmed());
}

TEST_F(DeliveryTest, PaysAfterTheAdvertThatGreetsTheReturn) {
    auto& ads = DesktopForm<DesktopAdMediation>();
    ads.Unanswered.erase(AdKind::AppOpen);
    ads.Showing = DesktopAdMediation::Outcome::OnScreen;
    BeginAtWave(48);
    ExpectFailure("Deferred");
    Store().Purchasing = Outcome::Deferred;
    Finish(Manager().PurchaseConsumable(Etid("e_iap_gems_1"), "test"));
    // Marks the order paid in the ledger alone, without ApproveDeferred, so the game has to find
    // out for itself when it returns.
    DesktopStoreLedger ledger = DesktopStoreLedger::Read();
    ledger.entries.at(0).isPaid = true;
    ledger.Write();

    LeaveFor(300);
    WaitFor("closeAdButton");
    Step(1);
    EXPECT_EQ(Gems(), 0);
    Tap("closeAdButton");
    WaitUntil([] { return Gems() == GemsIn("e_iap_gems_1"); });
    EXPECT_TRUE(IsOnScreen("settingsButton"));
}

// It ran on from before the payments, so its save is the newer one and lacks them.
TEST_F(DeliveryTest, WhatWasPaidOutlivesTheSaveOfAnotherDevice) {
    BeginAtWave(1);
    // A copy, not a reference: it must stay as it was before the payments.
    const schema::Player earlier = ActivePlayer().Record();
    ASSERT_TRUE(Finish(Manager().PurchaseConsumable(Etid("e_iap_gems_1"), "test")).Successful);
    const auto redeem = [] {
        return ShopManager::ApplyPromotionCode(ServiceLocator::PromotionCodeManager, "WELCOME", true);
    };
    ASSERT_TRUE(Finish(redeem()).successful);
    const int gems = Gems();
    ASSERT_EQ(gems, GemsIn("e_iap_gems_1") + 100);

    // Each round brings a newer save: version 10,000 dated one hour ahead, then 20,000 at two
    // hours. What was paid must survive being replaced more than once.
    for (int hours = 1; hours <= 2; ++hours) {
        Close();
        schema::Player other = earlier;
        other.set_save_version(10'000 * hours);
        *other.mutable_last_save_date() = ToTimestamp(Clock().UtcNow() + std::chrono::hours(hours));
        schema::storage::SaveState save;
        save.set_application_version("1.0.000");
        *save.mutable_last_modified() = other.last_save_date();
        save.set_pay_load(PackPlayer(other));
        Cloud(Application::DataFolder()).Overwrite(save.SerializeAsString());
        Open();
        // The division leaves room for saves made since opening: 10,003 / 10,000 is still 1.
        EXPECT_EQ(ActivePlayer().Record().save_version() / 10'000, hours) << "the other save was taken";
        EXPECT_EQ(Gems(), gems);
    }
    EXPECT_EQ(Finish(redeem()).errorCode, Services::PromoCodes::PromoErrorCodes::UserAlreadyClaimedPromoCode);
    EXPECT_EQ(Gems(), gems);
}

TEST_F(DeliveryTest, ConfirmsNothingThatTheDeviceHasNotSaved) {
    BeginAtWave(1);
    AllowError("");
    Store().Purchasing = Outcome::PaidUnheard;
    const auto bought = Follow(Manager().PurchaseConsumable(Etid("e_iap_gems_1"), "test"));
    WaitUntil([] { return !IsAllConfirmed(); });
    // From here on the gems arrive in memory, but the order stays unconfirmed. The restart loses
    // that grant, so the payment is delivered again and the total is still one pack.
    ServiceLocator::SimulationManager->Abandon();
    Store().FetchPurchases();
    EXPECT_EQ(Gems(), GemsIn("e_iap_gems_1"));
    EXPECT_FALSE(IsAllConfirmed());

    Restart();
    WaitUntil(IsAllConfirmed);
    EXPECT_EQ(Gems(), GemsIn("e_iap_gems_1"));
}

TEST_F(DeliveryTest, RunsOverTheAppStoreAndInTheEditor) {
    Settings::Current().store = "AppleAppStore";
    ExpectError("Init IAP Succeeded");
    ExpectError("Purchase processed successfully!");
    Store().Unlisted = {"e_iap_gems_2"};
    BeginAtWave(1);
    EXPECT_EQ(Store().StoreName, "AppleAppStore");
    EXPECT_TRUE(Finish(Manager().PurchaseConsumable(Etid("e_iap_gems_1"), "test")).Successful);
    ExpectError("ProductMapping unset for et e_iap_gems_2");
    EXPECT_EQ(Finish(Manager().PurchaseConsumable(Etid("e_iap_gems_2"), "test")).ErrorReason,
              "iap_transaction_failed_no_mapping");

    Settings::Current().store = "Editor";
    EXPECT_THROW(IIAPManager::Create(), std::invalid_argument) << "a release gives nothing away";
    // The editor's store needs a developer build, and the restart sets the game up again under
    // both settings. Gems from the first store remain, so the final sum holds both packs, even the
    // one unlisted there.
    UseDeveloperBuild();
    Restart();
    WaitForStore();
    const auto declined = Follow(Manager().PurchaseConsumable(Etid("e_iap_gems_2"), "test"));
    PressBack();
    EXPECT_EQ(declined->value().ErrorReason, "UserCancelled");
    const auto confirmed = Follow(Manager().PurchaseConsumable(Etid("e_iap_gems_2"), "test"));
    Step(0.5);
    TapText("Okay");
    EXPECT_TRUE(confirmed->value().Successful);
    EXPECT_EQ(Gems(), GemsIn("e_iap_gems_1") + GemsIn("e_iap_gems_2"));
}

}
