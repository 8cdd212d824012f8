/*
 * Reads and writes the JSON documents, the id table and the ground picture that belong to one
 * stage. Loading merges the stage's own document with the templates it inherits from and keeps the
 * result in loaded_. Saving compares the edited stage with loaded_ and puts only the differing
 * keys into the stage's file, so an existing stage has to be loaded through the same object before
 * it is saved. SaveBkgPng changes a stage file that is already there, so it comes after a first
 * save.
 */
#include "devtools/stage_editor/stage_files.h"

#include <QBuffer>
#include <QImage>
#include <algorithm>
#include <nlohmann/json.hpp>
#include <sstream>

#include "common/files/game_file.h"
#include "common/texts/qt_text.h"
#include "common/texts/text.h"
#include "content/build/content_set.h"
#include "presentation/pictures/svg_image.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

namespace fs = std::filesystem;

static const Logger log("Zedoza.Game.StageEditor");

namespace {

fs::path StagesOf(const fs::path& project) { return project / "gamedata/stages"; }
// Relative to assets/ and without an extension, which is the form stageBkgPrefab stores:
// hollow_path gives Art/Game/Bkgs/hollow_path_bkg. Whoever needs a file adds .png or .svg.
std::string GroundOf(const std::string& stageName) { return "Art/Game/Bkgs/" + stageName + "_bkg"; }

Json ReadJson(const fs::path& file) { return ParseJson(GameFile::ReadAllText(file)); }

// Sources are for everybody to read, unlike a player's files.
void WriteSource(const fs::path& file, std::string_view contents) {
    fs::create_directories(file.parent_path());
    GameFile::WriteAllText(file, contents);
    // Comes after the write, because the file has to exist by then. The bits are added to those it
    // has.
    fs::permissions(file, fs::perms::group_read | fs::perms::others_read, fs::perm_options::add);
}

// Recurses through arrays and objects, for example {"a": 1, "b": [2, 3]}. Keys go through dump as
// well, so that quotes in them are escaped.
std::string OnOneLine(const Json& value) {
    if (!value.is_structured()) return value.dump();
    std::string line;
    for (const auto& [key, item] : value.items())
        line += Text(line.empty() ? "" : ", ", value.is_object() ? Text(Json(key).dump(), ": ") : "",
                     OnOneLine(item));
    return value.is_object() ? Text("{", line, "}") : Text("[", line, "]");
}

// As authors write it: what fits on a line stands on one, so that a stage has a wave a line.
std::string LayOut(const Json& value, std::size_t indent, std::size_t taken) {
    constexpr std::size_t LineLength = 119;
    std::string line = OnOneLine(value);
    // The outermost value is always broken up. Below it, indent, key and text have to fit
    // together: at indent 4 with the 9 characters of "waves": there is room for 106 more, and with
    // 107 the value is split. A comma after it isn't counted.
    if (!value.is_structured() || (indent > 0 && indent + taken + line.size() <= LineLength)) return line;
    std::string lines;
    for (const auto& [key, item] : value.items()) {
        const std::string name = value.is_object() ? Text(Json(key).dump(), ": ") : "";
        lines += Text(lines.empty() ? "\n" : ",\n", std::string(indent + 2, ' '), name,
                      LayOut(item, indent + 2, name.size()));
    }
    lines += Text("\n", std::string(indent, ' '));
    return value.is_object() ? Text("{", lines, "}") : Text("[", lines, "]");
}

void WriteJson(const fs::path& file, const Json& document) {
    WriteSource(file, LayOut(document, 0, 0) + "\n");
}

}

StageFiles::StageFiles(fs::path project, std::string stageName)
    : project_(std::move(project)), stageName_(std::move(stageName)) {
    // The name becomes part of file paths and of the template's name, so an empty one, a slash or
    // a dot must not get through.
    if (!IsStageName(stageName_)) throw FileError("A stage's name has only small letters, digits and _");
}

bool StageFiles::IsStageName(std::string_view name) {
    return !name.empty() && name.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_") == name.npos;
}

std::vector<std::string> StageFiles::ListStages(const fs::path& project) {
    std::vector<std::string> names;
    // Given an error code, the iterator of a folder that can't be opened equals the end, so the
    // list is then empty and nothing is thrown.
    std::error_code withoutSources;
    for (const fs::path& file : fs::directory_iterator(StagesOf(project), withoutSources))
        if (file.extension() == ".json" && IsStageName(file.stem().string())) names.push_back(file.stem());
    std::ranges::sort(names);
    return names;
}

fs::path StageFiles::DataPath() const { return StagesOf(project_) / (stageName_ + ".json"); }
fs::path StageFiles::BkgPath() const { return project_ / "assets" / (GroundOf(stageName_) + ".png"); }

// Not under gamedata/, where every such file is taken for a template.
fs::path StageFiles::EditorDataPath() const {
    return project_ / "tools/stage_editor" / (stageName_ + "_editor.json");
}

// --- Reading -----------------------------------------------------------------------------------------------

Json StageFiles::ReadDocument() const {
    if (fs::exists(DataPath())) return ReadJson(DataPath());
    // The start of a new stage, held in memory only until SaveStageData writes it.
    return {{"entityTemplateId", "e_" + stageName_},
            {"inherits", "e_long_road"},
            {"components", {{"stage", Json::object()}}},
            {"tags", Json::array({"Stage"})}};
}

// The component "stage" as the game will see it.
Json StageFiles::WithInherited(Json document) const {
    std::map<std::string, Json> others;  // by template name
    // Files that don't hold a JSON object are passed over, so one broken stage doesn't keep the
    // others from loading.
    for (const std::string& name : ListStages(project_))
        if (Json other = TryParseJson(GameFile::ReadAllText(StageFiles(project_, name).DataPath()));
            other.is_object())
            others[other.value("entityTemplateId", "")] = other;

    // Merges the nearest parent first and then its ancestors. extract takes each template out of
    // the map, so a ring such as a, b, a comes to an end instead of looping forever.
    for (std::string parentName = document.value("inherits", ""); auto parent = others.extract(parentName);) {
        ContentSet::Merge(document, parent.mapped());
        parentName = parent.mapped().value("inherits", "");
    }
    return document.at("components").at("stage");
}

StageData StageFiles::LoadStageData() {
    // Emptied first, so that a load that throws doesn't leave an older stage to compare with.
    loaded_ = {};
    if (fs::exists(DataPath())) loaded_ = StageData::FromJson(WithInherited(ReadDocument()));
    else log.Info("Stage file does not exists, saving will create a new one.");
    return loaded_;
}

StageEditorData StageFiles::LoadEditorData() const {
    return fs::exists(EditorDataPath()) ? StageEditorData::FromJson(ReadJson(EditorDataPath()))
                                        : StageEditorData();
}

QImage StageFiles::LoadGround() const {
    const std::string ground = WithInherited(ReadDocument()).value("stageBkgPrefab", "");
    // A drawing goes before a PNG of the same name. QImage is null for a path it can't load, which
    // covers a stage without a ground.
    const fs::path drawn = project_ / "assets" / (ground + ".svg");
    if (fs::exists(drawn)) return RenderSvg(ToQt(drawn.string()), 1);
    return QImage(ToQt((project_ / "assets" / (ground + ".png")).string()));
}

// --- Writing -----------------------------------------------------------------------------------------------

Json StageFiles::FindChanges(const StageData& stage) const {
    const Json before = loaded_.ToJson(), after = stage.ToJson();
    Json changes = Json::object();
    // Both sides come from ToJson, so the layout of the file doesn't count as a change. A list is
    // taken whole even if one item differs. at throws on a missing key, so ToJson has to give the
    // same keys for every stage.
    for (const auto& [key, list] : after.items())
        if (list != before.at(key)) changes[key] = list;
    return changes;
}

void StageFiles::SaveStageData(const StageData& stage, const StageEditorData& settings) {
    // Asked before anything is written, since WriteJson below creates this file.
    const bool isNew = !fs::exists(DataPath());
    const Json stored = ReadDocument();
    Json document = stored;
    document["components"]["stage"].update(isNew ? stage.ToJson() : FindChanges(stage));
    // Before the stage file is written: if no id can be had, the stage stays new and the next save
    // tries again.
    if (isNew) AssignId();
    if (document != stored) WriteJson(DataPath(), document);
    // Only after the write, so that changes which failed to reach the file are still found as
    // changes next time.
    loaded_ = stage;
    WriteJson(EditorDataPath(), settings.ToJson());
    log.Info("Stage Saved!");
}

// One above all that there have been.
void StageFiles::AssignId() const {
    const fs::path table = project_ / "gamedata/ids.txt";
    std::string text = GameFile::ReadAllText(table);
    std::istringstream lines(text);
    std::int32_t highest = 0, id = 0;
    // Ids of 7, 12 and 9 make the new one 13. The continue below still runs the step that updates
    // highest.
    for (std::string name; lines >> name >> id; highest = std::max(highest, id)) {
        if (name != "e_" + stageName_) continue;
        // The id of a save that failed later on is taken up; that of another template is not.
        for (const fs::path& file : FileUtils::GatherFiles(table.parent_path()))
            if (const Json other = TryParseJson(GameFile::ReadAllText(file));
                other.is_object() && other.value("entityTemplateId", "") == name)
                throw FileError(Text(name, " is taken by ", file.filename().string()));
        return;
    }
    // Otherwise the new entry would run on from the last line.
    if (!text.ends_with('\n')) text += '\n';
    WriteSource(table, Text(text, "e_", stageName_, "\t", highest + 1, "\n"));
}

void StageFiles::SaveBkgPng(const QImage& picture) const {
    // Encoded in memory first, so a failure here leaves the picture on disk as it was.
    QBuffer png;
    if (!picture.save(&png, "PNG")) throw FileError("The picture can't be encoded");
    WriteSource(BkgPath(), png.data().toStdString());

    Json document = ReadJson(DataPath());
    Json& ground = document["components"]["stage"]["stageBkgPrefab"];
    // exchange puts in the new name and gives back the old one, so the document is rewritten only
    // if the ground had another name.
    if (std::exchange(ground, GroundOf(stageName_)) != GroundOf(stageName_)) WriteJson(DataPath(), document);
}

}
