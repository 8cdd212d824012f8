// Compiles the authored game with its texts and fonts: content_compiler FOLDER IDS RELEASE
// IDS is the table of the templates' ids, or the address of the service that assigns them. RELEASE is the
// folder that the sandbox serves.
#include <QCoreApplication>
#include <QCoroTask>
#include <QTimer>
#include <iostream>

#include "common/files/game_file.h"
#include "content/build/entity_template_compiler.h"
#include "content/build/translation_compiler.h"
#include "content/templates/known_ets.h"
#include "runtime/logging/logger.h"
#include "runtime/resources.h"
#include "runtime/tasks/tasks.h"
#include "runtime/texts/baked_texts.h"

using namespace Zedoza;
using namespace Zedoza::Game;

namespace fs = std::filesystem;

// Whether the content has the templates that the code names, under the same ids.
static bool HasKnownTemplates(const ContentSet& content) {
    const auto& names = content.Index().entity_id_to_name();
    bool hasAll = true;
    const auto check = [&](std::int32_t id, const std::string& name) {
        const auto found = names.find(id);
        if (found != names.end() && found->second == name) return;
        std::cerr << "src/content/templates/known_ets.h knows " << name << " by the id " << id << ", which "
                  << (found == names.end() ? "no template has" : "belongs to " + found->second) << "\n";
        hasAll = false;
    };
#define KNOWN(name, id, templateName) check(id, #templateName);
    KNOWN_TEMPLATES(KNOWN)
#undef KNOWN
    return hasAll;
}

// Each folder beside the English sheets is a language.
static void WriteTexts(const fs::path& release) {
    const auto write = [&](const schema::LocalizationSet& texts) {
        GameFile::WriteAllText(release / Text("CompiledLocalization/Localization-", texts.locale(), ".bin"),
                               EntityTemplateCompiler::Serialize(texts));
    };
    const auto english = ReadAllBakedTexts();
    write(*english);
    for (const fs::directory_entry& folder : fs::directory_iterator(ResourceRoot() / "Localization")) {
        if (!folder.is_directory()) continue;
        const std::string locale = folder.path().filename();
        write(CompileTranslation(locale, *ReadAllBakedTexts("Localization/" + locale), *english).texts);
    }
}

// fonts/Russian/Static.ttf becomes LanguageFonts/Russian-Static.bin.
static void CopyFonts(const fs::path& fonts, const fs::path& release) {
    for (const fs::path& font : FileUtils::GatherFiles(fonts))
        if (font.extension() == ".ttf" || font.extension() == ".otf")
            GameFile::WriteAllText(
                release / "LanguageFonts" /
                    Text(font.parent_path().filename().string(), "-", font.stem().string(), ".bin"),
                GameFile::ReadAllText(font));
}

int main(int argc, char** argv) {
    if (argc != 4) {
        std::cerr << "Usage: content_compiler FOLDER IDS RELEASE\n";
        return 2;
    }
    const QCoreApplication application(argc, argv);  // HTTP needs an event loop, and frames to try again
    QTimer frames;
    frames.callOnTimeout(&AdvanceFrame);
    frames.start(std::chrono::milliseconds(10));
    Logger::SetMinimumLevel(LogLevel::Warn);
    const auto content = QCoro::waitFor(EntityTemplateCompiler::LoadContentSetFromFolder(argv[1], argv[2]));
    if (!content || !HasKnownTemplates(*content)) return 1;
    const std::filesystem::path release(argv[3]);
    WriteTexts(release);
    CopyFonts(std::filesystem::path(argv[1]) / "fonts", release);
    // Last, since by this file the build knows that all the others are there.
    EntityTemplateCompiler::WriteArchive(*content, release / "Data/GameData.bin");
    // Whoever built the game, everybody may play it.
    using enum std::filesystem::perms;
    for (const std::filesystem::path& file : FileUtils::GatherFiles(release))
        std::filesystem::permissions(file, group_read | others_read, std::filesystem::perm_options::add);
    return 0;
}
