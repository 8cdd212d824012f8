#include "ui/texts/even_lines.h"

#include <QTextDocument>
#include <QTextLayout>

#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

static const QmlType<EvenLines> registered;

// Whoever reads more lines than these doesn't look at their ends.
constexpr int MostLines = 6;
constexpr int Steps = 7;

// Too many, if a word is longer than a line.
static int CountLines(QTextLayout& layout, double width) {
    int lines = 0;
    layout.beginLayout();
    for (QTextLine line = layout.createLine(); line.isValid() && lines <= MostLines;
         line = layout.createLine()) {
        line.setLineWidth(width);
        lines = line.naturalTextWidth() > width ? MostLines + 1 : lines + 1;
    }
    layout.endLayout();
    return lines;
}

static QString WordsOf(const QString& html) {
    QTextDocument document;
    document.setHtml(html);
    return document.toRawText();  // the plain text would lose the spaces that hold words together
}

double EvenLines::Spare(const QString& text, bool isHtml, const QFont& font, double width, int mostLines) {
    if (text.isEmpty() || width <= 0) return 0;
    QString words = isHtml ? WordsOf(text) : text;
    QTextLayout layout(words.replace('\n', QChar::LineSeparator), font);
    QTextOption option;
    option.setWrapMode(QTextOption::WordWrap);
    option.setUseDesignMetrics(true);  // as a Text of Qt Quick does
    layout.setTextOption(option);

    const int count = CountLines(layout, width);
    if (count < 2 || count > std::min(mostLines, MostLines)) return 0;
    double tooNarrow = 0, wideEnough = width;
    for (int step = 0; step < Steps; ++step) {
        const double middle = (tooNarrow + wideEnough) / 2;
        (CountLines(layout, middle) > count ? tooNarrow : wideEnough) = middle;
    }
    return width - wideEnough;
}

}

#include "moc_even_lines.cpp"
