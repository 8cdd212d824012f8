/*
 * Turns dates into texts and back by way of QDateTime. Dates pass through Qt labelled as UTC, so
 * it prints their clock reading as it stands; the shift to local time is a step of its own.
 * Printing and parsing share the formats built here from the player's locale.
 */
#include "common/texts/date_text.h"

#include <QDateTime>
#include <QLocale>
#include <QTimeZone>

#include "common/texts/player_locale.h"

namespace Zedoza {

namespace {

QDateTime ToQt(DateTime date) {
    // Rounds toward the past before 1970 as well: a fraction of a millisecond before it becomes
    // -1, not 0.
    const auto milliseconds =
        std::chrono::floor<std::chrono::milliseconds>(date - DateTime::FromUnixSeconds(0));
    return QDateTime::fromMSecsSinceEpoch(milliseconds.count(), QTimeZone::utc());
}

DateTime FromQt(const QDateTime& date) {
    return DateTime::FromUnixSeconds(0) + std::chrono::milliseconds(date.toMSecsSinceEpoch());
}

QString ShortDateFormat(const QLocale& locale) {
    QString format = locale.dateFormat(QLocale::ShortFormat);
    // Without the check, a format that has yyyy already would end up with eight letters.
    if (!format.contains("yyyy")) format.replace("yy", "yyyy");
    return format;
}

// The short format with seconds: the long one also names the time zone.
QString LongTimeFormat(const QLocale& locale) {
    QString format = locale.timeFormat(QLocale::ShortFormat);
    // In h:mm AP the minutes stand at 2, so the colon before them is repeated with ss at 4:
    // h:mm:ss AP.
    const qsizetype minutes = format.indexOf("mm");
    return format.insert(minutes + 2, format.mid(minutes - 1, 1) + "ss");
}

}

DateTime ToLocalTime(DateTime utc) {
    return utc + std::chrono::seconds(ToQt(utc).toLocalTime().offsetFromUtc());
}

DateTime ToUniversalTime(DateTime local) {
    const auto offsetAt = [](DateTime utc) { return ToLocalTime(utc) - utc; };
    // When clocks go from UTC+1 to UTC+2 at 01:00 UTC, local 01:30 first gets 2 hours, which leads
    // to 23:30 UTC; the offset there is 1 hour, so the answer is 00:30 UTC.
    return local -
           offsetAt(local - offsetAt(local));  // the first guess may lie beyond a change of the clocks
}

std::string ShortDateText(DateTime date) {
    const QLocale locale = PlayerLocale();
    return locale.toString(ToQt(date), ShortDateFormat(locale)).toStdString();
}

std::string ShortTimeText(DateTime date) {
    return PlayerLocale().toString(ToQt(date).time(), QLocale::ShortFormat).toStdString();
}

std::string LongTimeText(DateTime date) {
    const QLocale locale = PlayerLocale();
    return locale.toString(ToQt(date), LongTimeFormat(locale)).toStdString();
}

std::string IsoDateText(DateTime date) { return ToQt(date).toString(u"yyyy-MM-dd").toStdString(); }

void AppendText(std::string& to, DateTime date) {
    to += ToQt(date).toString(u"MM/dd/yyyy HH:mm:ss").toStdString();
}

std::optional<DateTime> ParseDateTime(std::string_view text) {
    const QString trimmed = QString::fromUtf8(text).trimmed();
    const QLocale locale = PlayerLocale();
    const QString day = ShortDateFormat(locale);
    for (QDateTime date : {QDateTime::fromString(trimmed, Qt::ISODateWithMs),
                           QDateTime::fromString(QString(trimmed).replace("GMT", "+0000"), Qt::RFC2822Date),
                           locale.toDateTime(trimmed, day),
                           locale.toDateTime(trimmed, day + " " + locale.timeFormat(QLocale::ShortFormat)),
                           locale.toDateTime(trimmed, day + " " + LongTimeFormat(locale))}) {
        if (!date.isValid()) continue;
        // Changes the label and keeps the clock reading; a conversion to UTC would shift it by the
        // device's offset.
        if (date.timeSpec() == Qt::LocalTime) date.setTimeZone(QTimeZone::utc());
        return FromQt(date);
    }
    return {};
}

}
