/*
 * Lays a grid of tiles over the editor's square, finds the cell under a position, and paints the
 * square into one picture. TileGrid works in board units with y growing upward, while cells are
 * numbered row by row from the upper left. ComposeBackground scales each sprite to the cell size
 * once and then places the copies by the tile values in the settings.
 */
#include "devtools/stage_editor/background_tiles.h"

#include <QPainter>
#include <algorithm>
#include <array>

#include "common/numbers/integer.h"
#include "common/texts/qt_text.h"
#include "presentation/pictures/svg_image.h"
#include "runtime/resources.h"

namespace Zedoza::Game {

static int CellsToCover(float cellSize) {
    // One cell to spare, then raised to an even count so that equally many cells lie on both sides
    // of the middle. A quotient of 7.2 gives 9 and then 10; 6.5 gives 8, which stays.
    const int cells = static_cast<int>(std::ceil(EditorConfig::Extent / cellSize)) + 1;
    return cells + cells % 2;
}

TileGrid::TileGrid(const EditorConfig& config)
    : cellSize(config.gridCellSize),
      offset(config.gridOffset),
      columns(CellsToCover(cellSize.x)),
      rows(CellsToCover(cellSize.y)) {}

int TileGrid::IndexAt(Vector2 position) const {
    const Vector2 corner = UpperLeftOf(0);
    // Taking off half a cell makes rounding pick the cell that contains the position. With cells
    // 100 wide, a point 130 right of the corner gives 0.8, so column 1.
    const int column = RoundToInt((position.x - corner.x - cellSize.x / 2) / cellSize.x);
    const int row = RoundToInt((corner.y - position.y - cellSize.y / 2) / cellSize.y);
    return column >= 0 && column < columns && row >= 0 && row < rows ? column + row * columns : -1;
}

Vector2 TileGrid::UpperLeftOf(int index) const {
    // Whole-number arithmetic until the cell size comes in. In a grid of 4 by 4, index 5 is column
    // 1, row 1, and its corner lies one cell left of and one above the offset.
    return offset +
           Vector2{(index % columns - columns / 2) * cellSize.x, (rows / 2 - index / columns) * cellSize.y};
}

std::vector<QImage> LoadTileSprites() {
    std::vector<QImage> sprites;
    for (const std::string& path : ListResources("Art/Tiles", ".svg"))
        sprites.push_back(RenderSvg(ToQt(FindResource(path, ".svg").value().string()), 2));
    return sprites;
}

// The pixels from the first to before the second; at least one, where the picture grows.
static std::pair<int, int> BoxOf(int pixel, int oldLength, int newLength) {
    const float ratio = static_cast<float>(oldLength) / static_cast<float>(newLength);
    // Shrinking 4 pixels to 2, pixel 1 stands for 2 up to 4. Growing 2 to 4, pixel 3 would start
    // at 1.5 and is held to 1, the last one there is.
    const int first = std::min(RoundToInt(pixel * ratio), oldLength - 1);
    return {first, std::clamp(RoundToInt((pixel + 1) * ratio), first + 1, oldLength)};
}

QImage ScaleByBoxes(const QImage& picture, QSize size) {
    // This format has four bytes a pixel in a fixed order, which lets byte % 4 below name the
    // channel.
    const QImage source = picture.convertToFormat(QImage::Format_RGBA8888);
    QImage scaled(size, QImage::Format_RGBA8888);
    for (int y = 0; y < size.height(); ++y)
        for (int x = 0; x < size.width(); ++x) {
            const auto [left, right] = BoxOf(x, source.width(), size.width());
            const auto [top, bottom] = BoxOf(y, source.height(), size.height());
            std::array<float, 4> sums{};
            for (int row = top; row < bottom; ++row)
                for (int byte = 4 * left; byte < 4 * right; ++byte)
                    sums[byte % 4] += source.scanLine(row)[byte];
            for (int channel = 0; channel < 4; ++channel)
                scaled.scanLine(y)[4 * x + channel] =
                    RoundToInt(sums[channel] / ((right - left) * (bottom - top)));
        }
    return scaled;
}

QImage ComposeBackground(const StageEditorData& settings, const std::vector<QImage>& tileSprites) {
    constexpr int Side = EditorConfig::Extent;
    const TileGrid grid(settings.bkgEditorConfig);
    const QSize tile(grid.cellSize.x, grid.cellSize.y);
    std::vector<QImage> scaled;
    for (const QImage& sprite : tileSprites) scaled.push_back(ScaleByBoxes(sprite, tile));

    // What the whole grid has too much is cut off evenly, counting from the lower left.
    const QSize spare(RoundToInt(grid.cellSize.x * grid.columns) - Side,
                      RoundToInt(grid.cellSize.y * grid.rows) - Side);
    // With 101 units too many in height and no offset, 51 are cut at the top and 50 at the bottom.
    // The offset's y is negated because the picture's y grows downward.
    const QPoint corner(static_cast<int>(grid.offset.x) - spare.width() / 2,
                        -static_cast<int>(grid.offset.y) - (spare.height() - spare.height() / 2));

    QImage picture(Side, Side, QImage::Format_RGB32);
    picture.fill(Qt::black);
    QPainter painter(&picture);
    // The settings must hold a tile value for each cell of the grid, and each value must be an
    // index into the sprites.
    for (int index = 0; index < grid.Count(); ++index)
        painter.drawImage(
            corner + QPoint(index % grid.columns * tile.width(), index / grid.columns * tile.height()),
            scaled.at(settings.editorTiles.at(index)));
    return picture;
}

}
