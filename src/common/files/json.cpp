/*
 * Reads JSON within bounds and lays it out in lines. ParseJson checks length and depth with a
 * plain scan before the parser builds any value, and turns the parser's exceptions into a
 * JsonError, which TryParseJson turns into a discarded value. The scan and FormatJson share
 * Nesting, which tells the brackets of the syntax from those inside strings.
 */
#include "common/files/json.h"

#include <QCoreApplication>
#include <algorithm>
#include <clocale>
#include <nlohmann/json.hpp>
#include <utility>

#include "common/texts/text.h"

namespace Zedoza {

namespace {

// Qt gives C the machine's language, and in some the parser would stumble over a number's point.
void KeepNumbersPlain() { std::setlocale(LC_NUMERIC, "C"); }
Q_COREAPP_STARTUP_FUNCTION(KeepNumbersPlain)

// Follows a text character by character.
struct Nesting {
    int depth = 0;
    bool isInString = false;
    bool isEscaped = false;

    // False for the characters of a string.
    bool Take(char c) {
        // The character after a backslash is passed over, so an escaped quote does not end the
        // string and an escaped backslash escapes nothing itself.
        if (std::exchange(isEscaped, false)) return false;
        if (c == '"') isInString = !isInString;
        if (isInString) {
            isEscaped = c == '\\';
            return false;
        }
        if (c == '{' || c == '[') ++depth;
        if (c == '}' || c == ']') --depth;
        return true;
    }
};

bool IsTooDeep(std::string_view text) {
    Nesting nesting;
    // 64 levels pass, the 65th opening bracket does not. Nesting needs the characters from front
    // to back, each once.
    return std::ranges::any_of(text, [&](char c) { return nesting.Take(c) && nesting.depth > MaxJsonDepth; });
}

}

Json ParseJson(std::string_view text) {
    if (text.size() > MaxJsonBytes) throw JsonError(Text("JSON is longer than ", MaxJsonBytes, " bytes"));
    if (IsTooDeep(text)) throw JsonError(Text("JSON is deeper than ", MaxJsonDepth, " levels"));
    try {
        return Json::parse(text);
    } catch (const Json::parse_error& error) {
        throw JsonError(Text("JSON is malformed at byte ", error.byte));
    } catch (const Json::out_of_range&) {
        throw JsonError("JSON holds a number beyond all range");
    }
}

Json TryParseJson(std::string_view text) {
    try {
        return ParseJson(text);
    } catch (const JsonError&) {
        return Json::value_t::discarded;
    }
}

std::string JsonHelper::FormatJson(std::string_view text) {
    constexpr int IndentWidth = 4;
    std::string formatted;
    Nesting nesting;
    const auto beginLine = [&] {
        // Nothing checks the text first: a stray closing bracket takes the depth below zero, which
        // would turn into a huge count of spaces.
        formatted.append("\n").append(IndentWidth * std::max(nesting.depth, 0), ' ');
    };
    for (const char c : text) {
        const bool isSyntax = nesting.Take(c);
        // Take has already lowered the depth, so the bracket lines up with the line that opened
        // it.
        if (isSyntax && (c == '}' || c == ']')) beginLine();
        formatted += c;
        if (isSyntax && (c == '{' || c == '[' || c == ',')) beginLine();
        if (isSyntax && c == ':') formatted += ' ';
    }
    return formatted;
}

}
