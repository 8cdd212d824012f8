/*
 * Finds the English texts that a translated label may stand for, by turning the baked phrases of
 * the picture language into patterns and matching the label against them. ReadPhrases pairs both
 * languages by sheet and key, once per run. BackTranslations then tries the phrases in order,
 * fills their placeholders by calling itself, and remembers its answers.
 */
#include "ui/back_translation.h"

#include <QLocale>
#include <QRegularExpression>
#include <algorithm>
#include <map>

#include "common/texts/qt_text.h"
#include "runtime/texts/baked_texts.h"

namespace Zedoza::Game {

namespace {

struct Phrase {
    QRegularExpression translated;  // a group for each placeholder
    QStringList placeholders;
    QString english;
    qsizetype letters;
};

QString WithoutMarks(const std::string& text) {
    static const QRegularExpression mark("<[^>]*>");
    return ToQt(text).remove(mark).replace("&nbsp;", "\u00a0");
}

std::vector<Phrase> ReadPhrases() {
    // Searches text that has been escaped already, where "{price}" reads "\{price\}".
    static const QRegularExpression placeholder(R"(\\\{(\w+)\\\})");
    const auto english = ReadAllBakedTexts();
    const auto texts =
        ReadAllBakedTexts("Localization/" + ToQt(PictureLocale()).replace('_', '-').toStdString());
    std::vector<Phrase> phrases;
    for (const auto& [name, sheet] : texts->sheets())
        for (const auto& [key, text] : sheet.phrases()) {
            const auto& originals = english->sheets().at(name).phrases();
            if (!originals.contains(key)) continue;
            QString pattern = QRegularExpression::escape(WithoutMarks(text));
            const QString words = QString(pattern).remove(placeholder);
            const qsizetype letters = std::ranges::count_if(words, [](QChar c) { return c.isLetter(); });
            if (letters == 0) continue;  // "{price}/{period}" would take every fraction for a price
            QStringList names;
            for (const auto& match : placeholder.globalMatch(pattern)) names += "{" + match.captured(1) + "}";
            // Escaping has put a backslash before each space. A space in the phrase may be a
            // no-break space on the label, so both are accepted.
            pattern.replace("\\ ", "[ \u00a0]");
            phrases.push_back({QRegularExpression("^" + pattern.replace(placeholder, "(.+)") + "$"), names,
                               WithoutMarks(originals.at(key)), letters});
        }
    // The closest match first.
    std::ranges::sort(phrases, std::greater{},
                      [](const Phrase& p) { return std::tie(p.letters, p.english); });
    return phrases;
}

std::string WithEnglishNumbers(QString text) {
    const QLocale locale(PictureLocale().c_str());
    // Only a sign between two digits is changed, and each just once: in Brazilian Portuguese
    // "1.234,5" becomes "1,234.5".
    for (qsizetype i = 1; i + 1 < text.size(); ++i) {
        if (!text[i - 1].isDigit() || !text[i + 1].isDigit()) continue;
        if (text[i] == locale.groupSeparator()) text[i] = ',';
        else if (text[i] == locale.decimalPoint()) text[i] = '.';
    }
    return text.toStdString();
}

}

std::string PictureLocale() {
    static const std::string locale = qEnvironmentVariable("GORVIN_PICTURE_LOCALE").toStdString();
    return locale;
}

std::vector<std::string> BackTranslations(const std::string& text) {
    if (PictureLocale().empty() || text.empty()) return {text};
    static const std::vector<Phrase> phrases = ReadPhrases();
    static std::map<std::string, std::vector<std::string>> known;
    if (known.contains(text)) return known[text];

    std::vector<std::string> texts;
    for (const Phrase& phrase : phrases) {
        const QRegularExpressionMatch match = phrase.translated.match(WithoutMarks(text));
        if (!match.hasMatch()) continue;
        QString english = phrase.english;
        // Group 0 is the whole match, so the count starts at 1. The recursion ends because a
        // phrase has at least one letter outside its placeholders, which makes the captured part
        // shorter than the text. Its best translation comes first.
        for (int group = 0; const QString& name : phrase.placeholders)
            english.replace(name, BackTranslations(match.captured(++group).toStdString())[0].c_str());
        texts.push_back(english.toStdString());
    }
    texts.push_back(WithEnglishNumbers(ToQt(text)));
    texts.push_back(text);
    return known[text] = texts;
}

}
