#pragma once

#include <QLocale>

namespace Zedoza {

// The language that QLocale::setDefault chose, for screens as well; American English on a machine without
// one.
inline QLocale PlayerLocale() {
    const QLocale chosen;
    return chosen.language() == QLocale::C ? QLocale(QLocale::English, QLocale::UnitedStates) : chosen;
}

}
