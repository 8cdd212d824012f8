/*
 * Turns the text files among the resources into one protobuf set of phrases, filed by sheet and
 * key. ReadAllBakedTexts goes through the sheet names, reads a resource for each and hands its
 * text to ParseBakedSheet, which cuts it into lines and brings the keys into their stored form
 * with FormatKey. A line that can't be used is logged and skipped, so it costs one phrase and not
 * the sheet.
 */
#include "runtime/texts/baked_texts.h"

#include <algorithm>
#include <array>

#include "common/texts/parse.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/logging/logger.h"
#include "runtime/resources.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.LocalizationManager");

// Indexed by the enum's number, so the order must follow the schema. A name forgotten at the end
// still compiles and leaves an empty one.
constexpr std::array<std::string_view, schema::LocalizationSheet_ARRAYSIZE> SheetNames{
    "General", "Resources",     "Shop",     "IaplocalizationSheet", "Ftue",        "Levels", "Events",
    "System",  "Notifications", "Embedded", "Screenshots",          "Achievements"};

std::string_view SheetName(schema::LocalizationSheet sheet) {
    // Newer content and other players may name sheets that this build lacks.
    return schema::LocalizationSheet_IsValid(sheet) ? SheetNames[sheet] : "Unknown";
}

std::string FormatKey(std::string_view key) {
    std::string formatted(key);
    for (char& c : formatted) {
        if (c == ' ') c = '_';
        else if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    }
    return formatted;
}

schema::LocalizationSheetSet ParseBakedSheet(std::string_view sheetName, std::string_view lines) {
    schema::LocalizationSheetSet sheet;
    while (!lines.empty()) {
        const std::string_view untrimmed = lines.substr(0, lines.find('\n'));
        // The last line may lack its newline: "a=b" has size 3, and the limit keeps the cut at 3
        // instead of 4.
        lines.remove_prefix(std::min(lines.size(), untrimmed.size() + 1));

        const std::string_view line = Trim(untrimmed);
        if (line.empty()) continue;
        // The first = separates, so a text may hold more of them: "Wave Id=a=b" gives "wave_id"
        // and "a=b".
        const auto separator = line.find('=');
        if (separator == line.npos) {
            log.Error("Couldn't find = delim in localization sheet ", sheetName, " line was ", untrimmed);
            continue;
        }
        const std::string key = FormatKey(Trim(line.substr(0, separator)));
        // insert keeps the phrase that is already there, so the first of two equal keys wins. Keys
        // that differ in case, or in space against underscore, count as equal.
        const bool isNew =
            sheet.mutable_phrases()->insert({key, std::string(line.substr(separator + 1))}).second;
        if (!isNew) log.Error("Duplicate localization key detected ", key);
    }
    return sheet;
}

std::unique_ptr<schema::LocalizationSet> ReadAllBakedTexts(std::string_view folder) {
    auto texts = std::make_unique<schema::LocalizationSet>();
    texts->set_locale(std::string(PlayerPreferencesManager::DefaultLocale));
    int total = 0;
    for (const std::string_view name : SheetNames) {
        // A resource that yields nothing still gets its sheet, an empty one.
        const auto lines = ReadTextResource(Text(folder, "/", name));
        auto& sheet = (*texts->mutable_sheets())[std::string(name)] =
            ParseBakedSheet(name, lines.value_or(""));
        total += sheet.phrases_size();
    }
    log.Info("Loaded ", total, " total loc strings from baked files");
    return texts;
}

}
