#pragma once

#include <QCoroTask>
#include <filesystem>
#include <optional>
#include <string>

#include "content/build/content_set.h"

namespace Zedoza::Game::EntityTemplateCompiler {

// Equal content gives equal bytes, maps included, so players fetch only what a release has changed.
std::string Serialize(const google::protobuf::Message& message);

// Compiles every *json file below the folder. None after an error line with the reason.
// See EntityTemplatePreprocessor for the source of the ids.
QCoro::Task<std::optional<ContentSet>> LoadContentSetFromFolder(std::filesystem::path folder,
                                                                std::string idSource);

// Writes the archive that EntityTemplateManager reads.
void WriteArchive(const ContentSet& content, const std::filesystem::path& file);

}
