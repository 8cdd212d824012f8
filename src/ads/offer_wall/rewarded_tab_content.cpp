/*
 * Fills the page of rewarded play from what the manager holds, and passes the player's clicks on
 * to it. Render draws everything anew: ShowEarnings picks the bar, an empty list or the offers,
 * TrackNewOffers reports offers not seen before, and CloseCashout returns to the earnings. Between
 * renders the manager's news redraws the earnings alone, and not while the cash-out panel is open,
 * which isCashingOut_ tells.
 */
#include "ads/offer_wall/rewarded_tab_content.h"

#include "ads/rewarded_play/rewarded_play_manager.h"
#include "common/texts/number_text.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_constants.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"
#include "schema/content/rewarded_app.pb.h"
#include "schema/player/player.pb.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/screen_guards.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using TaskExtensions::WrapErrors;

static const QmlType<RewardedTabContent> registered;

static RewardedPlayManager& Manager() { return *ServiceLocator::RewardedPlay; }

void RewardedTabContent::Display() {
    BaseHomeTabContent::Display();
    Render();
}

void RewardedTabContent::Subscribe() {
    // The panel closes at once, while the refresh that follows takes a trip to the service and
    // ends in a full Render.
    cashouts_ = RewardedAppCashoutDialog::OnCashoutCompleted.Subscribe([this] {
        CloseCashout();
        RefreshAsync();
    });
    // The user passed in is ignored because the manager has stored it before raising the event,
    // and ShowEarnings reads it there.
    news_ = Manager().OnUserDataChanged.Subscribe([this](const RewardedUser&) {
        if (!isCashingOut_) ShowEarnings();
    });
}

void RewardedTabContent::Render() {
    ShowEarnings();
    TrackNewOffers();
    CloseCashout();
}

void RewardedTabContent::ShowEarnings() {
    minCashoutText_ = QLoc::alize("cashout_minimum", {{"amount", DollarText(Manager().MinCashout())}});
    canCashOut_ = Manager().CanCashOut(Manager().Balance());
    // A player who earns by bars but has no bar left to fill sees neither bar nor offers: the list
    // is emptied, not filled from the catalog.
    const bool earnsByBars = Manager().IsProgressiveLtv();
    isProgressive_ = earnsByBars && Manager().CurrentBar();
    if (isProgressive_) RenderProgressiveBar();
    else if (earnsByBars) offers_.Refresh({});
    else RefreshScroller();
    walletWidget_->SetToCurrentValue();
    emit changed();
}

void RewardedTabContent::RenderProgressiveBar() {
    const schema::Player& record = GameState::Player->Record();
    const auto& bar = *Manager().CurrentBar();
    // A total of -1 means that the player's record holds the number of turns for this bar.
    const std::int32_t turns = bar.total_turns_in_bar() == -1
                                   ? record.rewarded_progressive_ltv_bar_total_required_turns()
                                   : bar.total_turns_in_bar();
    const auto played =
        std::int64_t{bar.turns_per_bar_segment()} * record.rewarded_progressive_ltv_bar_segment_index();
    // Segments of 50 turns at segment index 3 make 150 played, so a bar of 200 turns is filled to
    // 0.75. Without a positive total the bar stays empty, which also avoids dividing by zero.
    progressiveFill_ = turns > 0 ? static_cast<float>(played) / static_cast<float>(turns) : 0;
    progressiveReward_ = ToQt(DollarText(bar.reward_usd_pennies()));
}

void RewardedTabContent::RefreshScroller() {
    std::vector<OfferCellData> cells;
    // Completed offers are listed too, since only GetOpenOffers leaves them out. With LTV payouts
    // no cells are made, and the refresh below clears the list.
    if (!Manager().HasLtvPayouts())
        for (const RewardedAppOffer* offer : Manager().GetVisibleOffers())
            cells.push_back(OfferCellData::Of(*offer));
    if (!cells.empty()) cells.back().isLastInList = true;
    offers_.Refresh(std::move(cells));
}

void RewardedTabContent::TrackNewOffers() {
    if (Manager().IsProgressiveLtv() || Manager().HasLtvPayouts()) return;
    std::vector<std::int64_t> newlyVisible;
    for (const RewardedAppOffer* offer : Manager().GetOpenOffers()) {
        // Me() can be followed here because GetOpenOffers returns nothing while there is no user.
        // An app without progression has had no offer reported yet, so all its open offers count
        // as new.
        const auto* progression = Manager().Me()->FindProgression(offer->RewardedAppId);
        if (!progression || !progression->ExtendedOffers.contains(offer->OfferId))
            newlyVisible.push_back(offer->OfferId);
    }
    if (!newlyVisible.empty()) WrapErrors(Manager().TrackNewlyVisibleOffers(newlyVisible));
}

ScreenTask RewardedTabContent::RefreshAsync() {
    // Either the reply or the loading screen's callback ends the wait. Both lead to Render, which
    // draws whatever the manager holds by then.
    const CompletionSource<bool> refreshed;
    {
        const ShownLoadingScreen loading(Loc::alize("refreshing_title"), Loc::alize("refreshing_body"),
                                         [refreshed] { refreshed.SetResult(false); });
        SetResultOf(Manager().RefreshData(), refreshed);
        co_await refreshed.Task();
    }
    Render();
}

void RewardedTabContent::OnCashoutClicked() {
    // Without a config there would be no gift cards to list, so that case ends in the same alert.
    if (!Manager().CanCashOut(Manager().Balance()) || !Manager().Config()) {
        const std::string body =
            Loc::alize("cashout_below_minimum", {{"amount", DollarText(Manager().MinCashout())}});
        return WrapErrors(AlertDialog::Display(Loc::alize("cashout_oops"), body, Loc::alize("cashout_ok")));
    }
    isCashingOut_ = true;
    products_.Populate(RewardedAppCashOutProductView::ListOf(Manager().Config()->RewardGiftCardConfig));
    Stats::Count(StatsAction::gp_cashout_intend, StatsProp::usd_pennies, Manager().Balance());
    emit changed();
}

void RewardedTabContent::CloseCashout() {
    isCashingOut_ = false;
    products_.Populate({});
    walletWidget_->SetToCurrentValue();
    emit changed();
}

void RewardedTabContent::OnPartnerClicked(qint64 rewardedAppId) const {
    Manager().ClickOnRewardedApp(rewardedAppId);
}

ScreenTask RewardedTabContent::DebugCompleteAsync(std::int64_t offerId) {
    if (GameConstants::IsReleaseBuild) co_return;
    co_await Manager().ForceCompleteAndCelebrateOffer(offerId);
    RefreshAsync();
}

}

#include "moc_rewarded_tab_content.cpp"
