/*
 * Lists what the rewarded balance can be paid out as and carries out the payment. A click on a
 * product checks the balance and opens the dialog with that choice; the dialog checks the name and
 * addresses, saves them if they changed, and sends the withdrawal. The wait for the answer is
 * limited, and an answer that comes too late is still shown to the player through static calls
 * that don't need the dialog. Amounts are in pennies until DollarText makes them readable.
 */
#include "ads/offer_wall/cash_out.h"

#include "ads/rewarded_play/rewarded_play_manager.h"
#include "commands/ads/rewarded_play_commands.h"
#include "common/texts/number_text.h"
#include "common/texts/string_extensions.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"
#include "schema/player/player.pb.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/screen_guards.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using TaskExtensions::WrapErrors;

namespace {

using ProductView = RewardedAppCashOutProductView;

const QmlType<RewardedAppCashoutDialog> registered;
const QmlType<RewardedAppCashoutSuccessDialog> successRegistered;

// The gift cards for which the game has a picture of its own, by product id.
constexpr std::pair<std::string_view, const char*> CustomIcons[] = {{"SAMPLE_BOOKS", "GiftCards/Books"},
                                                                    {"SAMPLE_TEA", "GiftCards/Tea"},
                                                                    {"SAMPLE_GARDEN", "GiftCards/Garden"}};

std::int32_t Balance() { return ServiceLocator::RewardedPlay->Balance(); }

ProductView ViewOf(QString name, const char* art, std::int32_t minPennies, CashOutChoice choice) {
    ProductView view;
    view.productName = std::move(name);
    view.minUsdLabel = QLoc::alize("cashout_product_minimum", {{"amount", DollarText(minPennies)}});
    // This is worked out once, when the list is made. OnProductClicked compares with the balance
    // again, since it may have changed by then.
    view.isWithinReach = Balance() >= minPennies;
    view.art = art;
    view.minUsdPennies = minPennies;
    view.choice = std::move(choice);
    return view;
}

ProductView ViewOf(const GiftCardProduct& product, bool usesCustomIcons) {
    ProductView view = ViewOf(ToQt(product.Name), "", product.MinUsdPennies, {product, ""});
    // A picture of the game's own wins over the product's logo. With custom icons on, SAMPLE_TEA
    // gets "GiftCards/Tea" and its logoUrl stays empty; with them off, it gets "GiftCards/Any" and
    // the address of its logo, if it has one.
    for (const auto& [productId, art] : CustomIcons)
        if (usesCustomIcons && productId == product.ProductId) view.art = art;
    if (const auto* logo = product.GetLogo(); logo && view.art.isEmpty()) {
        view.art = "GiftCards/Any";
        view.logoUrl = ToQt(logo->ImageUrl);
    }
    return view;
}

// The key of its text; null where all is well.
const char* FindEntryError(const std::string& name, const std::string& email, const std::string& emailAgain) {
    // The first error found is the one shown. Two empty addresses match and so count as missing,
    // while one filled and one empty count as a mismatch.
    if (name.empty()) return "cashout_invalid_name";
    if (email != emailAgain) return "cashout_email_mismatch";
    if (email.empty()) return "cashout_email_missing";
    return StringExtensions::IsValidEmail(email) ? nullptr : "cashout_email_invalid";
}

// The parameters are taken by value because the coroutine can outlast the dialog that started it,
// when the answer comes after the caller has stopped waiting.
QCoro::Task<std::optional<WithdrawResponse>> Withdraw(CashOutChoice choice, std::string email,
                                                      std::string fullName) {
    using enum StatsProp;
    // Read before the request, since a successful withdrawal can change the balance and the
    // statistics need the amount asked for.
    const std::int32_t pennies = Balance();
    const auto receipt = co_await ServiceLocator::RewardedPlay->Withdraw(
        email, fullName, choice.MultiProductCampaignId,
        choice.SingleProduct ? choice.SingleProduct->ProductId : "");

    StatsProps props{{type, choice.StatsType()}, {usd_pennies, pennies}};
    if (receipt) props[order_id] = receipt->OrderId;
    // A copy, so that success goes only into the selection event. That event is counted whatever
    // the outcome; order_id is there only with a receipt.
    StatsProps selection = props;
    selection[success] = receipt.has_value();
    Stats::Count(StatsAction::gp_cashout_select, std::move(selection));
    if (receipt) Stats::Count(StatsAction::cashout_completed, std::move(props));
    else Stats::Count(StatsAction::cashout_failed, type, choice.StatsType());
    co_return receipt;
}

}

std::vector<ProductView> ProductView::ListOf(const Services::Rewarded::RewardedPlayGiftCardConfig& config) {
    std::vector<ProductView> views;
    for (const GiftCardProduct& product : config.Products)
        views.push_back(ViewOf(product, config.UseCustomProductIcons));
    // The last two entries have no single product and are told apart by campaign id. If the
    // configuration leaves that id empty, the entry is still listed, but a click on it opens no
    // dialog.
    views.push_back(ViewOf(QLoc::alize("cashout_any_card"), "GiftCards/Any",
                           config.MultiProductRewardMinValuePennies, {{}, config.MultiProductCampaignId}));
    views.push_back(ViewOf(QLoc::alize("cashout_donation"), "GiftCards/Donation",
                           config.DonationProductRewardMinValuePennies,
                           {{}, config.DonationProductCampaignId}));
    return views;
}

void ProductView::OnProductClicked() const {
    // A balance equal to the minimum is enough: with a minimum of 500 pennies, 500 goes on to the
    // dialog and 499 gets the alert.
    if (Balance() < minUsdPennies)
        WrapErrors(AlertDialog::Display(Loc::alize("cashout_oops"),
                                        Loc::alize("cashout_below_product_minimum"),
                                        Loc::alize("cashout_ok")));
    else if (choice.SingleProduct || !choice.MultiProductCampaignId.empty())
        WrapErrors(RewardedAppCashoutDialog::Display(choice));
}

QCoro::Task<> RewardedAppCashoutDialog::Display(CashOutChoice choice) {
    return ShowDialog<RewardedAppCashoutDialog>("UI/Dialogs/RewardedApp/RewardedAppCashoutDialog",
                                                std::move(choice));
}

void RewardedAppCashoutDialog::Show(const CashOutChoice& choice) {
    choice_ = choice;
    usdBalance_ = ToQt(DollarText(Balance()));
    // The stored details are kept to fill in the form and also to tell, in OnCashoutClicked,
    // whether the player has changed them.
    storedName_ = ToQt(GameState::Player->Record().rewarded_app_name());
    storedEmail_ = ToQt(GameState::Player->Record().rewarded_app_email());
    Stats::Count(StatsAction::cashout_request, StatsProp::type, choice.StatsType());
}

void RewardedAppCashoutDialog::OnEscapePressed() {
    if (!IsBusy()) Close();  // else the player would never hear how it ended
}

void RewardedAppCashoutDialog::OnCashoutClicked(const QString& name, const QString& email,
                                                const QString& emailAgain) {
    if (IsBusy() || IsClosed()) return;
    // Trimmed before any check, so stray spaces neither cause a mismatch nor count as a change of
    // the stored details.
    const std::string fullName = name.trimmed().toStdString(), address = email.trimmed().toStdString();
    const char* error = FindEntryError(fullName, address, emailAgain.trimmed().toStdString());
    // Also clears the error of an earlier try once the entry is right.
    errorText_ = error ? QLoc::alize(error) : QString();
    emit changed();
    if (error) return;

    // Sent before the withdrawal and not waited for, so the new details are kept even if the
    // withdrawal fails.
    if (ToQt(fullName) != storedName_ || ToQt(address) != storedEmail_)
        WrapErrors(PlayerCommand::Enqueue(RewardedAppDetailsCommand::Create(address, fullName)));
    WithdrawAsync(address, fullName);
}

ScreenTask RewardedAppCashoutDialog::WithdrawAsync(std::string email, std::string fullName) {
    // OnCashoutClicked has already turned away a busy or closed dialog, so the action isn't tested
    // here. It lasts until the coroutine ends, the closing dialogs included.
    const Action action = BeginAction();
    // Kept for the success dialog, which opens after the withdrawal, when Balance() may give
    // another amount.
    const std::int32_t pennies = Balance();
    std::optional<WithdrawResponse> order;
    {
        // The inner block ends the loading screen before a result dialog opens.
        const ShownLoadingScreen loading(Loc::alize("refreshing_title"), Loc::alize("refreshing_body"));
        // Captures the amount but not this, because the dialog has usually closed before a late
        // answer arrives. A late failure needs no word, as the player has already been told of
        // one.
        const auto onLate = [pennies](const std::optional<WithdrawResponse>& late) {
            if (!late) return;
            WrapErrors(RewardedAppCashoutSuccessDialog::Display(pennies, late->RequiresApproval));
            OnCashoutCompleted.Raise();
        };
        // No answer in time gives the empty value, so an order that is missing means either a
        // failure or a reply still on its way. That is why onLate can follow the failure alert.
        order = co_await AnswerWithin(ServicePatience, Withdraw(choice_, email, fullName), {}, onLate);
    }
    if (order) {
        OnWithdrawSuccess.Raise();
        // Lives to the end of this branch, so the form stays out of sight while the success dialog
        // is open.
        const HiddenDialog hidden(*this);
        co_await RewardedAppCashoutSuccessDialog::Display(pennies, order->RequiresApproval);
    } else {
        co_await AlertDialog::Display(Loc::alize("cashout_failed_title"), Loc::alize("cashout_failed_body"),
                                      Loc::alize("cashout_ok"), true);
    }
    OnCashoutCompleted.Raise();
    Close();
}

QCoro::Task<> RewardedAppCashoutSuccessDialog::Display(std::int32_t pennies, bool requiresApproval) {
    return ShowDialog<RewardedAppCashoutSuccessDialog>(
        "UI/Dialogs/RewardedApp/RewardedAppCashoutSuccessDialog", pennies, requiresApproval);
}

void RewardedAppCashoutSuccessDialog::Show(std::int32_t pennies, bool requiresApproval) {
    usdText_ = ToQt(DollarText(pennies));
    requiresApproval_ = requiresApproval;
    ServiceLocator::Sound->PlayClip("CashRegister");
}

}

#include "moc_cash_out.cpp"
