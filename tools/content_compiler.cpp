// Compiles the authored game and its English texts: content_compiler FOLDER IDS RELEASE
// IDS is the table of the templates' ids, or the address of the service that assigns them. RELEASE is the
// folder that the content host serves.
#include <QCoreApplication>
#include <QCoroTask>
#include <iostream>

#include "common/files/game_file.h"
#include "content/build/entity_template_compiler.h"
#include "runtime/logging/logger.h"
#include "runtime/texts/baked_texts.h"

using namespace Zedoza;
using namespace Zedoza::Game;

int main(int argc, char** argv) {
    if (argc != 4) {
        std::cerr << "Usage: content_compiler FOLDER IDS RELEASE\n";
        return 2;
    }
    const QCoreApplication application(argc, argv);  // HTTP needs an event loop
    Logger::SetMinimumLevel(LogLevel::Warn);
    const auto content = QCoro::waitFor(EntityTemplateCompiler::LoadContentSetFromFolder(argv[1], argv[2]));
    if (!content) return 1;
    const std::filesystem::path release(argv[3]);
    EntityTemplateCompiler::WriteArchive(*content, release / "Data/GameData.bin");
    GameFile::WriteAllText(release / "CompiledLocalization/Localization-en-US.bin",
                           ReadAllBakedTexts()->SerializeAsString());
    // Whoever built the game, everybody may play it.
    using enum std::filesystem::perms;
    for (const std::filesystem::path& file : FileUtils::GatherFiles(release))
        std::filesystem::permissions(file, group_read | others_read, std::filesystem::perm_options::add);
    return 0;
}
