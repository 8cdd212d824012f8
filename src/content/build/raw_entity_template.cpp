/*
 * Reads one template file into its parsed data, its path, a checksum and its source text, and
 * turns every exception on the way into an error line and an empty result.
 */
#include "content/build/raw_entity_template.h"

#include <set>

#include "common/files/game_file.h"
#include "common/files/hash.h"
#include "common/texts/text.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.RawEntityTemplate");

// The parser would keep one of two members of the same name, and say nothing.
static Json ParseWithoutDuplicates(const std::string& text) {
    std::vector<std::set<std::string>> keys;  // of the objects around the present place
    return Json::parse(text, [&](int, Json::parse_event_t event, Json& parsed) {
        if (event == Json::parse_event_t::object_start) keys.emplace_back();
        if (event == Json::parse_event_t::object_end) keys.pop_back();
        // Each open object has its own set, so {"a":{"b":1},"b":2} passes while {"a":1,"a":2}
        // throws.
        if (event == Json::parse_event_t::key && !keys.back().insert(parsed).second)
            throw std::runtime_error(Text("an object has ", parsed.dump(), " twice"));
        return true;
    });
}

std::optional<RawEntityTemplate> RawEntityTemplate::Load(const std::filesystem::path& file) {
    try {
        std::string text = GameFile::ReadAllText(file);
        Json data = ParseWithoutDuplicates(text);
        // The order of the members matters: a braced list is evaluated from left to right, so the
        // checksum is taken before the text is moved away. Valid JSON with a list or plain value
        // at the top is refused.
        if (data.is_object())
            return RawEntityTemplate{std::move(data), file.string(), HashUtils::CreateMD5(text),
                                     std::move(text)};
        log.Error(file.string(), " didn't contain a dictionary, might be invalid JSON");
    } catch (const std::exception& error) {
        log.Error("Caught exception parsing ", file.string(), " ", error.what());
    }
    return {};
}

}
