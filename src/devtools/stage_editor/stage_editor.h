#pragma once

#include <string>
#include <vector>

#include "devtools/stage_editor/stage_data.h"

namespace Zedoza::Game {

// What the mouse and the controls do to a stage. Its positions are the board's own. A handle is a point of
// the path, a placement or a merge board, whichever is being edited; indexes count those, and -1 is none.
class StageEditor {
public:
    enum class Editing { Path, TowerPlacements, MergeBoard, Background };
    enum class Click { Left, Right, WithShift };

    static constexpr float HandleSize = 70;  // a marker's width, and how near a click must come

    StageEditor(StageData stage, StageEditorData settings, int tileSpriteCount);

    const StageData& Stage() const { return stage_; }
    const StageEditorData& Settings() const { return settings_; }
    // What would keep the stage from being played as it is drawn; empty if nothing.
    std::string FindFault() const;

    Editing CurEditing() const { return curEditing_; }
    void SetEditing(Editing editing);
    std::vector<Vector2> Handles(Editing editing) const;
    int SelectedHandleIndex() const { return selectedHandleIndex_; }
    int HoverHandleIndex() const { return hoverHandleIndex_; }

    // --- The mouse
    void OnHover(Vector2 position) { hoverHandleIndex_ = TryGetHandle(Snapped(position)); }
    void OnPointerDown(Vector2 position, Click click = Click::Left);
    void OnDrag(Vector2 position);
    void OnPointerUp(Vector2 position);

    // --- The controls
    void SetCurve(int pathIndex, bool isCircle, bool isFlipped);  // of the segment that starts there
    void InsertHandleBetween(int hIndex1, int hIndex2);           // neighbours on the path
    void InsertMergeBoard();
    void ResizeMergeBoard(int index, int rows, int cols, Vector2 cellSize);
    void RemoveHandle(int index);

    // Each kind of handle has a grid of its own. What is no usable grid is ignored.
    const EditorConfig& StageEditorConfig() const { return settings_.*ConfigOf(curEditing_); }
    void SetGridCellSize(Vector2 size);
    void SetGridOffset(Vector2 offset);
    bool SnapToGrid = true;
    bool AdjustHandlesWithGrid = true;

    // Another number of cells than before loses the painting.
    void FitTiles();

private:
    static EditorConfig StageEditorData::* ConfigOf(Editing editing);
    Vector2& PositionOf(int index);
    Vector2 Snapped(Vector2 position) const;
    int TryGetHandle(Vector2 position) const;
    void CreateHandle(Vector2 position);
    int TileAt(Vector2 position) const;

    StageData stage_;
    StageEditorData settings_;
    int tileSpriteCount_;
    Editing curEditing_ = Editing::Path;
    int selectedHandleIndex_ = -1;
    int hoverHandleIndex_ = -1;

    // From the press to the release.
    Click click_ = Click::Left;
    int draggingHandleIndex_ = -1;
    int downGridIndex_ = -1;
    bool isDragging_ = false;
};

}
