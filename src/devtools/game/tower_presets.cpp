/*
 * Swaps the placed towers for a chosen pair while the developers' test mode is on. A preset number
 * encodes a class and a rarity, and presetTowerIndex_ is the left tower's number, with the right
 * tower one above it. The buttons move that index by two, then the labels are refreshed and a
 * command places the pair.
 */
#include "devtools/game/tower_presets.h"

#include "commands/session/admin_command.h"
#include "common/texts/text.h"
#include "presentation/qml/qml_type.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/service_locator.h"
#include "schema/content/tower.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<TowerPresets> registered;

constexpr int TotalTowerPresets = 23;
constexpr int Rarities = 4;

// Four presets in a row share a class, and the remainder is the rarity: preset 5 is class 1,
// rarity 1.
static schema::TowerClass ClassOf(int preset) { return static_cast<schema::TowerClass>(preset / Rarities); }

static QString NameOf(int preset) {
    return ToQt(Text(schema::TowerClass_Name(ClassOf(preset)), "\n",
                     schema::TowerRarity_Name(static_cast<schema::TowerRarity>(preset % Rarities))));
}

void TowerPresets::componentComplete() {
    ScreenItem::componentComplete();
    setVisible(ServiceLocator::Preferences->DebugTestModeEnabled());
    // Only names the pair. No towers are forced until the mode is switched on or a button is
    // pressed.
    Describe();
    Keep(ServiceLocator::Preferences->OnDebugTestModeChanged.Subscribe([this](bool isOn) {
        setVisible(isOn);
        if (isOn) UpdateTowerPresets(0);
    }));
}

void TowerPresets::PrevTowerPreset() {
    // The left index stays even, from 0 to 22, so stepping back from 0 lands on 22 and shows
    // presets 22 and 23.
    UpdateTowerPresets(presetTowerIndex_ < 2 ? TotalTowerPresets - 1 : presetTowerIndex_ - 2);
}

void TowerPresets::NextTowerPreset() {
    UpdateTowerPresets(presetTowerIndex_ + 2 >= TotalTowerPresets ? 0 : presetTowerIndex_ + 2);
}

void TowerPresets::Describe() {
    leftTowerText_ = NameOf(presetTowerIndex_);
    rightTowerText_ = NameOf(presetTowerIndex_ + 1);
    emit changed();
}

void TowerPresets::UpdateTowerPresets(int index) {
    presetTowerIndex_ = index;
    Describe();
    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(AdminCommand::ForcePlacedTowers(
        ClassOf(index), index % Rarities, ClassOf(index + 1), (index + 1) % Rarities)));
}

}

#include "moc_tower_presets.cpp"
