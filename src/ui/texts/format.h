#pragma once

#include <QObject>
#include <QString>
#include <QtQml/qqmlregistration.h>

#include "common/date_time.h"
#include "common/numbers/big_double.h"
#include "common/texts/qt_text.h"
#include "runtime/texts/loc.h"

namespace Zedoza::Game {

// Loc for a screen, whose texts are QStrings.
struct QLoc {
    // What the operator sent: the key of a text in the sheet Events, else a text that is shown as it stands.
    static QString OfOperator(const std::string& text);
    static QString alize(std::string_view key, const Substitutions& substitutions = {}) {
        return ToQt(Loc::alize(key, substitutions));
    }
    static QString alize(schema::LocalizationSheet sheet, std::string_view key,
                         const Substitutions& substitutions = {}) {
        return ToQt(Loc::alize(sheet, key, substitutions));
    }
    static QString alize(const schema::LocalizationKey& key) { return ToQt(Loc::alize(key)); }
    static QString alize(const schema::LocalizationBlob& blob) { return ToQt(Loc::alize(blob)); }
};

// Every number, span and date that a screen shows, in the player's language. Layouts have it too, with spans
// in seconds and dates in Unix seconds: Format.Number(row.score).
class Format : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    Q_INVOKABLE static QString Number(qint64 number);  // 1,234,567
    Q_INVOKABLE static QString Percent(double ratio);  // 21%, or 21 %
    static QString Gain(double ratio);                 // +21%
    static QString Times(qint64 amount);               // ×1,200, of something that is won or sold
    static QString Range(qint64 least, qint64 most);   // 1,200–2,000
    static QString Short(const BigDouble& number);     // 1.25M
    // Of a resource: a big one short, any other whole.
    static QString Amount(std::int32_t resourceEtid, const BigDouble& amount);

    // What has run out reads as zero.
    static QString Duration(TimeSpan span, int maxParts = 2);  // 1d 5h, 0s
    static QString Clock(TimeSpan span);                       // 05:03:07
    static QString TimeLeft(TimeSpan span);                    // 3d 23h, on the last day 05:03:07

    static QString Ago(DateTime utc);   // 3 hours ago
    static QString Date(DateTime utc);  // 12/18/2026, in the device's time zone
    static QString Time(DateTime utc);  // 3:04:05 PM, likewise

    Q_INVOKABLE static QString Short(double number) { return Short(BigDouble(number)); }
    Q_INVOKABLE static QString Duration(double seconds, int maxParts = 2) {
        return Duration(FromSeconds(seconds), maxParts);
    }
    Q_INVOKABLE static QString Clock(double seconds) { return Clock(FromSeconds(seconds)); }
    Q_INVOKABLE static QString TimeLeft(double seconds) { return TimeLeft(FromSeconds(seconds)); }
    Q_INVOKABLE static QString Ago(qint64 unixSeconds) { return Ago(DateTime::FromUnixSeconds(unixSeconds)); }
    Q_INVOKABLE static QString Date(qint64 unixSeconds) {
        return Date(DateTime::FromUnixSeconds(unixSeconds));
    }
    Q_INVOKABLE static QString Time(qint64 unixSeconds) {
        return Time(DateTime::FromUnixSeconds(unixSeconds));
    }
};

}
