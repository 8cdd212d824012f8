/*
 * Checks and converts texts. The email check goes byte by byte: it measures the local part,
 * expects an @ right behind it and splits the host at its last dot. What depends on characters
 * goes through QString instead, and Reverse builds on the pieces that GraphemeClusters finds.
 */
#include "common/texts/string_extensions.h"

#include <QTextBoundaryFinder>
#include <algorithm>

#include "common/texts/player_locale.h"

namespace Zedoza::StringExtensions {

namespace {

constexpr std::string_view LettersAndDigits =
    "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
// Relies on the 52 letters standing before the digits.
constexpr std::string_view Letters = LettersAndDigits.substr(0, 52);

// Whether the text consists of letters, digits and those symbols alone.
bool IsMadeOf(std::string_view text, std::string_view symbols) {
    return std::ranges::all_of(text, [&](char c) {
        return LettersAndDigits.find(c) != symbols.npos || symbols.find(c) != symbols.npos;
    });
}

// The length of "..." at the beginning, 0 without a closing quote. Behind a backslash a quote doesn't close.
std::size_t QuotedLength(std::string_view text) {
    constexpr std::string_view special = "\"\r\\";
    for (std::size_t i = 1; i < text.size(); ++i) {
        if (text[i] == '"') return i + 1;
        if (text[i] == '\r') return 0;
        // The backslash must have a quote, a carriage return or another backslash behind it.
        // Stepping over that character here keeps the loop from taking it for the closing quote.
        if (text[i] == '\\' && (++i == text.size() || special.find(text[i]) == special.npos)) return 0;
    }
    return 0;
}

std::size_t LocalPartLength(std::string_view text) {
    if (text.starts_with('"')) return QuotedLength(text);
    // Without an @ this is the whole text, and the caller then fails to find the @ behind it.
    const std::string_view part = text.substr(0, text.find('@'));
    const bool isValid = !part.starts_with('.') && !part.ends_with('.') && part.find("..") == part.npos &&
                         IsMadeOf(part, "-!#$%&'*+/=?^_`{|}~.");
    // 0 means an invalid part as well as an empty one; the caller refuses both.
    return isValid ? part.size() : 0;
}

bool IsDomain(std::string_view text) {
    // The first and the last character must be a letter or digit, which in a domain of one
    // character is the same one.
    return !text.empty() && IsMadeOf(text.substr(0, 1), "") && IsMadeOf(text.substr(text.size() - 1), "") &&
           IsMadeOf(text, "_.-");
}

bool IsTopLevel(std::string_view text) {
    return !text.empty() && text.find_first_not_of(Letters) == text.npos;
}

}

// By hand: std::regex overflows the stack on long texts.
bool IsValidEmail(std::string_view text) {
    const std::size_t localLength = LocalPartLength(text);
    if (localLength == 0 || !text.substr(localLength).starts_with('@')) return false;
    const std::string_view host = text.substr(localLength + 1);
    const std::size_t lastDot = host.rfind('.');
    return lastDot != host.npos && IsDomain(host.substr(0, lastDot)) && IsTopLevel(host.substr(lastDot + 1));
}

std::string Base64Encode(std::string_view bytes) {
    // The raw data isn't copied; the bytes only have to last until the encoding is done.
    return QByteArray::fromRawData(bytes.data(), std::ssize(bytes)).toBase64().toStdString();
}

std::optional<std::string> Base64Decode(std::string_view text) {
    // Without this option Qt would skip characters that aren't Base64 and decode the rest.
    const auto result = QByteArray::fromBase64Encoding(QByteArray::fromRawData(text.data(), std::ssize(text)),
                                                       QByteArray::AbortOnBase64DecodingErrors);
    if (!result) return {};
    return result.decoded.toStdString();
}

std::string ReplaceSmartQuotes(std::string_view text) {
    QString plain = QString::fromUtf8(text);
    // Each of these quotes is a single UTF-16 unit, so it can be replaced in place.
    for (QChar& unit : plain) {
        if (unit == u'\u2018' || unit == u'\u2019') unit = '\'';
        if (unit == u'\u201C' || unit == u'\u201D') unit = '"';
    }
    return plain.toStdString();
}

std::vector<std::string> GraphemeClusters(std::string_view text) {
    const QString whole = QString::fromUtf8(text);
    QTextBoundaryFinder boundaries(QTextBoundaryFinder::Grapheme, whole);
    std::vector<std::string> clusters;
    // At the end the finder answers -1, which stops the loop; an empty text gives no clusters.
    for (qsizetype start = 0, end; (end = boundaries.toNextBoundary()) > 0; start = end) {
        clusters.push_back(whole.sliced(start, end - start).toStdString());
    }
    return clusters;
}

std::string Reverse(std::string_view text) {
    std::string reversed;
    const std::vector<std::string> clusters = GraphemeClusters(text);
    // Going by whole clusters keeps an accent behind its letter and the halves of an emoji in
    // order.
    for (auto cluster = clusters.rbegin(); cluster != clusters.rend(); ++cluster) reversed += *cluster;
    return reversed;
}

std::string FirstCharToUpper(std::string_view text) {
    // The minimum keeps an empty text from being asked for a first character.
    const QString whole = QString::fromUtf8(text);
    return (PlayerLocale().toUpper(whole.first(std::min<qsizetype>(1, whole.size()))) + whole.mid(1))
        .toStdString();
}

}
