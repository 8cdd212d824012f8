/*
 * Turns stage data into the geometry of a battle during Initialize. Each player gets a path and
 * tower placements from their own stage, while the merge boards and their cells come from the
 * active player's stage alone. Towers later refer to cells and placements by index, so the order
 * in which they are added here matters.
 */
#include "simulation/systems/stage_game_system.h"

#include <cmath>
#include <numbers>

#include "player/player.h"
#include "runtime/logging/logger.h"
#include "schema/content/stage.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.StageGameSystem");

// Authored positions and sizes are lists of two; what is missing counts as 0.
static Vector2 GetVector2(const google::protobuf::RepeatedField<float>& values, int from = 0) {
    if (values.size() < from + 2) return {};
    return {values[from], values[from + 1]};
}

PathInfo CreatePath(const schema::StageComponent& stage) {
    PathInfo path;
    for (int i = 1; i < stage.path_size(); ++i) {
        const schema::PathPoint& from = stage.path(i - 1);
        const Vector2 start = GetVector2(from.position());
        const Vector2 end = GetVector2(stage.path(i).position());
        // An arc is as long as a half circle whose diameter is the difference in y: 100 gives
        // about 157, whatever the x values. The flag of the segment's first point decides.
        const float length = from.circle_start() ? std::abs(end.y - start.y) * std::numbers::pi_v<float> / 2
                                                 : Distance(start, end);
        // Each segment starts at the running total of those before it: lengths of 100 and 50 cover
        // 0 to 100 and 100 to 150.
        const float pathStart = path.pathLength;
        path.pathLength += length;
        path.pathPointInfos.push_back(
            {start, end, from.circle_start(), from.flip_circle(), pathStart, path.pathLength});
    }
    return path;
}

void StageGameSystem::Initialize(GameLoopState& state) {
    GameSystem::Initialize(state);
    SetupMergeBoards(*state.ActivePlayerInfo().stage);
    for (PlayerInfo& playerInfo : state.playerInfos) {
        playerInfo.pathInfo = CreatePath(*playerInfo.stage);
        const auto& positions = playerInfo.stage->tower_positions();
        // The list holds x and y in turn, and an odd number at its end is ignored.
        for (int i = 0; i + 1 < positions.size(); i += 2)
            playerInfo.towerPlacementInfos.push_back({GetVector2(positions, i)});
    }
}

void StageGameSystem::SetupMergeBoards(const schema::StageComponent& stage) {
    const int ownedCells = State().ActivePlayer().Record().mb_cell_states_size();
    for (const schema::MergeBoardPlacement& placement : stage.merge_boards()) {
        const Vector2 center = GetVector2(placement.position());
        const Vector2 cellSize = GetVector2(placement.cell_size());
        const Vector2 size{cellSize.x * placement.cols(), cellSize.y * placement.rows()};
        log.Debug("@@@ merge board of ", placement.rows(), " x ", placement.cols(), " cells at ", center.x,
                  ", ", center.y);
        State().mergeBoardInfos.push_back({center, size});

        // Top left, with y pointing up: 3 columns and 2 rows of 10 by 10 cells around (0, 0) start
        // at (-10, 5).
        const Vector2 firstCell = center + Vector2{(cellSize.x - size.x) / 2, (size.y - cellSize.y) / 2};
        for (int row = 0; row < placement.rows(); ++row)
            for (int col = 0; col < placement.cols(); ++col) {
                // Counted across all boards: 8 owned cells on two boards of 6 activate the first
                // board and two cells of the second.
                const bool isActive = std::ssize(State().mbCellInfos) < ownedCells;
                State().mbCellInfos.push_back(
                    {firstCell + Vector2{cellSize.x * col, -cellSize.y * row}, cellSize, isActive});
            }
    }
}

}
