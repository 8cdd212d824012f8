#pragma once

#include <concepts>
#include <optional>

#include "common/texts/parse.h"
#include "ui/dialogs/full_screen_keyboard_dialog.h"

namespace Zedoza::Game {

// What the developer typed on the number pad, however it was closed; none unless it is such a number.
template <std::integral Integer>
QCoro::Task<std::optional<Integer>> AskForNumber() {
    const KeyboardEntryResult entry = co_await FullScreenKeyboardDialog::Display("", KeyboardType::NumberPad);
    co_return ParseInteger<Integer>(entry.TextEntry);
}

}
