/*
 * Turns numbers, spans and dates into the QStrings that screens show. The methods build on one
 * another: Gain on Percent, Times and Range on Number, TimeLeft on Clock or Duration. OfOperator,
 * Percent and Duration ask first whether a key exists, and fall back to a plain form if it
 * doesn't.
 */
#include "ui/texts/format.h"

#include "common/texts/date_text.h"
#include "common/texts/number_text.h"
#include "common/texts/string_utils.h"
#include "player/idle_number_format.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "schema/content/localization.pb.h"
#include "schema/content/resource.pb.h"

namespace Zedoza::Game {

static const QmlType<Format> registered;

QString QLoc::OfOperator(const std::string& text) {
    return Loc::HasKey(schema::Events, text) ? alize(schema::Events, text) : ToQt(text);
}

QString Format::Number(qint64 number) { return ToQt(GroupedText(number)); }

QString Format::Percent(double ratio) {
    const std::string value = GroupedText(ratio * 100);
    // The loading screen counts before there are texts.
    return Loc::HasKey(schema::General, "percent") ? QLoc::alize("percent", {{"value", value}})
                                                   : ToQt(value) + '%';
}

QString Format::Gain(double ratio) { return '+' + Percent(ratio); }

QString Format::Times(qint64 amount) { return QChar(u'×') + Number(amount); }

QString Format::Range(qint64 least, qint64 most) { return Number(least) + QChar(u'–') + Number(most); }

QString Format::Short(const BigDouble& number) { return ToQt(IdleNumberFormat::Format(number)); }

QString Format::Amount(std::int32_t resourceEtid, const BigDouble& amount) {
    const auto player = GameState::Player;
    // Without a player, or for a resource that the player has no component for, the amount is
    // written as a grouped number.
    const auto* resource = player ? player->TryGetResourceComponent(resourceEtid) : nullptr;
    return resource && resource->is_big() ? Short(amount) : ToQt(GroupedText(amount.ToDouble()));
}

QString Format::Duration(TimeSpan span, int maxParts) {
    // A span below one second, negative ones included, reads "0s" and is then translated like any
    // other.
    const QString english =
        span < std::chrono::seconds(1) ? "0s" : ToQt(StringUtils::FormatTime(span, maxParts));
    QStringList parts = english.split(' ', Qt::SkipEmptyParts);
    for (QString& part : parts) {
        // The last letter picks the text and the rest is its amount: "5h" asks for duration_h with
        // 5. A part without a key stays as it is.
        const std::string key = "duration_" + part.last(1).toStdString();
        if (Loc::HasKey(schema::General, key))
            part = QLoc::alize(key, {{"amount", part.chopped(1).toStdString()}});
    }
    return parts.join(' ');
}

QString Format::Clock(TimeSpan span) { return ToQt(StringUtils::FormatTimeDigital(std::max(span, {}))); }

// Exactly 24 hours still goes to Duration; one second less goes to Clock.
QString Format::TimeLeft(TimeSpan span) { return span < std::chrono::days(1) ? Clock(span) : Duration(span); }

QString Format::Ago(DateTime utc) {
    // Some keys come without an amount, and their text is then fetched without a substitution.
    const auto [key, amount] = StringUtils::FormatAgo(GameTime::Now() - utc);
    return amount.empty() ? QLoc::alize(key) : QLoc::alize(key, {{"amount", amount}});
}

QString Format::Date(DateTime utc) { return ToQt(ShortDateText(ToLocalTime(utc))); }

QString Format::Time(DateTime utc) { return ToQt(LongTimeText(ToLocalTime(utc))); }

}

#include "moc_format.cpp"
