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

QString Format::Number(qint64 number) { return ToQt(GroupedText(number)); }

QString Format::Percent(double ratio) { return ToQt(PercentText(ratio)); }

QString Format::Short(const BigDouble& number) { return ToQt(IdleNumberFormat::Format(number)); }

QString Format::Amount(std::int32_t resourceEtid, const BigDouble& amount) {
    const auto player = GameState::Player;
    const auto* resource = player ? player->TryGetResourceComponent(resourceEtid) : nullptr;
    return resource && resource->is_big() ? Short(amount) : ToQt(GroupedText(amount.ToDouble()));
}

QString Format::Duration(TimeSpan span, int maxParts) {
    const QString english =
        span < std::chrono::seconds(1) ? "0s" : ToQt(StringUtils::FormatTime(span, maxParts));
    QStringList parts = english.split(' ', Qt::SkipEmptyParts);
    for (QString& part : parts) {
        const std::string key = "duration_" + part.last(1).toStdString();
        if (Loc::HasKey(schema::General, key))
            part = QLoc::alize(key, {{"amount", part.chopped(1).toStdString()}});
    }
    return parts.join(' ');
}

QString Format::Clock(TimeSpan span) { return ToQt(StringUtils::FormatTimeDigital(std::max(span, {}))); }

QString Format::Ago(DateTime utc) {
    const auto [key, amount] = StringUtils::FormatAgo(GameTime::Now() - utc);
    return amount.empty() ? QLoc::alize(key) : QLoc::alize(key, {{"amount", amount}});
}

QString Format::Date(DateTime utc) { return ToQt(ShortDateText(ToLocalTime(utc))); }

QString Format::Time(DateTime utc) { return ToQt(LongTimeText(ToLocalTime(utc))); }

}

#include "moc_format.cpp"
