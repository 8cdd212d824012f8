#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "common/date_time.h"

namespace Zedoza {

// Lengths and cuts count UTF-16 units, as the services do: an emoji is two. A cut never splits a character.
namespace StringUtils {

// "1d 5m": at most that many parts, the largest first. Empty below one second.
std::string FormatTime(TimeSpan span, int maxParts);
std::string FormatTimeDigital(TimeSpan span);    // 05:03:07, 123:00:00
std::string FormatTimeShort(TimeSpan span);      // "2 days, 5 hours", "3hr, 20min", "4:05", "59s"
std::string FormatTimeShortLong(TimeSpan span);  // with seconds and their fraction; unused

// How long ago something was: a key of the General texts and its "amount", which some keys don't have.
struct AgoText {
    std::string_view key;
    std::string amount;
};
AgoText FormatAgo(TimeSpan span);

// Drops the variation selectors that our fonts would show as boxes.
std::string PreparePossibleEmojiText(std::string_view text);

// Authored marks: <strong> becomes the emphasis colour, <br> a new line, %APP_NAME% the application's name.
std::string ApplyWildCards(std::string_view text, std::string_view applicationName);
std::string ReverseApplyWildCards(std::string_view text);  // unused

std::string TruncateString(std::string_view text, int maxLength, std::string_view marker);        // ab...
std::string TruncateStringMiddle(std::string_view text, int maxLength, std::string_view marker);  // abc...xyz

std::string UriCombine(std::initializer_list<std::string_view> parts);  // a/b/c, whatever slashes they bring

// Waits for a search that forgives slips.
int LevenshteinDistance(std::string_view from, std::string_view to);

}

}
