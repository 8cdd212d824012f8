/*
 * Sends typed codes to the service until one is accepted, then celebrates and closes with its
 * offer. SubmitPromoCode handles one try at a time and shows a refusal in the dialog, which stays
 * open for the next. A try that outlasts the patience counts as timed out, but its late success is
 * still celebrated and can become the answer.
 */
#include "shop/dialog/promotion_code_entry_dialog.h"

#include "common/texts/text.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"
#include "schema/content/localization.pb.h"
#include "services/links/promo_code_manager.h"
#include "services/transport/base_response.h"
#include "shop/store/checkout.h"
#include "shop/subscription/subscriber_rewards_dialog.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/screen_guards.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<PromotionCodeEntryDialog> registered;

// Code 7 looks for the text promo_code_error_7; without one, the generic text names the number.
static QString DescribeError(std::int32_t errorCode) {
    const std::string key = Text("promo_code_error_", errorCode);
    return Loc::HasKey(schema::General, key)
               ? QLoc::alize(key)
               : QLoc::alize("promo_code_error_generic", {{"codeName", Text(errorCode)}});
}

QCoro::Task<std::optional<PromotionOffer>> PromotionCodeEntryDialog::Display() {
    const auto offer = co_await ShowDialog<PromotionCodeEntryDialog>("UI/Dialogs/PromotionCodeEntryDialog");
    // Started but not awaited, so the caller gets the offer without waiting for the rewards
    // dialog. It runs even if no code was accepted.
    TaskExtensions::WrapErrors(SubscriberRewardsDialog::DisplayIfRelevant());
    co_return offer;
}

static QCoro::Task<> AnnounceGratis() {
    ServiceLocator::Sound->PlayClip("LevelComplete");
    co_await AlertDialog::Display(Loc::alize("gratis_header"), Loc::alize("gratis_body"), {}, true);
}

// Of several grants, just the first is celebrated. The test for empty keeps begin() + 1 within the
// list.
static void Celebrate(const PromotionOffer& offer) {
    if (offer.isGratisAccount) TaskExtensions::WrapErrors(AnnounceGratis());
    const GrantList& grants = offer.resourceGrants;
    if (!grants.empty()) Checkout::CelebrateGrants(GrantList(grants.begin(), grants.begin() + 1));
}

ScreenTask PromotionCodeEntryDialog::SubmitPromoCode(std::string code) {
    const Action action = BeginAction();
    if (!action) co_return;
    SetError({});
    PromotionOffer offer;
    {
        const ShownLoadingScreen waiting(Loc::alize("promo_code_checking"));
        // The late reply may find the dialog destroyed, which QPointer shows as null. The
        // celebration comes before that test because the player has received the offer either way.
        // While another try is running, the answer is set but closing is left to that try.
        const auto onLate = [self = QPointer(this)](const PromotionOffer& late) {
            if (!late.successful) return;
            Celebrate(late);
            if (!self) return;
            self->SetAnswer(late);
            if (!self->IsBusy()) self->Close();
        };
        offer = co_await AnswerWithin(
            ServicePatience,
            ShopManager::ApplyPromotionCode(ServiceLocator::PromotionCodeManager, code, true),
            {.errorCode = Services::CommonErrorCodes::RequestTimedOutErrorCode}, onLate);
    }
    if (offer.successful) {
        Celebrate(offer);
        SetAnswer(offer);
    }
    // Suppose code A times out and B is sent: if A comes through meanwhile and B is refused, the
    // dialog closes with A's offer and shows no error.
    if (Answer()) Close();  // also if only an earlier try has come through
    else SetError(DescribeError(offer.errorCode));
}

void PromotionCodeEntryDialog::SetError(QString error) {
    error_ = std::move(error);
    emit changed();
}

void PromotionCodeEntryDialog::OnEscapePressed() {
    if (!IsBusy()) Close();
}

}

#include "moc_promotion_code_entry_dialog.cpp"
