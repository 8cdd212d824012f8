/*
 * Shapes time spans and texts for display and measures how far two texts differ. Most time formats
 * split a span into the same parts and choose which to print, while FormatAgo picks a text's name
 * and its number. Lengths and cuts count UTF-16 units, neither bytes nor visible characters, and
 * First and Last keep surrogate pairs whole.
 */
#include "common/texts/string_utils.h"

#include <QString>
#include <algorithm>
#include <numeric>
#include <vector>

#include "common/texts/number_text.h"
#include "common/texts/parse.h"
#include "common/texts/text.h"

namespace Zedoza::StringUtils {

namespace {

using namespace std::chrono;

// A span's parts as clocks show them.
struct Components {
    // Each part is what the next larger unit leaves over: 90061 seconds are 1 day, 1 hour, 1
    // minute and 1 second.
    explicit Components(TimeSpan span)
        : days(span / 24h), hours(span % 24h / 1h), minutes(span % 1h / 1min), seconds(span % 1min / 1s) {}
    std::int64_t days, hours, minutes, seconds;
};

std::string TwoDigits(std::int64_t number) { return Text(number < 10 ? "0" : "", number); }

std::string FormatTimeShort(TimeSpan span, bool withSeconds) {
    const Components part(span);
    if (span > 24h) {
        const bool areMany = part.days > 1;
        return Text(part.days, areMany ? " days, " : " day, ", part.hours,
                    areMany && part.hours <= 1 ? " hour" : " hours");
    }
    if (span > 1h) {
        const std::string text = Text(part.hours, part.hours > 1 ? "hr, " : " hr, ", part.minutes, "min");
        return withSeconds ? Text(text, ", ", part.seconds, "s") : text;
    }
    if (span > 1min) return Text(part.minutes, ":", TwoDigits(part.seconds));
    return (withSeconds ? GeneralText(ToSeconds(span)) : GroupedText(ToSeconds(span))) + "s";
}

QString First(const QString& text, qsizetype length) {
    // A low surrogate right behind the cut means that its other half would be the last unit kept.
    // That half goes too, so the result can be one unit shorter than asked.
    if (length > 0 && length < text.size() && text[length].isLowSurrogate()) --length;
    return text.first(length);
}

QString Last(const QString& text, qsizetype length) {
    // Here the low surrogate would be the first unit kept, cut off from the half before it.
    if (length > 0 && length < text.size() && text[text.size() - length].isLowSurrogate()) --length;
    return text.last(length);
}

}

std::string FormatTime(TimeSpan span, int maxParts) {
    const Components part(span);
    std::string text;
    int parts = 0;
    const auto append = [&](std::int64_t amount, char unit) {
        // Parts of zero take no place: 1 day and 5 minutes with two parts allowed read 1d 5m. Days
        // appear even if maxParts is 0, and a span under a second gives an empty text.
        if (amount <= 0 || (parts >= maxParts && unit != 'd')) return;
        text += Text(parts++ ? " " : "", amount, unit);
    };
    append(part.days, 'd');
    append(part.hours, 'h');
    append(part.minutes, 'm');
    append(part.seconds, 's');
    return text;
}

std::string FormatTimeDigital(TimeSpan span) {
    const Components part(span);
    // Takes all the hours of the span instead of those left over from days, so 26 hours read
    // 26:00:00.
    return Text(TwoDigits(span / 1h), ":", TwoDigits(part.minutes), ":", TwoDigits(part.seconds));
}

std::string FormatTimeShort(TimeSpan span) { return FormatTimeShort(span, false); }

std::string FormatTimeShortLong(TimeSpan span) { return FormatTimeShort(span, true); }

AgoText FormatAgo(TimeSpan span) {
    // The first limit that fits wins, so these must go from long to short. A number shown is at
    // least 2, since one day and one hour have texts of their own.
    if (span > 14 * 24h) return {"ago_weeks", "2"};  // the text reads "2+ weeks ago"
    if (span > 48h) return {"ago_days", GroupedText(span / 24h)};
    if (span > 24h) return {"ago_yesterday", ""};
    if (span > 2h) return {"ago_hours", GroupedText(span / 1h)};
    if (span >= 1h) return {"ago_hour", ""};
    if (span >= 2min) return {"ago_minutes", GroupedText(span / 1min)};
    return {"ago_recent", ""};
}

std::string PreparePossibleEmojiText(std::string_view text) {
    QString prepared;
    for (const QChar unit : QString::fromUtf8(text)) {
        const bool isSelector = unit == u'\uFE0E' || unit == u'\uFE0F';
        const bool followsSymbol =
            !prepared.isEmpty() && prepared.back() > u'\u007F' && !prepared.back().isSurrogate();
        // Looks at what has been kept so far, so several selectors in a row behind one symbol all
        // go. They stay at the beginning, behind ASCII such as a digit, and behind a surrogate
        // pair.
        if (!isSelector || !followsSymbol) prepared += unit;
    }
    return prepared.toStdString();
}

std::string ApplyWildCards(std::string_view text, std::string_view applicationName) {
    return QString::fromUtf8(text)
        .replace("<strong>", "<color=#FF2E65>")
        .replace("<br>", "\n")
        .replace("%APP_NAME%", QString::fromUtf8(applicationName))
        .replace("</strong>", "</color>")
        .toStdString();
}

std::string ReverseApplyWildCards(std::string_view text) {
    // Turns back line breaks alone; colors and the application's name stay as they are.
    return QString::fromUtf8(text).replace("\n", "<br>").toStdString();
}

std::string TruncateString(std::string_view text, int maxLength, std::string_view marker) {
    const QString whole = QString::fromUtf8(text), end = QString::fromUtf8(marker);
    if (maxLength <= 0) return {};
    if (whole.size() <= maxLength) return std::string(text);
    // A marker that would fill the whole length is left out.
    if (end.size() >= maxLength) return First(whole, maxLength).toStdString();
    // The marker counts toward the length: of 10 units, one of 3 leaves 7 for the text.
    return (First(whole, maxLength - end.size()) + end).toStdString();
}

std::string TruncateStringMiddle(std::string_view text, int maxLength, std::string_view marker) {
    const QString whole = QString::fromUtf8(text);
    QString middle = QString::fromUtf8(marker);
    if (maxLength <= 0) return {};
    if (whole.size() <= maxLength) return std::string(text);
    if (middle.size() >= maxLength) middle.clear();
    // Both sides get the same length, so an odd unit is lost: 10 units with a marker of 3 give 3 +
    // 3 + 3 = 9.
    const qsizetype half = (maxLength - middle.size()) / 2;
    return (First(whole, half) + middle + Last(whole, half)).toStdString();
}

std::string UriCombine(std::initializer_list<std::string_view> parts) {
    std::string uri;
    for (std::string_view part : parts) {
        // A part that is empty or all slashes has no other character to find; the minimum then
        // removes just what is there.
        part.remove_prefix(std::min(part.find_first_not_of('/'), part.size()));
        // Finding nothing gives npos, and adding 1 wraps it to 0, which leaves an empty part.
        part = part.substr(0, part.find_last_not_of('/') + 1);
        uri = Trim(uri).empty() ? std::string(part) : Text(uri, "/", part);
    }
    return uri;
}

int LevenshteinDistance(std::string_view from, std::string_view to) {
    const QString source = QString::fromUtf8(from), target = QString::fromUtf8(to);
    // The distances from the part of the source read so far to every beginning of the target.
    std::vector<int> distances(target.size() + 1);
    // Before any letter of the source is read, reaching the first n letters of the target takes n
    // insertions.
    std::iota(distances.begin(), distances.end(), 0);
    for (const QChar letter : source) {
        // The empty target costs one more deletion per letter. The old value is kept, as the first
        // letter's substitution starts from it.
        int diagonal = distances[0]++;
        for (qsizetype i = 0; i < target.size(); ++i) {
            const int substituted = diagonal + (letter != target[i]);
            // Saves the previous row's value before it is overwritten; the next column needs it as
            // its diagonal, and so one row is enough.
            diagonal = distances[i + 1];
            distances[i + 1] = std::min({substituted, diagonal + 1, distances[i] + 1});
        }
    }
    return distances.back();
}

}
