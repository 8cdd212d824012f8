#pragma once

#include <string>
#include <vector>

namespace Zedoza::Game {

// The language in which pictures are wanted, as a device names it: "pt_BR". Empty for English.
std::string PictureLocale();

// Tests know the screen by its English words. This answers every English text of which a label's may be the
// translation into that language, and last the text itself.
std::vector<std::string> BackTranslations(const std::string& text);

}
