#pragma once

#include <QImage>
#include <QRectF>
#include <vector>

#include "devtools/stage_editor/stage_data.h"

// A ground painted from square tiles.
namespace Zedoza::Game {

// Covers the editor's square with a cell to spare; its middle lies at the grid's offset.
struct TileGrid {
    explicit TileGrid(const EditorConfig& config);

    int Count() const { return columns * rows; }
    int IndexAt(Vector2 position) const;  // -1 outside
    Vector2 UpperLeftOf(int index) const;

    Vector2 cellSize, offset;
    int columns, rows;
};

// Those of assets/Art/Tiles in the order of their names, which a tile's value counts in.
std::vector<QImage> LoadTileSprites();

// Each pixel is the average of those that it stands for.
QImage ScaleByBoxes(const QImage& picture, QSize size);

// The editor's square at one pixel a board unit. Black where no tile reaches.
QImage ComposeBackground(const StageEditorData& settings, const std::vector<QImage>& tileSprites);

}
