#pragma once

#include <QList>
#include <optional>

// What the local player can raise with cards, by template id.
namespace Zedoza::Game {

QList<int> GetTowerClasses();  // in the order in which they are shown
QList<int> GetPowerUpEtids();
QList<int> GetUtilityEtids();

// The topmost in the towers' menu.
std::optional<int> FindFirstUpgradable();
[[nodiscard]] inline bool CanAnythingBeUpgraded() { return FindFirstUpgradable().has_value(); }

}
