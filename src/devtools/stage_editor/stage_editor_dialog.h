#pragma once

#include <QtQml/qqmlregistration.h>
#include <filesystem>
#include <optional>

#include "devtools/stage_editor/stage_canvas.h"
#include "devtools/stage_editor/stage_files.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/screen_guards.h"

namespace Zedoza::Game {

// The controls around the stage editor's canvas. What it saves is played after the next build.
class StageEditorDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(StageCanvas* canvas MEMBER canvas_)
    SHOWN(QStringList, stageNames);
    SHOWN(QString, stageName);  // empty while none is open
    SHOWN(QString, status);
    SHOWN(bool, isTrouble);

    SHOWN(QList<double>, grid);  // a cell's width and height, the offset's x and y
    SHOWN(bool, snapToGrid);
    SHOWN(bool, adjustHandlesWithGrid);

    SHOWN(bool, hasSelection);
    SHOWN(bool, hasSegment);  // one starts at the selected point
    SHOWN(bool, isCircle);
    SHOWN(bool, isFlipped);
    SHOWN(QList<double>, board);  // the selected one's rows and columns, a cell's width and height

public:
    enum Part { Path, TowerPlacements, MergeBoard, Background };  // as StageEditor::Editing
    Q_ENUM(Part)

    // For the project whose assets the game shows, unless another is named.
    static QCoro::Task<> Display(std::filesystem::path project = {});
    // The window's close button, and the restart after a long sleep, ask nobody: unsaved work is put aside
    // and is back when the editor opens next.
    ~StageEditorDialog() override;

    void Show(std::filesystem::path project);
    void OnEscapePressed() override { CloseUnlessUnsaved(); }

    Q_INVOKABLE void OnStageChosen(const QString& name) { SwitchTo(name.toStdString()); }
    Q_INVOKABLE void OnNewStageClicked() { AskForNewStage(); }
    Q_INVOKABLE void OnSaveClicked() { Save(false); }
    Q_INVOKABLE void OnSaveGroundClicked() { Save(true); }

    Q_INVOKABLE void OnEditingChosen(int editing);
    Q_INVOKABLE void OnGridNumberTyped(int index, double number);
    Q_INVOKABLE void OnSnapToggled(bool isOn);
    Q_INVOKABLE void OnAdjustToggled(bool isOn);

    Q_INVOKABLE void OnCurveChosen(bool isCircle, bool isFlipped);
    Q_INVOKABLE void OnInsertPointClicked();
    Q_INVOKABLE void OnInsertBoardClicked();
    Q_INVOKABLE void OnBoardNumberTyped(int index, double number);
    Q_INVOKABLE void OnRemoveClicked();

private:
    SHOWN(Part, editing);

    void Open(std::string name);
    void Save(bool isWithGround);
    QCoro::Task<bool> MayDiscard() const;
    ScreenTask SwitchTo(std::string name);
    ScreenTask AskForNewStage();
    ScreenTask CloseUnlessUnsaved();

    void PutAside() const;
    void TakeUp();
    void ForgetAside();

    std::string Snapshot() const;
    void Render();
    void Tell(const std::string& status, bool isTrouble);

    StageCanvas* canvas_ = nullptr;
    std::filesystem::path project_;
    std::optional<StageFiles> files_;  // with the editor
    std::optional<StageEditor> editor_;
    std::string savedSnapshot_;
    bool isTakenUp_ = false;  // what the open stage holds also lies aside
    SuppressedBanner suppressedBanner_;
};

}
