#include "social/team_chat/emoji_painter.h"

#include <QGlyphRun>
#include <QPainter>
#include <QRawFont>
#include <QTextLayout>
#include <algorithm>

#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

static const QmlType<EmojiPainter> registered;

// Fonts differ in what they draw in colours, so any other symbol counts as well.
static bool HoldsEmoji(const QString& text) {
    return std::ranges::any_of(
        text, [](QChar unit) { return unit.isHighSurrogate() || unit.category() == QChar::Symbol_Other; });
}

EmojiPainter::EmojiPainter() {
    setFlag(ItemHasContents, false);
    // By itself Qt only stretches the picture when a window grows.
    connect(this, &EmojiPainter::textureSizeChanged, this, &EmojiPainter::polish);
}

void EmojiPainter::SetText(const QString& text) {
    text_ = text;
    polish();
}

void EmojiPainter::updatePolish() {
    const bool paints = HoldsEmoji(text_);
    QQuickItem& label = *parentItem();
    // An update reaches only an item with contents. Of one that then has none it clears the drawing.
    for (QQuickItem* item : {&label, static_cast<QQuickItem*>(this)}) {
        item->setFlag(ItemHasContents);
        item->update();
        item->setFlag(ItemHasContents, paints == (item == this));
    }
}

void EmojiPainter::paint(QPainter* painter) {
    QTextLayout layout(QString(text_).replace('\n', QChar::LineSeparator), font_);
    QTextOption option;
    option.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
    option.setUseDesignMetrics(true);
    layout.setTextOption(option);
    layout.beginLayout();
    double top = 0;
    for (QTextLine line = layout.createLine(); line.isValid(); line = layout.createLine()) {
        line.setLineWidth(width());
        line.setPosition({0, top});
        top += line.height();
    }
    layout.endLayout();
    painter->setPen(color_);
    // In the size that shows: where a font has no bold cut Qt thickens its letters, but by their size before
    // any scaling.
    const double scale = painter->transform().m11();  // rounding changes a line's height more
    painter->resetTransform();
    for (QGlyphRun run : layout.glyphRuns()) {
        QRawFont font = run.rawFont();
        font.setPixelSize(scale * font.pixelSize());
        run.setRawFont(font);
        QList<QPointF> positions = run.positions();
        for (QPointF& position : positions) position *= scale;
        run.setPositions(positions);
        painter->drawGlyphRun({}, run);
    }
}

}

#include "moc_emoji_painter.cpp"
