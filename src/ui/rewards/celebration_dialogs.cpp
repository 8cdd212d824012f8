/*
 * Opens two kinds of reward dialog and fills them with texts and pictures. Each static Display
 * hands ShowDialog the arguments that the matching Show takes, and Show prepares the answer and
 * the contents. The first kind only presents a grant, while the second looks its reward up by
 * template id, keeps the id and enqueues the claim in OnClosing. That second kind also turns the
 * background blur on in Show and off in OnClosing, so the two calls must stay paired.
 */
#include "ui/rewards/celebration_dialogs.h"

#include "commands/progression/reward_commands.h"
#include "common/texts/number_text.h"
#include "content/templates/components.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "ui/texts/format.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.SingleTimeGrantDialog");
static const QmlType<SingleRewardCelebrationDialog> celebrationRegistered;
static const QmlType<SingleTimeGrantDialog> grantRegistered;

QCoro::Task<bool> SingleRewardCelebrationDialog::Display(const schema::Grant& grant, std::string messageText,
                                                         bool isSystemDialog) {
    return ShowDialog<SingleRewardCelebrationDialog>(
        {.AssetName = "UI/Dialogs/SingleRewardCelebrationDialog", .IsSystemDialog = isSystemDialog}, grant,
        std::move(messageText));
}

QCoro::Task<bool> SingleRewardCelebrationDialog::Display(std::int32_t resourceEtid, std::int32_t resourceAmt,
                                                         std::string messageText, bool isSystemDialog) {
    // Wraps the id and the amount in a resource grant, so that both overloads end in the same
    // dialog with the same rendering.
    schema::Grant grant;
    grant.set_grant_type(schema::ResourceGrant);
    grant.set_grant_subject_id(resourceEtid);
    grant.set_grant_amount(resourceAmt);
    return Display(grant, std::move(messageText), isSystemDialog);
}

void SingleRewardCelebrationDialog::Show(const schema::Grant& grant, const std::string& message) {
    // Set at the start, since nothing later in this class gives an answer; closing needs no choice
    // by the player.
    SetAnswer(true);
    rewardItem_ = Reward::Of(grant);
    messageText_ = ToQt(message);
}

QCoro::Task<bool> SingleTimeGrantDialog::Display(std::int32_t entityTemplateId) {
    const schema::EntityTemplate* et = GameState::Player->GetEntityTemplateById(entityTemplateId);
    // Show reads grants(0) without a check of its own, so a template without grants has to be
    // turned away here, before a dialog opens. The caller then gets false.
    if (!et || et->components().single_time_grant().grants().empty()) {
        log.Error("There is no single time reward with the etid ", entityTemplateId);
        co_return false;
    }
    co_return co_await ShowDialog<SingleTimeGrantDialog>("UI/Dialogs/SingleTimeGrantDialog",
                                                         entityTemplateId);
}

void SingleTimeGrantDialog::Show(std::int32_t entityTemplateId) {
    SetAnswer(true);
    entityTemplateId_ = entityTemplateId;
    ServiceLocator::UI->ToggleBlurBackground(true, true);
    ServiceLocator::Sound->PlayClip("DailyPuzzleCollect");

    const Player& player = *GameState::Player;
    const auto& gift = ComponentsOf(player, entityTemplateId).single_time_grant();
    const std::string name = player.GetEntityTemplateName(entityTemplateId);
    // Only the first grant is presented; its amount goes into both the body text and the reward.
    const std::string amount = GroupedText(gift.grants(0).grant_amount());
    // The text keys come from the template's name: one called "gift" would use "gift_title" and
    // "gift_body".
    headerText_ = QLoc::alize(name + "_title");
    bodyText_ = QLoc::alize(name + "_body", {{"amount", amount}});
    reward_ = {ToQt(gift.icon().path()), ToQt(amount)};
}

void SingleTimeGrantDialog::OnClosing() {
    // Asked at closing rather than at opening, because the player's state may have changed in
    // between. If the claim is no longer possible it is skipped, but the sound and the end of the
    // blur still follow. The command isn't awaited, so closing doesn't depend on its result.
    if (ClaimSingleTimeRewardCommand::CanClaim(*GameState::Player, entityTemplateId_))
        TaskExtensions::WrapErrors(
            PlayerCommand::Enqueue(ClaimSingleTimeRewardCommand::Create(entityTemplateId_)));
    ServiceLocator::Sound->PlayClip("CashRegister");
    ServiceLocator::UI->ToggleBlurBackground(false, true);
}

}

#include "moc_celebration_dialogs.cpp"
