#pragma once

#include <cstdint>
#include <vector>

#include "common/files/json.h"
#include "common/numbers/vector2.h"

// What the stage editor edits. Reading throws for a value of the wrong shape.
namespace Zedoza::Game {

struct PathPoint {
    Vector2 position;
    bool circleStart = false;  // a quarter circle leads to the next point
    bool flipCircle = false;   // about the other corner
};

// Where a stage's things lie on the board.
struct StageData {
    struct MergeBoard {
        Vector2 position;  // of its middle
        std::int32_t rows = 0;
        std::int32_t cols = 0;
        Vector2 cellSize;
    };

    std::vector<PathPoint> path;
    std::vector<Vector2> towerPositions;
    std::vector<MergeBoard> mergeBoards;

    // From a template's component "stage", and as its three members.
    static StageData FromJson(const Json& stage);
    Json ToJson() const;
};

struct EditorConfig {
    static constexpr float SmallestCell = 10;
    static constexpr float Extent =
        2688;  // of the editor's square, and the most that a cell or an offset may be

    Vector2 gridCellSize{75, 75};
    Vector2 gridOffset;

    bool IsUsable() const;
};

// What only the editor needs of a stage.
struct StageEditorData {
    EditorConfig pathEditorConfig, towerEditorConfig, mbEditorConfig, bkgEditorConfig;
    std::vector<std::int32_t> editorTiles;  // row by row from the upper left

    static StageEditorData FromJson(const Json& document);
    Json ToJson() const;
};

}
