/*
 * Prepares texts for rich labels: Literal breaks up tags with a word joiner so that they show as
 * letters, and ToHtml turns the remaining ones into HTML.
 */
#include "common/texts/markup.h"

#include <QRegularExpression>

namespace Zedoza::Markup {

constexpr QChar WordJoiner = u'\u2060';  // has no width, and ends the likeness to a tag

std::string Literal(std::string_view text) {
    if (text.find('<') == text.npos) return std::string(text);
    static const QRegularExpression tagStart("<(?=/?(color|link|strong)\\b)");
    return QString::fromUtf8(text).replace(tagStart, QString('<') + WordJoiner).toStdString();
}

std::string ToHtml(std::string_view markup, bool withLinks) {
    static const QRegularExpression color("&lt;color=(#[[:xdigit:]]{6})&gt;(.*?)&lt;/color&gt;");
    static const QRegularExpression link("&lt;link=(?:&quot;)?([^\\s<>]+?)(?:&quot;)?&gt;(.*?)&lt;/link&gt;");
    // Escaping comes first, so that the HTML added afterwards stays intact and the patterns meet
    // brackets already escaped. The joiners go last, since without them a broken-up tag would
    // match.
    return QString::fromUtf8(markup)
        .toHtmlEscaped()
        .replace('\n', "<br>")
        .replace(QChar::Nbsp, "&nbsp;")  // a label takes the character itself for a space
        .replace(link, withLinks ? "<a href=\"\\1\">\\2</a>" : "\\2")
        .replace(color, "<font color='\\1'>\\2</font>")
        .remove(WordJoiner)
        .toStdString();
}

}
