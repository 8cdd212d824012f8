#pragma once

#include <QCoroTask>
#include <QPointer>
#include <QQuickItem>
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "ui/dialogs/base_dialog.h"
#include "ui/items/ui_element_registry.h"

namespace Zedoza::Game {

class BaseScene;
struct BaseSceneArguments;

// What is on screen: the scene, the dialogs in their layers, and where the back key goes.
class UIManager : public DialogHost, public std::enable_shared_from_this<UIManager> {
public:
    // Takes over the canvases of the main scene, which must exist.
    void Init();

    // --- Dialogs -----------------------------------------------------------------------------------------

    void ShowDialog(BaseDialogParams params) override;
    void OnDialogClosed(const BaseDialog& dialog) override;
    bool IsDialogOpen() const;

    // Called when a dialog closed and no waiting one took its place: a tutorial may begin.
    std::function<void()> OnDialogsSettled;

    // --- Back key ----------------------------------------------------------------------------------------

    // To the topmost dialog, else to the scene, else it asks whether to quit. Under a loading screen neither
    // gets it.
    void OnEscapePressed();
    QCoro::Task<> BeginPromptQuit();

    // Answers whether the back key is out of use, as during a tutorial.
    std::function<bool()> IsBackKeyIgnored;

    // --- Scenes ------------------------------------------------------------------------------------------

    // Replaces the active scene by "SceneElements/<name>/<name>", one load after the other. When the new one
    // can't be set up, the old one stays and the task fails.
    QCoro::Task<BaseScene*> LoadScene(std::string name, std::shared_ptr<BaseSceneArguments> arguments = {},
                                      bool fade = true);
    bool IsSceneActive(std::string_view name) const;
    bool IsLoadingScene() const { return loadsAsked_ != loadsEnded_; }

    QPointer<BaseScene> ActiveScene;
    std::function<void()> OnCrossFadeHalfComplete;  // runs while the screen is black

    // --- Placed assets -----------------------------------------------------------------------------------

    // Each answers the copy that it placed, null when there is no such asset.
    // Waits for scenes that are pictures, like the next ones.
    QQuickItem* SetBackground(std::string_view path);  // replaces the one before
    void ClearBackground();
    float BackgroundScaleFactor() const;  // 0 on a tall phone, up to 1 on a tablet
    QQuickItem* AddHUDElement(std::string_view path);
    QQuickItem* AddRawToDialogCanvas(std::string_view path,
                                     int layer = -1);  // -1: above the layers there are
    QQuickItem* AddRawToSystemCanvas(std::string_view path);

    // --- Everything at once ------------------------------------------------------------------------------

    void ToggleBlurBackground(bool on, bool animate);  // what lies under the dialogs
    // Waits for a moment that everything else gives way to, like the next ones.
    void BlurAll();  // the dialogs as well
    void UnBlurAll();
    void DisableUI();
    void EnableUI();

    UIElementRegistry Elements;

private:
    struct DialogLayer {
        QQuickItem* canvas = nullptr;
        QPointer<BaseDialog> dialog;
        std::deque<BaseDialogParams> waiting;
    };

    void BuildDialogLayer();
    int GetNextEmptyLayerOnTop();
    BaseDialog* GetTopmostDialog() const;
    bool HasHigherDialogThanLayer(int layer) const;
    void DisplayNextDialog();
    void DimUnderTopmostDialog();
    void DisplayDialogNow(BaseDialogParams params);

    QCoro::Task<> ReplaceScene(std::string name, std::shared_ptr<BaseSceneArguments> arguments);

    QPointer<QQuickItem> activeBackground_;
    std::vector<DialogLayer> layers_;  // lowest first; they stay once built

    // Scene loads take turns by these numbers.
    int loadsAsked_ = 0;
    int loadsEnded_ = 0;
};

}
