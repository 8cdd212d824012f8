/*
 * Lists the player's resources with their amounts and lets a developer change them. Render
 * rebuilds the list at intervals, while the step, clear and typed-entry actions all end in
 * SetResourceValue, which queues an admin command. The list is never edited directly; a new amount
 * appears when a later render reads it from the player.
 */
#include "devtools/game/inventory_debug_dialog.h"

#include <algorithm>

#include "commands/session/admin_command.h"
#include "common/texts/text.h"
#include "devtools/ask_for_number.h"
#include "player/player.h"
#include "player/record_values.h"
#include "presentation/qml/qml_type.h"
#include "progression/regenerating_resource_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<InventoryDebugDialog> registered;

static std::int32_t AmountOf(std::int32_t etid) {
    return GameState::Player->GetResourceValue(etid, GameTime::Now(), true);
}

static InventoryDebugItem Describe(const schema::EntityTemplate& resource) {
    const std::int32_t etid = resource.entity_template_id();
    InventoryDebugItem item{.resourceEtid = etid};
    item.resourceLabel = ToQt(Text(GameState::Player->GetEntityTemplateName(etid), ": ", AmountOf(etid)));
    // Only resources with this tag have a countdown, so the manager is not asked about the others.
    if (std::ranges::count(resource.tags(), schema::RegeneratingResource))
        item.regenerateLabel = ToQt(Text(
            "Next in: ", ServiceLocator::RegeneratingResourceManager->GetSecondsUntilNextResource(etid)));
    return item;
}

QCoro::Task<bool> InventoryDebugDialog::Display() {
    return ShowDialog<InventoryDebugDialog>("UI/Dialogs/InventoryDebugDialog");
}

void InventoryDebugDialog::Show() {
    // The answer is fixed on opening, so it does not depend on what the developer does.
    SetAnswer(true);
    KeepFresh([this] { Render(); }, 500ms);
}

void InventoryDebugDialog::Render() {
    std::vector<InventoryDebugItem> items;
    for (const schema::EntityTemplate* resource :
         GameState::Player->GetEntityTemplatesByTag(schema::Resource))
        items.push_back(Describe(*resource));
    resources_.Refresh(std::move(items));
}

void InventoryDebugDialog::OnStepClicked(int etid, int step) {
    // The sum is made in 64 bits so that it cannot overflow: 2147483647 plus 1 becomes 2147483648,
    // which Saturate then brings back into range. The amount is read afresh, not taken from the
    // label.
    SetResourceValue(etid, Saturate(std::int64_t{AmountOf(etid)} + step));
}

void InventoryDebugDialog::SetResourceValue(int etid, int amount) {
    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(AdminCommand::SetResource(etid, amount)));
}

ScreenTask InventoryDebugDialog::BeginEnterOverride(int etid) {
    // Closing the pad without a valid number leaves the resource unchanged, whereas a typed 0 is a
    // real amount and is set.
    if (const auto amount = co_await AskForNumber<std::int32_t>()) SetResourceValue(etid, *amount);
}

}

#include "moc_inventory_debug_dialog.cpp"
