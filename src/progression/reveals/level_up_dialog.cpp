/*
 * Opens the level-up dialog for a level track whose reached level is above the last one seen, and
 * acknowledges the level when the dialog closes. CheckAndPopLevelUp finds the track and starts
 * Display, which takes the unseen grants and the new level from the player's record. Show keeps
 * the track and the level for OnClosing and leaves the animation to the base class.
 */
#include "progression/reveals/level_up_dialog.h"

#include "ads/rewarded_play/rewarded_play_manager.h"
#include "commands/progression/reward_commands.h"
#include "player/player.h"
#include "player/record_values.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.LevelUpDialog");
static const QmlType<LevelUpDialog> registered;

std::optional<std::int32_t> LevelUpDialog::HasUnseenLevelUp() {
    const auto& states = GameState::Player->Record().level_state();
    // Sorted, because a map's own order isn't fixed: with several tracks waiting, the lowest etid
    // comes first.
    for (const std::int32_t etid : SortedKeys(states))
        if (states.at(etid).seen_level_index() < states.at(etid).level_index()) return etid;
    return {};
}

bool LevelUpDialog::CheckAndPopLevelUp() {
    const auto etid = HasUnseenLevelUp();
    // The dialog isn't waited for. The answer below says that a track was found, even if Display
    // then finds no grants and shows nothing.
    if (etid) TaskExtensions::WrapErrors(Display(*etid));
    return etid.has_value();
}

QCoro::Task<bool> LevelUpDialog::Display(std::int32_t levelConfigEtid) {
    const auto& states = GameState::Player->Record().level_state();
    const auto state = states.find(levelConfigEtid);
    if (state == states.end() || state->second.unseen_grants().empty()) {
        log.Error("cannot open level up dialog for config etid ", levelConfigEtid,
                  state == states.end() ? " no level state" : " no grants");
        co_return false;
    }
    // The index counts from 0 and the level shown from 1, so index 4 appears as level 5.
    co_return co_await ShowDialog<LevelUpDialog>("UI/Dialogs/LevelUpDialog", levelConfigEtid,
                                                 state->second.unseen_grants(),
                                                 state->second.level_index() + 1);
}

void LevelUpDialog::Show(std::int32_t levelConfigEtid, const GrantList& grants, int newLevel) {
    levelConfigEtid_ = levelConfigEtid;
    newLevel_ = newLevel;
    Reveal(grants);
}

void LevelUpDialog::OnClosing() {
    // Checked at closing time, so that no command is queued which the player's state doesn't
    // admit.
    if (AcknowledgeLevelUpCommand::CanAcknowledge(*GameState::Player, levelConfigEtid_))
        TaskExtensions::WrapErrors(
            PlayerCommand::Enqueue(AcknowledgeLevelUpCommand::Create(levelConfigEtid_)));
    if (const auto rewardedPlay = ServiceLocator::RewardedPlay)
        TaskExtensions::WrapErrors(rewardedPlay->TryCelebrateLevelUp(newLevel_));
}

}

#include "moc_level_up_dialog.cpp"
