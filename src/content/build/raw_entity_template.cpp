#include "content/build/raw_entity_template.h"

#include "common/files/game_file.h"
#include "common/files/hash.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.RawEntityTemplate");

std::optional<RawEntityTemplate> RawEntityTemplate::Load(const std::filesystem::path& file) {
    try {
        std::string text = GameFile::ReadAllText(file);
        Json data = Json::parse(text);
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
