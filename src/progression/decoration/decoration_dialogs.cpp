/*
 * Fills two dialogs about decoration worlds: one shows the rewards and picture of a world just
 * finished, the other lists all worlds with their progress. Both walk the world sequence of the
 * player's tuning, which gives the order of the gallery and the pictures. They only read state;
 * the rewards are paid before the first one opens and are handed to it.
 */
#include "progression/decoration/decoration_dialogs.h"

#include <algorithm>

#include "content/templates/components.h"
#include "player/features/tasks.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "progression/decoration/task_manager.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "ui/rewards/reward_items.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<DecorationCompletedDialog> completedRegistered;
static const QmlType<DecorationGalleryDialog> galleryRegistered;

QCoro::Task<bool> DecorationCompletedDialog::Display(std::int32_t worldEtid, GrantList rewards) {
    return ShowDialog<DecorationCompletedDialog>("UI/Dialogs/DecorationCompletedDialog", worldEtid,
                                                 std::move(rewards));
}

// A world that isn't in the tuned sequence leaves the picture unset, while its rewards are still
// shown.
void DecorationCompletedDialog::Show(std::int32_t worldEtid, const GrantList& rewards) {
    SetAnswer(true);
    for (const schema::DecorationWorldTuning& world : GameState::Player->Tuning().decoration_world_sequence())
        if (world.task_world_etid() == worldEtid)
            completedImage_ = ToQt(world.completed_gallery_image().path());
    rewards_ = ShopBundleSingleItem::PopulateShopBundleItemsFromGrants(rewards.size(), rewards);
    ServiceLocator::Sound->PlayClip("LevelComplete");
}

QCoro::Task<bool> DecorationGalleryDialog::Display() {
    return ShowDialog<DecorationGalleryDialog>("UI/Dialogs/DecorationGalleryDialog");
}

void DecorationGalleryDialog::Show() {
    SetAnswer(true);
    KeepFresh([this] { Render(); });  // a last task's world is yet to be paid
}

// Builds every row anew from the player's record and the task manager, so a world that is paid
// while the gallery is open changes its standing at the next run.
void DecorationGalleryDialog::Render() {
    const Player& player = *GameState::Player;
    const auto& completed = player.Record().completed_decoration_worlds();
    const std::int32_t current = Tasks::GetCurrentWorld(player);
    std::vector<DecorationWorldListItemView> worlds;
    for (const schema::DecorationWorldTuning& world : player.Tuning().decoration_world_sequence()) {
        const std::int32_t etid = world.task_world_etid();
        // The world's template names its task group, and progress is counted over that whole
        // group: three complete tasks out of five give 3 and 5.
        const auto tasks =
            ServiceLocator::Task->GetAllTasksInGroup(ComponentsOf(player, etid).task_world().task_group_id());
        const auto isComplete = [](std::int32_t task) { return ServiceLocator::Task->IsTaskComplete(task); };
        worlds.push_back({.worldEtid = etid,
                          .name = QLoc::alize(player.GetEntityTemplateName(etid)),
                          .standing = std::ranges::count(completed, etid) > 0 ? "completed"
                                      : etid == current                       ? "active"
                                                                              : "locked",
                          .completedImage = ToQt(world.completed_gallery_image().path()),
                          .completeTasks = static_cast<int>(std::ranges::count_if(tasks, isComplete)),
                          .totalTasks = static_cast<int>(tasks.size())});
    }
    worlds_.Refresh(std::move(worlds));
}

}

#include "moc_decoration_dialogs.cpp"
