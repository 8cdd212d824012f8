/*
 * Writes a player's property as one line of text, whether it is a single value, a list or a map.
 */
#include "platform/analytics/player_property_value.h"

#include "common/texts/text.h"

namespace Zedoza::Game {

std::string PropertyText(const PlayerPropertyValue& value) {
    if (const auto* single = std::get_if<StatsValue>(&value)) return ToText(*single);
    std::string items;
    // The exchange returns the present comma and leaves "," for the next item, so none precedes
    // the first.
    const char* comma = "";
    if (const auto* list = std::get_if<StatsList>(&value)) {
        for (const StatsValue& item : *list) items += Text(std::exchange(comma, ","), ToText(item));
        return Text("[", items, "]");
    }
    for (const auto& [key, item] : std::get<StatsMap>(value))
        items += Text(std::exchange(comma, ","), key, ":", ToText(item));
    return Text("{", items, "}");
}

}
