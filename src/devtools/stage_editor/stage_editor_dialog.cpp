/*
 * Runs the stage editor's window: it opens and saves stages, passes control input to the
 * StageEditor and copies the editor's state back out for display. Show loads the sprites and opens
 * a stage, then takes up work put aside earlier. After an edit, Render rereads the editor, so
 * refused input vanishes from the controls. Work is unsaved when Snapshot differs from
 * savedSnapshot_; that comparison decides whether leaving asks first and whether the destructor
 * writes the aside file.
 */
#include "devtools/stage_editor/stage_editor_dialog.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "common/files/game_file.h"
#include "common/texts/text.h"
#include "content/templates/entity_template.h"
#include "devtools/stage_editor/background_tiles.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/application.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/resources.h"
#include "schema/player/player.pb.h"
#include "ui/dialogs/confirm_dialog.h"
#include "ui/dialogs/full_screen_keyboard_dialog.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using Editing = StageEditor::Editing;

static const Logger log("Zedoza.Game.StageEditor");
static const QmlType<StageEditorDialog> registered;

static std::string HintFor(Editing editing) {
    switch (editing) {
        case Editing::Path: return "Click to add a point, drag to move it, shift-click to remove it.";
        case Editing::TowerPlacements:
            return "Click to add a placement, drag to move it, shift-click to remove it.";
        case Editing::MergeBoard: return "Drag a board by its marker; click the marker to change its cells.";
        case Editing::Background: break;
    }
    return "Click for the next tile, right-click for the one before, drag to spread it.";
}

static Vector2 ToVector(double x, double y) { return {static_cast<float>(x), static_cast<float>(y)}; }

QCoro::Task<> StageEditorDialog::Display(std::filesystem::path project) {
    return ShowDialog<StageEditorDialog>("UI/DevTools/StageEditorDialog",
                                         project.empty() ? ResourceRoot().parent_path() : project);
}

void StageEditorDialog::Show(std::filesystem::path project) {
    project_ = std::move(project);
    // Needed before Open, which passes the number of sprites to the editor as the limit for tile
    // numbers.
    canvas_->TileSprites = LoadTileSprites();
    connect(canvas_, &StageCanvas::edited, this, &StageEditorDialog::Render);

    for (const std::string& name : StageFiles::ListStages(project_)) stageNames_ << ToQt(name);
    if (stageNames_.isEmpty())
        return Tell("The editor needs the project's gamedata/ beside its assets/.", true);
    const QString played = ToQt(EntityTemplate::Name(GameState::Player->Record().cur_stage_etid())).mid(2);
    Open((stageNames_.contains(played) ? played : stageNames_.front()).toStdString());
    TakeUp();
}

// --- Files -------------------------------------------------------------------------------------------------

// One that can't be read leaves the stage before it open.
void StageEditorDialog::Open(std::string name) try {
    // What may fail to load goes into locals first; the members change after the last load has
    // succeeded.
    StageFiles files(project_, name);
    StageEditor editor(files.LoadStageData(), files.LoadEditorData(),
                       static_cast<int>(canvas_->TileSprites.size()));
    canvas_->Ground = files.LoadGround();
    files_ = files;
    editor_ = std::move(editor);
    // Points into the optional, whose value keeps its address when TakeUp later assigns another
    // editor.
    canvas_->Editor = &*editor_;
    // Taken from the editor and not from the files, so what its constructor tidies doesn't count
    // as a change.
    savedSnapshot_ = Snapshot();
    stageName_ = ToQt(name);
    if (!stageNames_.contains(stageName_)) stageNames_ << stageName_;
    Render();
} catch (const std::exception& error) {
    Tell(Text("Can't open ", name, ": ", error.what()), true);
}

void StageEditorDialog::Save(bool isWithGround) try {
    canvas_->forceActiveFocus();  // a number that is being typed counts now
    // So short a path has no segment to check, so the fault named here is the missing point. Other
    // faults don't stop the save; they are told after it.
    if (editor_->Stage().path.size() < 2) throw std::runtime_error(editor_->FindFault());
    files_->SaveStageData(editor_->Stage(), editor_->Settings());
    // After the write, so that a failed one leaves the work counted as unsaved.
    savedSnapshot_ = Snapshot();
    ForgetAside();
    if (isWithGround) {
        canvas_->Ground = ComposeBackground(editor_->Settings(), canvas_->TileSprites);
        files_->SaveBkgPng(canvas_->Ground);
    }
    const std::string fault = editor_->FindFault();
    Tell(Text("Stage Saved! ", fault.empty() ? "The next ./play has it." : fault), !fault.empty());
} catch (const std::exception& error) {
    Tell(Text("Not saved: ", error.what()), true);
}

// Blank tiles are no work to lose: they come with a mere look at the background.
std::string StageEditorDialog::Snapshot() const {
    if (!editor_) return {};
    StageEditorData settings = editor_->Settings();
    if (std::ranges::all_of(settings.editorTiles, std::logical_not())) settings.editorTiles.clear();
    return editor_->Stage().ToJson().dump() + settings.ToJson().dump();
}

QCoro::Task<bool> StageEditorDialog::MayDiscard() const {
    if (Snapshot() == savedSnapshot_) co_return true;
    co_return co_await ConfirmDialog::DisplayWarning("What you changed since the last save will be lost.");
}

static std::filesystem::path AsideFile() { return Application::DataFolder() / "UnsavedStage.json"; }

StageEditorDialog::~StageEditorDialog() {
    // They can differ only once a stage has been opened, so PutAside can rely on files_ and
    // editor_.
    if (Snapshot() != savedSnapshot_) PutAside();
    else ForgetAside();
}

// Called from the destructor, where an escaping exception would end the program, so a failure is
// logged instead.
void StageEditorDialog::PutAside() const try {
    const Json work{{"project", project_.string()},
                    {"stage", files_->StageName()},
                    {"changes", files_->FindChanges(editor_->Stage())},
                    {"settings", editor_->Settings().ToJson()}};
    GameFile::WriteAllText(AsideFile(), work.dump());
} catch (const std::exception& error) {
    log.Error("Lost what was unsaved in the stage editor: ", error.what());
}

// Not before the work is saved or given up, since the game may be killed meanwhile.
void StageEditorDialog::ForgetAside() {
    std::error_code alreadyGone;
    // Removes the file when it belongs to the open stage; work aside for another project or stage
    // stays. The error code keeps a missing file from throwing.
    if (std::exchange(isTakenUp_, false)) std::filesystem::remove(AsideFile(), alreadyGone);
}

void StageEditorDialog::TakeUp() try {
    if (!std::filesystem::exists(AsideFile())) return;
    const Json work = ParseJson(GameFile::ReadAllText(AsideFile()));
    if (work.at("project") != project_.string()) return;
    Open(work.at("stage"));
    // Open reports its own failure and keeps the stage before, so this makes sure that the changes
    // go onto the right one.
    if (!files_ || work.at("stage") != files_->StageName()) return;
    isTakenUp_ = true;

    Json stage = editor_->Stage().ToJson();
    // Replaces the top-level members named in the changes and leaves the others as the files have
    // them now: with just path in there, towerPositions stays as Open read it.
    stage.update(work.at("changes"));
    // savedSnapshot_ stays that of the files, so the work taken up still counts as unsaved.
    editor_ = StageEditor(StageData::FromJson(stage), StageEditorData::FromJson(work.at("settings")),
                          static_cast<int>(canvas_->TileSprites.size()));
    Render();
    Tell("Here is what you hadn't saved the last time.", false);
} catch (const std::exception& error) {
    Tell(Text("What you hadn't saved the last time can't be read: ", error.what()), true);
}

ScreenTask StageEditorDialog::SwitchTo(std::string name) {
    if (!co_await MayDiscard()) co_return;
    // Before Open, while isTakenUp_ still speaks of the stage being left.
    ForgetAside();
    Open(std::move(name));
}

ScreenTask StageEditorDialog::AskForNewStage() {
    const KeyboardEntryResult entry =
        co_await FullScreenKeyboardDialog::Display("", KeyboardType::Default, 60);
    if (entry.DidSubmit && !entry.TextEntry.empty()) SwitchTo(entry.TextEntry);
}

ScreenTask StageEditorDialog::CloseUnlessUnsaved() {
    if (!co_await MayDiscard()) co_return;
    // Changes still there have been given up, so the destructor must find no difference and not
    // put them aside.
    savedSnapshot_ = Snapshot();
    Close();
}

// --- Controls ----------------------------------------------------------------------------------------------

void StageEditorDialog::OnEditingChosen(int editing) {
    canvas_->forceActiveFocus();  // while the number still belongs to the grid that it was typed for
    editor_->SetEditing(static_cast<Editing>(editing));
    Render();
}

void StageEditorDialog::OnGridNumberTyped(int index, double number) {
    // grid_ holds the other numbers as last shown, so one typed number makes a full pair. A width
    // of 5 is below the least cell of 10: the editor ignores it and Render puts the old number
    // back.
    grid_[index] = number;
    if (index < 2) editor_->SetGridCellSize(ToVector(grid_[0], grid_[1]));
    else editor_->SetGridOffset(ToVector(grid_[2], grid_[3]));
    Render();
}

void StageEditorDialog::OnSnapToggled(bool isOn) {
    editor_->SnapToGrid = isOn;
    Render();
}

void StageEditorDialog::OnAdjustToggled(bool isOn) {
    editor_->AdjustHandlesWithGrid = isOn;
    Render();
}

void StageEditorDialog::OnCurveChosen(bool isCircle, bool isFlipped) {
    editor_->SetCurve(editor_->SelectedHandleIndex(), isCircle, isFlipped);
    Render();
}

void StageEditorDialog::OnInsertPointClicked() {
    editor_->InsertHandleBetween(editor_->SelectedHandleIndex(), editor_->SelectedHandleIndex() + 1);
    Render();
}

void StageEditorDialog::OnInsertBoardClicked() {
    editor_->InsertMergeBoard();
    Render();
}

void StageEditorDialog::OnBoardNumberTyped(int index, double number) {
    if (board_.isEmpty()) return;
    // The bound keeps the casts to int within range, and NaN fails it. ResizeMergeBoard applies
    // the limits for rows and columns, so 50 rows become 20.
    if (std::abs(number) <= EditorConfig::Extent) board_[index] = number;
    editor_->ResizeMergeBoard(editor_->SelectedHandleIndex(), static_cast<int>(board_[0]),
                              static_cast<int>(board_[1]), ToVector(board_[2], board_[3]));
    Render();
}

void StageEditorDialog::OnRemoveClicked() {
    editor_->RemoveHandle(editor_->SelectedHandleIndex());
    Render();
}

void StageEditorDialog::Render() {
    const StageData& stage = editor_->Stage();
    const Editing editing = editor_->CurEditing();
    const int selected = editor_->SelectedHandleIndex();
    const auto& [cell, offset] = editor_->StageEditorConfig();

    // Part lists its values in the order of StageEditor::Editing, which this cast and the one in
    // OnEditingChosen rely on.
    editing_ = static_cast<Part>(editing);
    grid_ = {cell.x, cell.y, offset.x, offset.y};
    snapToGrid_ = editor_->SnapToGrid;
    adjustHandlesWithGrid_ = editor_->AdjustHandlesWithGrid;

    hasSelection_ = selected >= 0;
    // The last point starts no segment: of 3 points, index 2 fails as 2 + 1 is not below 3.
    hasSegment_ = hasSelection_ && editing == Editing::Path && selected + 1 < std::ssize(stage.path);
    isCircle_ = hasSegment_ && stage.path[selected].circleStart;
    isFlipped_ = hasSegment_ && stage.path[selected].flipCircle;
    // Stays empty unless a board is selected, which is what OnBoardNumberTyped tests.
    board_.clear();
    if (hasSelection_ && editing == Editing::MergeBoard) {
        const StageData::MergeBoard& board = stage.mergeBoards[selected];
        board_ << board.rows << board.cols << board.cellSize.x << board.cellSize.y;
    }

    canvas_->update();
    const std::string fault = editor_->FindFault();
    // Comes last because Tell emits changed(), which must follow the new values.
    Tell(fault.empty() ? HintFor(editing) : Text(HintFor(editing), "\n", fault), !fault.empty());
}

void StageEditorDialog::Tell(const std::string& status, bool isTrouble) {
    status_ = ToQt(status);
    isTrouble_ = isTrouble;
    emit changed();
}

}

#include "moc_stage_editor_dialog.cpp"
