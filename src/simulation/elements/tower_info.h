#pragma once

#include <memory>
#include <string>
#include <vector>

#include "common/numbers/vector2.h"
#include "simulation/elements/game_element_info.h"

namespace schema {
class TowerComponent;
class TowerState;
}

namespace Zedoza::Game {

class Player;
struct EnemyInfo;
struct PathEffectInfo;

// What the battle knows of a tower beside the player's record of it.
struct TowerInfo : GameElementInfo {
    enum Flag : Flags {
        DragStart = FirstOwnFlag,  // for one step
        Dragging = DragStart << 1,
        DragEnd = Dragging << 1,  // for one step
        Moved = DragEnd << 1,     // stands elsewhere now
        Merged = Moved << 1,      // took another tower in; for one step
        Merging = Merged << 1,    // was taken in by mergedTowerId
        Fire = Merging << 1,      // for one step
    };

    std::shared_ptr<const Player> player;  // the owner
    std::string towerId;
    Vector2 boardPosition;  // of its placement or merge-board cell
    Vector2 dragPosition;
    bool draggingOverMB = false;
    std::shared_ptr<EnemyInfo> target;
    float fireCooldown = 0;  // seconds
    std::string mergedTowerId;
    float undraggableDur = 0;  // seconds
    std::vector<std::shared_ptr<const PathEffectInfo>> buffEffects;

    // Read from the player's record; null and 0 once the tower has left it.
    const schema::TowerState* State() const;
    const schema::TowerComponent* Component() const;
    std::int32_t TowerEtid() const;
    std::int32_t UpgradeLevel() const;

    // Where it is seen: under the finger while it is dragged.
    Vector2 Position() const { return HasFlag(Dragging) ? dragPosition : boardPosition; }
    void OnFrameEnd() { RemoveFlag(DragStart | DragEnd | Merged | Fire); }
};

}
