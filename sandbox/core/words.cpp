/*
 * Measures, cleans, compares and censors what players write, going through QString wherever
 * characters matter, so that length, case and spaces follow Unicode and not bytes.
 */
#include "sandbox/core/words.h"

#include <QRegularExpression>
#include <QString>

#include "common/texts/qt_text.h"

namespace Zedoza::Sandbox::Words {

int Length(const std::string& text) { return int(ToQt(text).size()); }

std::string Trimmed(const std::string& text) { return ToQt(text).trimmed().toStdString(); }

std::string AsName(const std::string& text) {
    // Joiners shape the letters between which they stand, and some emoji.
    static const QRegularExpression unseen(
        R"((?!\s)\p{Cc}|(?![\x{200C}\x{200D}])\p{Cf}|[\x{34F}\x{115F}\x{1160}\x{2800}\x{3164}\x{FFA0}])"
        R"(|(?<![\p{L}\p{M}\p{S}])[\x{200C}\x{200D}]+|[\x{200C}\x{200D}]+(?![\p{L}\p{S}]))");
    // The pattern spares tabs and line breaks so that simplified() can make them spaces: two lines
    // "a" and "b" become "a b", not "ab".
    return ToQt(text).remove(unseen).simplified().toStdString();
}

std::string Folded(const std::string& text) { return ToQt(text).toCaseFolded().toStdString(); }

// "Ann" stays as it is, while "A#b" with id 7 becomes "A#b#7".
std::string Suffixed(const std::string& name, std::int64_t id) {
    return name.find('#') == name.npos ? name : name + "#" + std::to_string(id);
}

// Enough to see a refusal; a real service keeps a longer list.
std::string Censored(const std::string& text) {
    // The word boundary stands only in front: "damned" becomes "***" as a whole, and "goddamn"
    // stays.
    const QRegularExpression profanity(R"(\b(damn|crap|idiot)\w*)",
                                       QRegularExpression::CaseInsensitiveOption);
    QString words = ToQt(text);
    return words.contains(profanity) ? words.replace(profanity, "***").toStdString() : text;
}

}
