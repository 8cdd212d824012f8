/*
 * Builds a locale's texts from a copy of the English set, replacing each phrase for which a
 * fitting translation is offered. Both sets are matched by sheet and then by key. Every offer is
 * taken out of a working copy once its key comes up, so what remains there at the end has no
 * English counterpart. Missing, unfit and unused phrases go into the report for the translator.
 */
#include "content/build/translation_compiler.h"

#include <QRegularExpression>
#include <set>

#include "common/texts/qt_text.h"
#include "common/texts/text.h"

namespace Zedoza::Game {

using Phrases = std::map<std::string, std::string>;

static Phrases PhrasesOf(const schema::LocalizationSet& texts, const std::string& sheet) {
    const auto found = texts.sheets().find(sheet);
    if (found == texts.sheets().end()) return {};
    return {found->second.phrases().begin(), found->second.phrases().end()};
}

// Being a set, it ignores order and repetition, so a translation may move {wave} within the
// sentence. Tags are compared with all they contain: a link with another attribute doesn't fit.
static std::set<QString> PlaceholdersOf(const std::string& text) {
    static const QRegularExpression placeholder(R"(\{\w+\}|</?(strong|link)[^>]*>)");
    std::set<QString> all;
    for (const auto& match : placeholder.globalMatch(ToQt(text))) all.insert(match.captured());
    return all;
}

// Russian ends no line with a preposition or a conjunction, and begins none with a particle or a dash.
static std::string HoldSmallWords(const std::string& text) {
    // Unicode properties make \w cover Cyrillic. Without them the last letter of "много" would
    // pass for the preposition "о". The hyphen in the lookbehind leaves out the "за" of "из-за".
    static const QRegularExpression before(
        "(?<![\\w-])(а|в|во|до|за|и|из|к|ко|на|не|ни|но|о|об|от|по|с|со|у) (?=\\S)",
        QRegularExpression::CaseInsensitiveOption | QRegularExpression::UseUnicodePropertiesOption);
    static const QRegularExpression after("(?<=\\S) (бы|же|ли|—)(?![\\w-])",
                                          QRegularExpression::UseUnicodePropertiesOption);
    return ToQt(text).replace(before, "\\1\u00a0").replace(after, "\u00a0\\1").toStdString();
}

Translation CompileTranslation(const std::string& locale, const schema::LocalizationSet& translated,
                               const schema::LocalizationSet& english) {
    schema::LocalizationSet texts = english;
    texts.set_locale(locale);
    std::set<std::string> gaps;
    for (auto& [sheet, compiled] : *texts.mutable_sheets()) {
        Phrases offered = PhrasesOf(translated, sheet);
        for (auto& [key, text] : *compiled.mutable_phrases()) {
            texts.set_total_phrases(texts.total_phrases() + 1);
            // Extracting also marks the key as used; the loop below reports what is left.
            const auto offer = offered.extract(key);
            if (offer && PlaceholdersOf(offer.mapped()) == PlaceholdersOf(text)) {
                text = HoldSmallWords(offer.mapped());
                texts.set_translated_phrases(texts.translated_phrases() + 1);
            } else {
                gaps.insert(Text(sheet, offer ? " unfit " : " missing ", key, "=", text, "\n"));
            }
        }
        for (const auto& [key, text] : offered) gaps.insert(Text(sheet, " unused ", key, "\n"));
    }
    // The gaps come out of the set sorted, so the same input gives the same report.
    Translation translation{.texts = std::move(texts)};
    for (const std::string& gap : gaps) translation.gaps += gap;
    return translation;
}

}
