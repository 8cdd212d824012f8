/*
 * Turns floating-point values into text through GeneralText, a float with 7 digits.
 */
#include "common/texts/text.h"

#include "common/texts/number_text.h"

namespace Zedoza {

void AppendText(std::string& to, double value) { to += GeneralText(value); }

void AppendText(std::string& to, float value) { to += GeneralText(value, 7); }

}
