#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "schema/content/localization.pb.h"

// The English texts that ship with the game: assets/Localization/<sheet>.txt, a "key=text" a line.
namespace Zedoza::Game {

// Sheets go by these names in every data file and in "Sheet:key" answers.
std::string_view SheetName(schema::LocalizationSheet sheet);

// How keys are stored and compared: "Wave Id" is "wave_id".
std::string FormatKey(std::string_view key);

[[nodiscard]] schema::LocalizationSheetSet ParseBakedSheet(std::string_view sheetName,
                                                           std::string_view lines);

// All sheets of a folder of the resources, as English.
std::unique_ptr<schema::LocalizationSet> ReadAllBakedTexts(std::string_view folder = "Localization");

}
