#include "social/team_chat/emoji_painter.h"

#include <QPainter>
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
    QFont font = font_;
    // Our font is bold all the same. One without a bold cut would be thickened, which blots dense letters.
    font.setWeight(QFont::DemiBold);
    QTextLayout layout(QString(text_).replace('\n', QChar::LineSeparator), font);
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
    layout.draw(painter, {});
}

}

#include "moc_emoji_painter.cpp"
