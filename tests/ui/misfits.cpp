/*
 * Finds labels that a player would see cut, too small, hidden or colliding. FindMisfits turns the
 * visible texts among the items into Labels, measured in design units, then asks FaultOf about
 * each one and Overlap about each pair. Both lean on the order of drawing, which the caller's
 * vector carries and Label::place points into.
 */
#include "ui/misfits.h"

#include <QFontMetricsF>
#include <QRegularExpression>
#include <private/qquickrectangle_p.h>
#include <private/qquicktext_p.h>

#include "common/texts/qt_text.h"
#include "runtime/service_locator.h"
#include "runtime/texts/localization.h"
#include "schema/content/localization.pb.h"

namespace Zedoza::Game {

namespace {

constexpr double SmallestLetters = 27;  // design units
constexpr double Slack = 4;
constexpr double LineSlack = 0.3;  // of the size: a line is higher than its letters

// A label on the screen, in design units.
struct Label {
    QQuickText* item;
    QRectF seen;  // around the letters, as far as no list's edge hides them
    // As drawn, after any shrinking to fit and any scaling by the items around it.
    double size;
    // Points into the caller's vector, so that two labels bound the range of items drawn between
    // them. The vector must not change meanwhile.
    QQuickItem* const* place = nullptr;  // in the order of drawing
};

bool IsFaint(const QQuickItem* item) {
    // Opacity passes down to children, so one faint ancestor is enough.
    return item && (item->opacity() < 0.3 || IsFaint(item->parentItem()));
}

QRectF OnScreen(const QQuickItem& item, const QRectF& part, double scale) {
    return QTransform::fromScale(1 / scale, 1 / scale).mapRect(item.mapRectToScene(part));
}

Label Measure(QQuickText& text, double scale) {
    // A text's bounding rectangle goes around its laid out lines, not its width and height, so
    // letters that stick out count too.
    QRectF seen = OnScreen(text, text.boundingRect(), scale);
    for (const QQuickItem* frame = text.parentItem(); frame; frame = frame->parentItem())
        if (frame->clip()) seen &= OnScreen(*frame, frame->boundingRect(), scale);
    // The length of a mapped unit line gives the zoom even where an item is rotated. At a scale of
    // 2 an unzoomed item yields 2 / 2 = 1.
    const double zoom = QLineF(text.mapToScene({0, 0}), text.mapToScene({0, 1})).length() / scale;
    return {&text, seen, zoom * text.fontInfo().property("pixelSize").toNumber()};
}

// Whether all its words are in the sheets. A name or a message may be of any length, and so is cut or broken.
bool IsOurs(const QString& text) {
    if (!ServiceLocator::LocalizationManager) return true;
    static const QRegularExpression noLetters(R"(\P{L}+)");
    // Splitting "50 coins" yields an empty piece before "coins", so the empty word must count as
    // ours.
    QSet<QString> ours{""};
    for (const auto& [name, sheet] : ServiceLocator::LocalizationManager->GetActiveLocSet()->sheets())
        for (const auto& [key, phrase] : sheet.phrases())
            for (const QString& word : ToQt(phrase).toLower().split(noLetters)) ours += word;
    // One unknown word makes the whole text foreign.
    return std::ranges::all_of(text.toLower().split(noLetters),
                               [&](const QString& word) { return ours.contains(word); });
}

bool BreaksAWord(const QQuickText& text) {
    if (text.lineCount() < 2 || text.textFormat() != QQuickText::PlainText) return false;
    QFont font = text.font();
    // The words are measured at the size drawn, which may be smaller than the one the font asks
    // for.
    font.setPixelSize(text.fontInfo().property("pixelSize").toInt());
    // Lines may end at these characters, so a piece between them that is wider than the label must
    // have been split inside.
    return std::ranges::any_of(text.text().split(QRegularExpression("[ \n/-]")), [&](const QString& word) {
        return QFontMetricsF(font).horizontalAdvance(word) > text.width() + 1;
    });
}

bool IsBacking(const QQuickItem* item) {
    const auto* plate = qobject_cast<const QQuickRectangle*>(item);
    return plate && plate->color().alphaF() > 0.5 && !IsFaint(plate);
}

bool LeavesItsBacking(const Label& label, double scale) {
    // The nearest plate counts, however many plain items lie between. Without one there is nothing
    // to leave.
    const QQuickItem* backing = label.item->parentItem();
    while (backing && !IsBacking(backing)) backing = backing->parentItem();
    if (!backing) return false;
    // For letters of size 30 this allows 4 units sideways and 9 up and down, since the line's
    // empty space may stick out where its letters don't.
    const QMarginsF slack(Slack, LineSlack * label.size, Slack, LineSlack * label.size);
    return !(OnScreen(*backing, backing->boundingRect(), scale) + slack).contains(label.seen);
}

// As buttons in a row do that can't shrink.
bool WidensItsLayout(const QQuickItem* item) {
    const QQuickItem* parent = item->parentItem();
    if (!parent) return false;
    constexpr double margins = 48;
    // Climbs to the root, as a label may sit inside the button that overflows. In a layout 100
    // wide an item may reach to 148.
    return (parent->inherits("QQuickLayout") && item->x() + item->width() > parent->width() + margins) ||
           WidensItsLayout(parent);
}

// Names only the first fault that applies, so the order decides what a label with several is
// called. A cut name from a player passes the first check but still faces those on size and place.
const char* FaultOf(const Label& label, double scale, int notch) {
    const QQuickText& text = *label.item;
    if (text.truncated() && IsOurs(text.text())) return "cut";
    if (text.contentWidth() > text.width() + Slack) return "too wide";
    if (BreaksAWord(text) && IsOurs(text.text())) return "broken word";
    if (label.size < SmallestLetters) return "tiny";
    if (label.seen.top() < notch) return "under the notch";
    if (LeavesItsBacking(label, scale)) return "beyond its backing";
    if (WidensItsLayout(&text)) return "beyond its layout";
    return nullptr;
}

// Unless a plate lies between them, as a speech bubble's does.
bool Overlap(const Label& below, const Label& above, double scale) {
    const QRectF shared = below.seen & above.seen;
    // Two labels of size 30 must share at least 18 units of height to count.
    if (shared.width() < Slack || shared.height() < LineSlack * (below.size + above.size)) return false;
    // The range starts at the lower label itself, which is no rectangle and so never a backing.
    // The plate need only cover the middle of the shared part.
    return std::none_of(below.place, above.place, [&](const QQuickItem* item) {
        return IsBacking(item) && OnScreen(*item, item->boundingRect(), scale).contains(shared.center());
    });
}

}

QStringList FindMisfits(const std::vector<QQuickItem*>& items, double scale, int notch) {
    std::vector<Label> labels;
    for (QQuickItem* const& item : items) {
        auto* text = qobject_cast<QQuickText*>(item);
        // A text inside another text is taken for its edge and would otherwise overlap it.
        const bool isEdge = qobject_cast<QQuickText*>(item->parentItem());
        if (!text || isEdge || text->text().isEmpty() || IsFaint(text)) continue;
        Label label = Measure(*text, scale);
        // The loop variable is a reference, so this is the address of the vector's own element; a
        // copy's would be useless to Overlap.
        label.place = &item;
        if (!label.seen.isEmpty()) labels.push_back(label);
    }

    const auto words = [](const Label& label) { return label.item->text().left(60).simplified(); };
    QStringList misfits;
    for (const Label& label : labels) {
        if (const char* fault = FaultOf(label, scale, notch)) misfits += fault + (": " + words(label));
        // Labels keep the order of drawing, so those before this one lie below it and each pair is
        // compared once.
        for (const Label* below = labels.data(); below != &label; ++below)
            if (Overlap(*below, label, scale)) misfits += "overlap: " + words(label) + " | " + words(*below);
    }
    return misfits;
}

}
