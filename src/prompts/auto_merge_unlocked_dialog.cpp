/*
 * Opens the notice about automatic merging and, when it closes, sends the flag that marks it as
 * seen, so merely opening it doesn't count.
 */
#include "prompts/auto_merge_unlocked_dialog.h"

#include "commands/session/flag_commands.h"
#include "player/saved_names.h"
#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

static const QmlType<AutoMergeUnlockedDialog> registered;

QCoro::Task<bool> AutoMergeUnlockedDialog::Display() {
    return ShowDialog<AutoMergeUnlockedDialog>("UI/GameScene/AutoMergeUnlockedDialog");
}

void AutoMergeUnlockedDialog::OnClosing() { SetFlagCommand::Send(SavedFlags::AutoMergeUnlockedSeen, 1); }

}

#include "moc_auto_merge_unlocked_dialog.cpp"
