#pragma once

#include <QList>
#include <optional>

// What the local player can raise with cards, by template id.
namespace Zedoza::Game {

QList<int> GetUtilityEtids();
QList<int> GetPowerUpEtids();

// Utilities come first, then the towers by their class's number, then power-ups.
std::optional<int> FindFirstUpgradable();
[[nodiscard]] inline bool CanAnythingBeUpgraded() { return FindFirstUpgradable().has_value(); }

}
