#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "common/numbers/vector2.h"

namespace schema {
class StageComponent;
}

namespace Zedoza::Game {

class Player;

// A piece of the path: a straight line or a quarter circle.
struct PathPointInfo {
    Vector2 startPosition;
    Vector2 endPosition;
    bool circle = false;
    bool flipCircle = false;  // its centre is (end x, start y), else (start x, end y)
    float pathStart = 0;      // distances along the whole path
    float pathEnd = 0;
};

struct PathInfo {
    float pathLength = 0;
    std::vector<PathPointInfo> pathPointInfos;

    // The piece at that distance, searched from a likely one; -1 off the path.
    std::int32_t FindPathPointByLength(std::int32_t startIndex, float length) const;
    // The distance is kept within the path. The index remembers the piece for the next search.
    Vector2 GetPathPosition(float distanceAlongPath, std::int32_t& pathPointIndex) const;
    Vector2 GetPathPosition(float distanceAlongPath) const;
};

struct TowerPlacementInfo {
    Vector2 position;
};

struct MergeBoardInfo {
    Vector2 position;  // its centre
    Vector2 size;

    bool Contains(Vector2 point) const;
};

struct MergeBoardCellInfo {
    Vector2 position;  // its centre
    Vector2 size;
    bool active = false;  // the player owned it when the battle began
};

// A participant with the stage it plays.
struct PlayerInfo {
    std::int64_t playerId = 0;
    std::shared_ptr<Player> player;
    const schema::StageComponent* stage = nullptr;  // never null in a battle
    PathInfo pathInfo;
    std::vector<TowerPlacementInfo> towerPlacementInfos;  // like the player's tower_placement_states
};

}
