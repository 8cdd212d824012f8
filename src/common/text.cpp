/*
 * Appends floating-point numbers to a text, up to 15 significant digits of a double and 7 of a
 * float.
 */
#include "common/text.h"

#include <cmath>
#include <cstdio>

namespace Zedoza {

namespace {

void AppendGeneral(std::string& to, double value, int digits) {
    if (std::isnan(value)) to += "NaN";
    else if (std::isinf(value)) to += value > 0 ? "Infinity" : "-Infinity";
    else {
        char text[32];
        // Negative zero equals 0 too, so it loses its sign here.
        std::snprintf(text, sizeof text, "%.*G", digits, value == 0 ? 0.0 : value);
        to += text;
    }
}

}

void AppendText(std::string& to, double value) { AppendGeneral(to, value, 15); }

void AppendText(std::string& to, float value) { AppendGeneral(to, value, 7); }

}
