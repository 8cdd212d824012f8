#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "devtools/stage_editor/stage_data.h"

class QImage;

namespace Zedoza::Game {

// The files of one stage in the project's sources. Whatever can't be read or written throws a std::exception,
// and a file is replaced whole or not at all.
class StageFiles {
public:
    // The project is the folder that holds gamedata/ and assets/; the name is "hollow_path" for
    // e_hollow_path.
    StageFiles(std::filesystem::path project, std::string stageName);

    static std::vector<std::string> ListStages(const std::filesystem::path& project);  // by name
    static bool IsStageName(std::string_view name);  // small letters, digits and _

    const std::string& StageName() const { return stageName_; }
    std::filesystem::path DataPath() const;
    std::filesystem::path EditorDataPath() const;
    std::filesystem::path BkgPath() const;

    // With what the stage inherits. Without its file it is empty.
    StageData LoadStageData();
    StageEditorData LoadEditorData() const;
    QImage LoadGround() const;  // null without one

    // The lists that differ from what was loaded, whatever became of the file since.
    Json FindChanges(const StageData& stage) const;
    // Writes only these, so that the others stay as they are written or inherited. A new stage gets an id as
    // well.
    void SaveStageData(const StageData& stage, const StageEditorData& settings);
    // Makes the picture the ground of the saved stage.
    void SaveBkgPng(const QImage& picture) const;

private:
    Json ReadDocument() const;
    Json WithInherited(Json document) const;
    void AssignId() const;

    std::filesystem::path project_;
    std::string stageName_;
    StageData loaded_;
};

}
