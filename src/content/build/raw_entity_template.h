#pragma once

#include <filesystem>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>

#include "common/files/json.h"

namespace Zedoza::Game {

// One source file as an author wrote it.
struct RawEntityTemplate {
    Json data;
    std::string fileName;
    std::string fileCheckSum;  // MD5 of the text
    std::string sourceText;

    // None and an error line when the file holds no JSON object.
    static std::optional<RawEntityTemplate> Load(const std::filesystem::path& file);
};

}
