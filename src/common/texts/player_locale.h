#pragma once

#include <QLocale>

namespace Zedoza {

// How the device writes numbers and dates; as in American English where it has no language. Texts follow the
// player's own choice instead.
inline QLocale PlayerLocale() {
    const QLocale chosen;
    return chosen.language() == QLocale::C ? QLocale(QLocale::English, QLocale::UnitedStates) : chosen;
}

}
