/*
 * Applies mouse and control input to a stage held in memory. A press notes the handle or tile
 * under it, a drag moves that handle or spreads that tile, and the release creates, selects or
 * removes a handle or steps a tile. curEditing_ decides which list and which grid are meant; the
 * indexes count into that list, so they are reset or shifted when it changes. Handles are looked
 * up and stored with snapped positions, tiles with the raw one.
 */
#include "devtools/stage_editor/stage_editor.h"

#include <algorithm>
#include <utility>

#include "common/texts/text.h"
#include "devtools/stage_editor/background_tiles.h"
#include "devtools/stepped_index.h"

namespace Zedoza::Game {

using enum StageEditor::Editing;

StageEditor::StageEditor(StageData stage, StageEditorData settings, int tileSpriteCount)
    : stage_(std::move(stage)), settings_(std::move(settings)), tileSpriteCount_(tileSpriteCount) {
    // No segment starts at the last point, so its curve flags are cleared; a point added later
    // then continues straight.
    if (!stage_.path.empty()) stage_.path.back() = {stage_.path.back().position};
    for (std::int32_t& tile : settings_.editorTiles)
        if (tile < 0 || tile >= tileSpriteCount_) tile = 0;
}

std::string StageEditor::FindFault() const {
    for (std::size_t i = 1; i < stage_.path.size(); ++i) {
        const Vector2 way = stage_.path[i].position - stage_.path[i - 1].position;
        // A quarter circle's ends lie equally far apart in x and y: (0, 0) to (100, -100) passes,
        // to (100, 80) fails. The tolerance takes up float rounding. The message counts points
        // from 1.
        if (stage_.path[i - 1].circleStart && std::abs(std::abs(way.x) - std::abs(way.y)) > 0.001f)
            return Text("The arc from ", i, " to ", i + 1, " must be as wide as it is high.");
    }
    if (stage_.path.size() < 2) return "The path needs two points.";
    if (stage_.towerPositions.empty()) return "The stage needs a placement.";
    if (stage_.mergeBoards.empty()) return "The stage needs a merge board.";
    return {};
}

void StageEditor::SetEditing(Editing editing) {
    curEditing_ = editing;
    selectedHandleIndex_ = hoverHandleIndex_ = draggingHandleIndex_ = downGridIndex_ = -1;
    if (editing == Background) FitTiles();
}

// --- Handles -----------------------------------------------------------------------------------------------

std::vector<Vector2> StageEditor::Handles(Editing editing) const {
    std::vector<Vector2> positions;
    if (editing == Path)
        for (const PathPoint& point : stage_.path) positions.push_back(point.position);
    if (editing == MergeBoard)
        for (const StageData::MergeBoard& board : stage_.mergeBoards) positions.push_back(board.position);
    return editing == TowerPlacements ? stage_.towerPositions : positions;
}

Vector2& StageEditor::PositionOf(int index) {
    if (curEditing_ == Path) return stage_.path.at(index).position;
    if (curEditing_ == MergeBoard) return stage_.mergeBoards.at(index).position;
    return stage_.towerPositions.at(index);
}

// The later one lies on top.
int StageEditor::TryGetHandle(Vector2 position) const {
    const std::vector<Vector2> handles = Handles(curEditing_);
    int index = static_cast<int>(handles.size()) - 1;
    while (index >= 0 && Distance(handles[index], position) > HandleSize) --index;
    return index;
}

void StageEditor::CreateHandle(Vector2 position) {
    if (curEditing_ == MergeBoard) return;
    if (curEditing_ == Path) stage_.path.push_back({position});
    else stage_.towerPositions.push_back(position);
    selectedHandleIndex_ = static_cast<int>(Handles(curEditing_).size()) - 1;
}

// The segment before a point of the path goes on to the next point, curved as it was.
void StageEditor::RemoveHandle(int index) {
    const auto erase = [index](auto& list) { list.erase(list.begin() + index); };
    if (curEditing_ == Path) erase(stage_.path);
    if (curEditing_ == TowerPlacements) erase(stage_.towerPositions);
    if (curEditing_ == MergeBoard) erase(stage_.mergeBoards);
    // If the last point went, the one before it now ends the path and must lose its curve.
    if (!stage_.path.empty()) stage_.path.back() = {stage_.path.back().position};

    hoverHandleIndex_ = -1;
    // Later handles move down by one: with 4 selected, removing 2 leaves 3. The -1 set here can't
    // pass the next test, as index is not negative.
    if (selectedHandleIndex_ == index) selectedHandleIndex_ = -1;
    if (selectedHandleIndex_ > index) --selectedHandleIndex_;
}

void StageEditor::SetCurve(int pathIndex, bool isCircle, bool isFlipped) {
    PathPoint& point = stage_.path.at(pathIndex);
    point = {point.position, isCircle, isFlipped};
}

void StageEditor::InsertHandleBetween(int hIndex1, int hIndex2) {
    const Vector2 middle = (stage_.path.at(hIndex1).position + stage_.path.at(hIndex2).position) * 0.5f;
    // Half an arc is no quarter circle, so both halves become straight.
    SetCurve(hIndex1, false, false);
    // Inserting before hIndex2 gives the new point that index. Between (0, 0) and (200, 100) the
    // middle is (100, 50), which cells of 75 without an offset snap to (75, 75).
    stage_.path.insert(stage_.path.begin() + hIndex2, {Snapped(middle)});
    selectedHandleIndex_ = hIndex2;
}

void StageEditor::InsertMergeBoard() {
    stage_.mergeBoards.push_back({.rows = 2, .cols = 2, .cellSize = {100, 100}});
    selectedHandleIndex_ = static_cast<int>(stage_.mergeBoards.size()) - 1;
}

void StageEditor::ResizeMergeBoard(int index, int rows, int cols, Vector2 cellSize) {
    constexpr int MostCells = 20;  // to a side
    StageData::MergeBoard& board = stage_.mergeBoards.at(index);
    // Borrows the grid's check for the cell size, with the default offset. A bad size also
    // discards the new rows and columns.
    if (!EditorConfig{.gridCellSize = cellSize}.IsUsable()) return;
    board = {board.position, std::clamp(rows, 1, MostCells), std::clamp(cols, 1, MostCells), cellSize};
}

// --- The mouse ---------------------------------------------------------------------------------------------

void StageEditor::OnPointerDown(Vector2 position, Click click) {
    click_ = click;
    isDragging_ = false;
    hoverHandleIndex_ = -1;
    // Background has no handles and the other modes have no tiles, so at most one of these two
    // indexes is set.
    draggingHandleIndex_ = TryGetHandle(Snapped(position));
    downGridIndex_ = TileAt(position);
}

// No click would find a handle beyond the canvas.
static Vector2 WithinReach(Vector2 position) {
    constexpr float Edge = EditorConfig::Extent / 2;
    return {std::clamp(position.x, -Edge, Edge), std::clamp(position.y, -Edge, Edge)};
}

void StageEditor::OnDrag(Vector2 position) {
    isDragging_ = true;
    // Clamped before it is snapped, so the handle stays on the grid: 1344 with cells of 75 and no
    // offset becomes 18 * 75 = 1350, just past the edge.
    if (draggingHandleIndex_ >= 0) PositionOf(draggingHandleIndex_) = Snapped(WithinReach(position));
    if (const int tile = TileAt(position); tile >= 0 && downGridIndex_ >= 0 && click_ != Click::Right)
        settings_.editorTiles[tile] = settings_.editorTiles[downGridIndex_];
}

void StageEditor::OnPointerUp(Vector2 position) {
    draggingHandleIndex_ = -1;
    // A tile steps if the button comes up on the cell where it went down; the exchange also ends
    // the press.
    if (const int tile = std::exchange(downGridIndex_, -1); tile >= 0 && tile == TileAt(position)) {
        std::int32_t& value = settings_.editorTiles[tile];
        value = SteppedIndex(value, click_ == Click::Right ? -1 : 1, tileSpriteCount_);
    }
    // The exchange stands first so that the flag is reset in Background too. A drag has already
    // done its work, so its release must not select or create a handle.
    if (std::exchange(isDragging_, false) || curEditing_ == Background) return;

    const int hit = TryGetHandle(Snapped(position));
    if (hit < 0) CreateHandle(Snapped(position));
    else if (click_ == Click::WithShift) RemoveHandle(hit);
    else selectedHandleIndex_ = hit;
}

// --- The grids ---------------------------------------------------------------------------------------------

EditorConfig StageEditorData::* StageEditor::ConfigOf(Editing editing) {
    switch (editing) {
        case Path: return &StageEditorData::pathEditorConfig;
        case TowerPlacements: return &StageEditorData::towerEditorConfig;
        case MergeBoard: return &StageEditorData::mbEditorConfig;
        case Background: break;
    }
    return &StageEditorData::bkgEditorConfig;
}

Vector2 StageEditor::Snapped(Vector2 position) const {
    if (!SnapToGrid) return position;
    const auto& [cell, offset] = StageEditorConfig();
    // Rounds to whole cells counted from the offset: with offset 10 and cells of 75, 130 is 1.6
    // cells away and goes to 10 + 2 * 75 = 160.
    return offset + Vector2{std::nearbyint((position.x - offset.x) / cell.x) * cell.x,
                            std::nearbyint((position.y - offset.y) / cell.y) * cell.y};
}

void StageEditor::SetGridCellSize(Vector2 size) {
    if (!EditorConfig{.gridCellSize = size}.IsUsable()) return;
    const Vector2 old = std::exchange((settings_.*ConfigOf(curEditing_)).gridCellSize, size);
    if (curEditing_ == Background) FitTiles();
    if (!AdjustHandlesWithGrid) return;
    // Handles returns a copy in the order that PositionOf counts, so writing doesn't disturb the
    // loop. Going from 75 to 100 moves a handle from 150 to 200, the second line of both grids if
    // the offset is 0.
    for (int i = 0; const Vector2 handle : Handles(curEditing_))
        PositionOf(i++) = {handle.x * size.x / old.x, handle.y * size.y / old.y};
}

void StageEditor::SetGridOffset(Vector2 offset) {
    if (!EditorConfig{.gridOffset = offset}.IsUsable()) return;
    const Vector2 old = std::exchange((settings_.*ConfigOf(curEditing_)).gridOffset, offset);
    if (!AdjustHandlesWithGrid) return;
    for (int i = 0; const Vector2 handle : Handles(curEditing_)) PositionOf(i++) = handle + (offset - old);
}

void StageEditor::FitTiles() {
    const int count = TileGrid(settings_.bkgEditorConfig).Count();
    if (std::ssize(settings_.editorTiles) != count) settings_.editorTiles.assign(count, 0);
}

int StageEditor::TileAt(Vector2 position) const {
    return curEditing_ == Background ? TileGrid(settings_.bkgEditorConfig).IndexAt(position) : -1;
}

}
