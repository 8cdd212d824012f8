#pragma once

#include <string>

#include "schema/content/localization.pb.h"

namespace Zedoza::Game {

struct Translation {
    schema::LocalizationSet texts;  // with every English key, so that no player ever reads one
    std::string gaps;               // for the translator, a line each: "General missing wave_id=Wave {wave}"
};

// The English text stands in where a translation is missing, or has other placeholders and marks than it.
Translation CompileTranslation(const std::string& locale, const schema::LocalizationSet& translated,
                               const schema::LocalizationSet& english);

}
