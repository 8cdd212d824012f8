/*
 * Builds a second content folder in a temporary place: it copies the game data, edits the JSON
 * sources, compiles them into the archive and links what stays the same. The edits must come
 * before the compilation, since the archive is made from the edited files.
 */
#include "play/monkey/next_release.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "common/files/game_file.h"
#include "common/texts/text.h"
#include "content/build/entity_template_compiler.h"
#include "runtime/resources.h"

namespace Zedoza::Game {

namespace fs = std::filesystem;

namespace {

constexpr int LostWaves = 5;

template <class Change>
void Edit(const fs::path& file, Change change) {
    Json json = ParseJson(GameFile::ReadAllText(file));
    change(json);
    GameFile::WriteAllText(file, json.dump());
}

void TakeSnapjawOut(const fs::path& gamedata) {
    for (const char* file :
         {"towers/snapjaw.json", "projectiles/snapjaw_shot.json", "cards/card_snapjaw.json"})
        fs::remove(gamedata / file);
    Edit(gamedata / "chests/epic_card.json", [](Json& chest) {
        Json& outcomes = chest["components"]["lootTable"]["rolls"][0]["outcomes"];
        // From the back, since an erased outcome moves the later ones down: with hits at 1 and 2,
        // a forward walk would erase 1 and step over the other. The unsigned index is compared
        // before it is lowered, so it ends after 0.
        for (std::size_t i = outcomes.size(); i-- > 0;)
            if (outcomes[i].dump().find("e_card_snapjaw") != std::string::npos) outcomes.erase(i);
    });
}

void Shorten(const fs::path& stage) {
    Edit(stage, [](Json& json) {
        Json& waves = json["components"]["stage"]["waves"];
        // The stage must have at least five waves, or the range would begin before the first.
        waves.erase(waves.end() - LostWaves, waves.end());
    });
}

void AddLastStage(const fs::path& gamedata) {
    const fs::path stages = gamedata / "stages", added = stages / "added_by_the_monkey.json";
    fs::copy_file(stages / "mirefen.json", added);
    Edit(added, [](Json& json) {
        json["entityTemplateId"] = "e_added_by_the_monkey";
        // The copy loses its own successor, so the chain of stages ends with it.
        json["components"]["stage"].erase("nextStageEtid");
    });
    Edit(stages / "last_lantern.json",
         [](Json& json) { json["components"]["stage"]["nextStageEtid"] = "e_added_by_the_monkey"; });
    // The compiler is given this list along with the folder, so the new template needs its line
    // here.
    const fs::path ids = gamedata / "ids.txt";
    GameFile::WriteAllText(ids, GameFile::ReadAllText(ids) + "e_added_by_the_monkey\t299999\n");
}

}

NextRelease::NextRelease() {
    const fs::path gamedata = Folder() / "gamedata", current = ProgramFolder() / "../content";
    fs::copy(ResourceRoot().parent_path() / "gamedata", gamedata, fs::copy_options::recursive);
    TakeSnapjawOut(gamedata);
    for (const char* stage : {"frostmere", "gorvins_deep"})
        Shorten(gamedata / "stages" / Text(stage, ".json"));
    AddLastStage(gamedata);

    const auto content =
        QCoro::waitFor(EntityTemplateCompiler::LoadContentSetFromFolder(gamedata, gamedata / "ids.txt"));
    if (!content) throw std::runtime_error("The next release's content is faulty");
    fs::create_directory(Folder() / "Data");
    EntityTemplateCompiler::WriteArchive(*content, Folder() / "Data/GameData.bin");
    // Canonical, since a relative link would be resolved from the folder it lies in, not from
    // where the program runs.
    for (const char* unchanged : {"CompiledLocalization", "LanguageFonts"})
        fs::create_directory_symlink(fs::canonical(current / unchanged), Folder() / unchanged);
}

}
