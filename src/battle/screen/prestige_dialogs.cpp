/*
 * Leads the player from the offer of a prestige to a battle at the first wave. PrestigeDialog
 * shows the scrolls on offer, and its button either dismisses the offer or asks for confirmation.
 * Once confirmed, it closes and PrestigeActivatedDialog takes over, whose DoSequence carries out
 * the prestige and rebuilds the battle behind the dialog. The PrestigeCommand with true is sent
 * there and not on confirming, while Dismiss sends it with false.
 */
#include "battle/screen/prestige_dialogs.h"

#include "battle/screen/game_scene.h"
#include "commands/battle/stage_commands.h"
#include "common/texts/number_text.h"
#include "player/idle_number_format.h"
#include "player/player.h"
#include "player/progression.h"
#include "player/rules/next_prestige.h"
#include "player/stage_chain.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/localization.pb.h"
#include "simulation/game_loop_manager.h"
#include "ui/dialogs/confirm_dialog.h"
#include "ui/texts/format.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<PrestigeDialog> offerRegistered;
static const QmlType<PrestigeActivatedDialog> activatedRegistered;
static const QmlType<PrestigeButton> buttonRegistered;

// For whoever plays half an hour each evening.
static std::int32_t EveningsToBeBack(std::int32_t waveNumber) { return 2 + waveNumber / 120; }

QCoro::Task<> PrestigeDialog::Display() {
    return ShowDialog<PrestigeDialog>({.AssetName = "UI/GameScene/PrestigeDialog", .DialogLayer = 0});
}

void PrestigeDialog::Show() {
    scrolls_ = GameState::Player->CalcPrestigeScrolls();
    // The same suffix picks both texts, so body and button agree on whether there is at least one
    // scroll to gain.
    const std::string variant = scrolls_ >= 1 ? "" : "_notenoughscrolls";
    bodyText2_ = QLoc::alize(
        schema::Embedded, "prestigedialog_bodytext2" + variant,
        {{"percent", GroupedText(PrestigeCommand::PERCENT_COINS_TO_KEEP)},
         {"mult", IdleNumberFormat::Format(Progression::GetScrollsMultiplierPowerBase(*GameState::Player))}});
    buttonText_ = QLoc::alize(schema::Embedded, "prestigedialog_buttontext" + variant,
                              {{"scrolls", GroupedText(scrolls_)}});
}

void PrestigeDialog::OnSelect() {
    // Calculated afresh, since scrolls_ dates from when the dialog was shown.
    const std::int32_t scrolls = GameState::Player->CalcPrestigeScrolls();
    if (scrolls < 1) Dismiss();
    else Confirm(scrolls);
}

void PrestigeDialog::Dismiss() {
    Close();
    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(PrestigeCommand::Create(false)));
}

ScreenTask PrestigeDialog::Confirm(std::int32_t scrolls) {
    const Action action = BeginAction();
    if (!action) co_return;
    // With a furthest wave of 600 the text speaks of 2 + 600 / 120 = 7 evenings. The division
    // drops the remainder, so 599 still gives 6.
    const bool isConfirmed = co_await ConfirmDialog::Display(
        ConfirmDisposition::Positive, Loc::alize("prestige_confirm_header"),
        Loc::alize(
            "prestige_confirm_body",
            {{"scrolls", GroupedText(scrolls)},
             {"evenings", GroupedText(EveningsToBeBack(GameState::Player->Stages().FurthestWaveNumber()))},
             {"waves", GroupedText(WavesToNextPrestige(*GameState::Player))}}),
        Loc::alize("prestige_confirm_confirm"), Loc::alize("cancel"));
    // Cancelling leaves the offer open behind the confirmation, and no command is sent.
    if (!isConfirmed) co_return;
    Close();
    TaskExtensions::WrapErrors(PrestigeActivatedDialog::Display());
}

QCoro::Task<> PrestigeActivatedDialog::Display() {
    return ShowDialog<PrestigeActivatedDialog>("UI/GameScene/PrestigeActivatedDialog");
}

ScreenTask PrestigeActivatedDialog::DoSequence() {
    // Looked up anew at each use, because the active scene may change during the waits between;
    // null if it is not the battle.
    const auto battleScreen = [] { return qobject_cast<GameScene*>(ServiceLocator::UI->ActiveScene); };
    // Taken before the prestige, while the progress that earns the scrolls is still in the record.
    scrolls_ = GameState::Player->CalcPrestigeScrolls();
    co_await Delay(1000ms);

    if (GameScene* scene = battleScreen()) scene->HideOpenPanel();
    // The old battle has to stand still before the command changes the player's progress under it,
    // and the new one is set up only after the command, so that it starts from the changed record.
    ServiceLocator::GameLoopManager->SuspendGamePlay();
    co_await PlayerCommand::Enqueue(PrestigeCommand::Create(true));
    co_await ServiceLocator::GameLoopManager->SetupForSinglePlayer();
    // Made after the setup, because a new battle knows nothing of earlier pauses. It lasts to the
    // end of this coroutine, so the fight doesn't start while the dialog still covers it.
    const GameplayPause newBattle;
    if (GameScene* scene = battleScreen()) scene->BeginAnew();

    isDone_ = true;
    emit changed();
    ServiceLocator::Sound->PlayClip("LevelComplete");
    co_await Delay(1000ms);
    Close();
}

}

#include "moc_prestige_dialogs.cpp"
