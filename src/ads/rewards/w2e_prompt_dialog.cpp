/*
 * Passes the grant to the shared dialog code as a Reward; Show then stores that reward before it
 * plays the sound, and OnWatchClicked closes the dialog with true.
 */
#include "ads/rewards/w2e_prompt_dialog.h"

#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

static const QmlType<W2EPromptDialog> registered;

QCoro::Task<bool> W2EPromptDialog::Display(const schema::Grant& grant) {
    return ShowDialog<W2EPromptDialog>("UI/Dialogs/W2EPromptDialog", Reward::Of(grant));
}

void W2EPromptDialog::Show(const Reward& reward) {
    reward_ = reward;
    ServiceLocator::Sound->PlayClip("DailyPuzzleCollect");
}

}

#include "moc_w2e_prompt_dialog.cpp"
