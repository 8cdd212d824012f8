#pragma once

#include "runtime/tasks/tasks.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/texts/format.h"

// What several of the team's screens say.
namespace Zedoza::Game::TeamTexts {

inline QString Capacity(std::string_view key, qint64 current, qint64 most) {
    return QLoc::alize(
        key, {{"curr", Format::Number(current).toStdString()}, {"max", Format::Number(most).toStdString()}});
}

// A service that was given up may still answer: then the check takes the words back.
inline void TellOfFailure(std::string_view key, const Substitutions& substitutions = {},
                          std::function<bool()> isStillSo = {}) {
    TaskExtensions::WrapErrors(AlertDialog::Display(Loc::alize("alert_generic_error_header"),
                                                    Loc::alize(key, substitutions), {}, true,
                                                    std::move(isStillSo)));
}

inline QString MinLevel(std::int32_t level) {
    if (level < 1) return QLoc::alize("guild_join_min_level_any");
    return QLoc::alize("guild_join_min_level_plus", {{"levelAmount", Format::Number(level).toStdString()}});
}

}
