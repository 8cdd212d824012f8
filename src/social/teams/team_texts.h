#pragma once

#include "ui/texts/format.h"

// What several of the team's screens say.
namespace Zedoza::Game::TeamTexts {

inline QString Capacity(std::string_view key, qint64 current, qint64 most) {
    return QLoc::alize(
        key, {{"curr", Format::Number(current).toStdString()}, {"max", Format::Number(most).toStdString()}});
}

inline QString MinLevel(std::int32_t level) {
    if (level < 1) return QLoc::alize("guild_join_min_level_any");
    return QLoc::alize("guild_join_min_level_plus", {{"levelAmount", Format::Number(level).toStdString()}});
}

}
