/*
 * Turns grants into tiles and plays the staged opening that presents them. Reveal puts coins
 * first, renders the tiles, sets the answer and then raises three flags one after another,
 * announcing each with changed(). Derived dialogs enter it from their Show; the chest dialog adds
 * an optional callback behind a further button.
 */
#include "progression/reveals/reward_reveal_dialog.h"

#include <algorithm>

#include "content/templates/known_ets.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/localization.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<RewardRevealDialog> baseRegistered;
static const QmlType<ChestOpenedDialogEC> registered;

std::optional<ChestOpenedRewardItem> ChestOpenedRewardItem::Render(const schema::Grant& grant) {
    // Shown in whole minutes: 900 seconds become 15:00.
    const QString timer = QString::number(grant.expiring_seconds() / 60) + ":00";
    ChestOpenedRewardItem item{.iconEtid = grant.grant_subject_id()};
    switch (grant.grant_type()) {
        // Falls through on purpose: an expiring resource shows its amount as well as its timer.
        case schema::ExpiringResourceGrant: item.timerText = timer; [[fallthrough]];
        case schema::ResourceGrant: item.amountText = Format::Times(grant.grant_amount()); break;
        case schema::RandomResourceGrant:
            item.amountText = Format::Range(grant.min_amount(), grant.max_amount());
            break;
        case schema::DiscountedResourceGrant:
            item.timerText = timer;
            // The amount holds a percentage here, so 25 is passed on as 0.25.
            item.discountText = Format::Percent(grant.grant_amount() / 100.0);
            break;
        default: return {};
    }
    // The title's key is the template's name with a suffix: a template named Gem would look up
    // Gem_plural.
    item.headerText =
        QLoc::alize(schema::Resources, GameState::Player->GetEntityTemplateName(item.iconEtid) + "_plural");
    return item;
}

QVariantList ChestOpenedRewardItem::PopulateItemsFromGrants(const GrantList& grants) {
    QVariantList items;
    for (const schema::Grant& grant : grants)
        if (const auto item = Render(grant)) items << QVariant::fromValue(*item);
    return items;
}

ScreenTask RewardRevealDialog::Reveal(GrantList grants) {
    const auto coins = std::ranges::find(grants, KnownETs::Coins, &schema::Grant::grant_subject_id);
    // Moves only the first coin grant and keeps the order of the rest: gems, keys, coins become
    // coins, gems, keys. Coins already in front stay there.
    if (coins != grants.end()) std::rotate(grants.begin(), coins, coins + 1);
    items_ = ChestOpenedRewardItem::PopulateItemsFromGrants(grants);
    // Four tiles split into 2 and 2 instead of 3 and 1, and five into 2 and 3.
    firstRowSize_ = grants.size() == 4 || grants.size() == 5 ? 2 : 3;
    // Set before the first wait, so the dialog's answer doesn't depend on how far the animation
    // gets.
    SetAnswer(true);

    // The delays add up: the chest opens after 300 ms, the items are out at 800 ms and closing is
    // possible from 1800 ms.
    for (const auto& [delay, step] :
         {std::pair{300ms, &isChestOpen_}, {500ms, &areItemsOut_}, {1000ms, &canClose_}}) {
        co_await Delay(delay);
        if (step == &isChestOpen_) ServiceLocator::Sound->PlayClip("ChestOpen");
        *step = true;
        emit changed();
    }
}

QCoro::Task<bool> ChestOpenedDialogEC::DisplayWithWatchAgain(GrantList grants,
                                                             std::function<void()> watchAgain) {
    return ShowDialog<ChestOpenedDialogEC>("UI/Dialogs/ChestOpenedDialog", std::move(grants),
                                           std::move(watchAgain));
}

void ChestOpenedDialogEC::Show(const GrantList& grants, std::function<void()> watchAgain) {
    watchAgain_ = std::move(watchAgain);
    // Display passes an empty function, which leaves the offer hidden.
    offersWatchAgain_ = watchAgain_ != nullptr;
    Reveal(grants);
}

void ChestOpenedDialogEC::OnW2EClicked() {
    if (watchAgain_) watchAgain_();
    Close();
}

}

#include "moc_reward_reveal_dialog.cpp"
