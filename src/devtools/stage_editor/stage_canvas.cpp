/*
 * Draws the stage that the editor holds and passes the mouse on to it in board units. Both
 * directions rest on BoardToItem: painting applies it, and mouse positions go through its inverse.
 * A press stores its place in pressedAt_, moves are held back until they leave it far enough, and
 * the release is passed on in either case. What is drawn depends on the editor's current mode, and
 * later layers cover earlier ones.
 */
#include "devtools/stage_editor/stage_canvas.h"

#include <QPainter>

#include "core/game_window.h"
#include "devtools/stage_editor/background_tiles.h"
#include "devtools/stage_editor/path_drawing.h"
#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

using Editing = StageEditor::Editing;

static const QmlType<StageCanvas> registered;

// Board units. Path and placements are as wide as in the battle.
constexpr float GridLineSize = 4;
constexpr float PathThickness = 156;
constexpr float PlacementRadius = 88;
constexpr float BoardPadding = 5;
constexpr int HandleTextSize = 48;

constexpr double DragDistance = 4;  // pixels; a click may tremble by less

// While drawing, y grows downward.
static QPointF Drawn(Vector2 position) { return {position.x, -position.y}; }

static QRectF Around(QPointF middle, QSizeF size) {
    return {middle - QPointF(size.width(), size.height()) / 2, size};
}

StageCanvas::StageCanvas() {
    // A Qt Quick item receives neither mouse buttons nor hover events until it asks for them. The
    // right button is needed for its own kind of click.
    setAcceptedMouseButtons(Qt::LeftButton | Qt::RightButton);
    setAcceptHoverEvents(true);
}

QTransform StageCanvas::BoardToItem() const {
    // The height alone sets the scale, so the square fills it from top to bottom and a wide item
    // shows more at the sides.
    const double scale = height() / EditorConfig::Extent;
    // A point is scaled first and moved afterward, which puts the board's origin in the middle: at
    // (400, 200) in an item of 800 by 400.
    return QTransform::fromTranslate(width() / 2, height() / 2).scale(scale, scale);
}

QPointF StageCanvas::FromBoard(Vector2 position) const { return BoardToItem().map(Drawn(position)); }

// In whole units: a pixel is several.
Vector2 StageCanvas::ToBoard(QPointF position) const {
    // toPoint rounds to the nearest whole unit; the sign of y is turned back below, as Drawn had
    // turned it.
    const QPoint drawn = BoardToItem().inverted().map(position).toPoint();
    return {static_cast<float>(drawn.x()), static_cast<float>(-drawn.y())};
}

// --- The mouse ---------------------------------------------------------------------------------------------

void StageCanvas::hoverMoveEvent(QHoverEvent* event) {
    if (!Editor) return;
    const int before = Editor->HoverHandleIndex();
    Editor->OnHover(ToBoard(event->position()));
    // Hovering changes nothing but a handle's color, so a repaint is needed only when another
    // handle is hit.
    if (Editor->HoverHandleIndex() != before) update();
}

void StageCanvas::mousePressEvent(QMouseEvent* event) {
    // An ignored press also keeps the following moves and the release from this item. Those
    // handlers use Editor without a check and rely on this.
    if (!Editor) return event->ignore();
    forceActiveFocus();  // a number that is being typed counts now
    using enum StageEditor::Click;
    const bool isShifted = event->modifiers() & Qt::ShiftModifier;
    // The right button takes precedence: with Shift held it still counts as Right.
    Editor->OnPointerDown(ToBoard(event->position()), event->button() == Qt::RightButton ? Right
                                                      : isShifted                        ? WithShift
                                                                                         : Left);
    pressedAt_ = event->scenePosition();
}

void StageCanvas::mouseMoveEvent(QMouseEvent* event) {
    // A move of 3 pixels is dropped, one of 5 starts the drag. Clearing pressedAt_ afterward lets
    // the drag go on even when the pointer comes back to where it began.
    if (pressedAt_ && QLineF(*pressedAt_, event->scenePosition()).length() < DragDistance) return;
    pressedAt_.reset();
    Editor->OnDrag(ToBoard(event->position()));
    emit edited();
}

void StageCanvas::mouseReleaseEvent(QMouseEvent* event) {
    Editor->OnPointerUp(ToBoard(event->position()));
    // Sent after a plain click too, since the press or the release may have changed the stage.
    emit edited();
}

// --- Drawing -----------------------------------------------------------------------------------------------

void StageCanvas::paint(QPainter* painter) {
    if (!Editor) return;
    painter->setRenderHint(QPainter::SmoothPixmapTransform);
    // Combined with the transform that the painter already has, which replacing it would lose.
    painter->setTransform(BoardToItem(), true);
    // The visible part in drawn board units. Tiles, side strips and grid lines are limited by it.
    const QRectF sight = BoardToItem().inverted().mapRect(boundingRect());
    const bool isPainting = Editor->CurEditing() == Editing::Background;

    // In background mode the tiles come straight from the settings, so a newly painted one shows
    // at once. Otherwise the finished picture is drawn around the origin.
    if (isPainting) DrawTiles(*painter, sight);
    else painter->drawImage(Around({}, Ground.size()), Ground);
    const double edge = GameWindow::DesignWidth / 2;
    // Covers what lies beyond the design width on the left and right. It is drawn after the ground
    // but before grid, path and handles, which stay visible there.
    painter->fillRect(QRectF(sight.topLeft(), QPointF(-edge, sight.bottom())), offScreenColor_);
    painter->fillRect(QRectF(QPointF(edge, sight.top()), sight.bottomRight()), offScreenColor_);

    // Turned on only after the tiles, whose touching edges would otherwise blend with what is
    // behind them and show as seams.
    painter->setRenderHint(QPainter::Antialiasing);
    DrawGridLines(*painter, sight);
    UILine line{.thickness = PathThickness};
    line.SetPoints(GetPathLinePoints(Editor->Stage().path));
    line.Draw(*painter, pathLineColor_);
    for (const StageData::MergeBoard& board : Editor->Stage().mergeBoards) PlaceMergeBoard(*painter, board);
    if (isPainting) return;

    // Where handles overlap, the later kind lies on top.
    PlaceHandles(*painter, Editing::Path, handlePathNormalColor_);
    PlaceHandles(*painter, Editing::TowerPlacements, handleTowerNormalColor_);
    PlaceHandles(*painter, Editing::MergeBoard, handleMBNormalColor_);
}

void StageCanvas::DrawTiles(QPainter& painter, const QRectF& sight) const {
    const StageEditorData& settings = Editor->Settings();
    const TileGrid grid(settings.bkgEditorConfig);
    // Cells out of sight are skipped but still counted, because the index also selects the tile
    // value.
    for (int index = 0; index < grid.Count(); ++index)
        if (const QRectF cell(Drawn(grid.UpperLeftOf(index)), QSizeF(grid.cellSize.x, grid.cellSize.y));
            cell.intersects(sight))
            painter.drawImage(cell, TileSprites.at(settings.editorTiles[index]));
}

void StageCanvas::DrawGridLines(QPainter& painter, const QRectF& sight) const {
    const auto& [cell, offset] = Editor->StageEditorConfig();
    const QPointF middle = Drawn(offset);
    const auto drawRun = [&](double from, double to, double origin, double step, const auto& lineAt) {
        // k counts lines from the origin, so k == 0 is the middle one whatever part is in sight.
        // From -250 with origin 0 and step 100 it starts at -2, drawing at -200. The step must be
        // above 0.
        for (double k = std::ceil((from - origin) / step); origin + k * step <= to; ++k) {
            painter.setPen(QPen(k == 0 ? middleGridLineColor_ : gridLineColor_, GridLineSize));
            painter.drawLine(lineAt(origin + k * step));
        }
    };
    drawRun(sight.left(), sight.right(), middle.x(), cell.x,
            [&](double x) { return QLineF(x, sight.top(), x, sight.bottom()); });
    drawRun(sight.top(), sight.bottom(), middle.y(), cell.y,
            [&](double y) { return QLineF(sight.left(), y, sight.right(), y); });
}

void StageCanvas::PlaceMergeBoard(QPainter& painter, const StageData::MergeBoard& board) const {
    const QRectF area =
        Around(Drawn(board.position), {board.cols * board.cellSize.x, board.rows * board.cellSize.y});
    painter.fillRect(area, mergeBoardBkgColor_);
    // One padding is taken off first, as each cell has its gap only at the left and top. An area
    // 405 wide with 4 columns has a pitch of 100: cells are 95 wide, and the last leaves 5 at the
    // right edge.
    const QSizeF pitch((area.width() - BoardPadding) / board.cols,
                       (area.height() - BoardPadding) / board.rows);
    for (int row = 0; row < board.rows; ++row)
        for (int col = 0; col < board.cols; ++col)
            painter.fillRect(
                QRectF(area.topLeft() + QPointF(col * pitch.width(), row * pitch.height()), pitch)
                    .adjusted(BoardPadding, BoardPadding, 0, 0),
                mergeBoardCellColor_);
}

void StageCanvas::PlaceHandles(QPainter& painter, Editing editing, const QColor& normalColor) const {
    QFont font(textFamily_);
    // Measured in board units because the painter is scaled, so the numbers grow and shrink with
    // the markers.
    font.setPixelSize(HandleTextSize);
    font.setBold(true);
    painter.setFont(font);

    // The editor's hover and selection indices refer to the kind being edited; without this test
    // the same index would light up in the other kinds too.
    const bool isCurrent = editing == Editor->CurEditing();
    const std::vector<Vector2> handles = Editor->Handles(editing);
    for (int index = 0; index < std::ssize(handles); ++index) {
        const QRectF marker =
            Around(Drawn(handles[index]), {StageEditor::HandleSize, StageEditor::HandleSize});
        // The ring shows the placement's extent and is drawn first, so that the marker lies over
        // it.
        if (editing == Editing::TowerPlacements) {
            painter.setPen(QPen(normalColor, GridLineSize));
            painter.setBrush(Qt::NoBrush);
            painter.drawEllipse(marker.center(), PlacementRadius, PlacementRadius);
        }
        QColor color = normalColor;
        if (isCurrent && index == Editor->HoverHandleIndex()) color = handleHoverColor_;
        // Tested after the hover, so a handle that is both selected and hovered shows the selected
        // color.
        if (isCurrent && index == Editor->SelectedHandleIndex()) color = handleSelectedColor_;
        painter.setPen(QPen(handleTextColor_, GridLineSize));
        painter.setBrush(color);
        painter.drawRoundedRect(marker, 16, 16);
        painter.drawText(marker, Qt::AlignCenter, QString::number(index + 1));
    }
}

}

#include "moc_stage_canvas.cpp"
