/*
 * Stacks dialogs in layers, lets others wait for their turn, and places backgrounds, HUD parts and
 * raw items on the scene's canvases. A request is displayed at once or queued in its layer; when a
 * dialog closes, its layer is freed and the next one waiting is shown, or the dialogs are reported
 * as settled. The dim and the back key follow the topmost dialog. Init must run first, since it
 * makes the layer 0 that IsDialogOpen relies on.
 */
#include "ui/ui_manager.h"

#include <QCoreApplication>

#include "presentation/asset_manager.h"
#include "presentation/drawing_buffers.h"
#include "presentation/sound_manager.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "runtime/tasks/view_event_bus.h"
#include "runtime/texts/loc.h"
#include "ui/base_scene.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/dialogs/confirm_dialog.h"
#include "ui/items/ui_utils.h"
#include "ui/loading_screen.h"
#include "ui/scenes/scene_bindings.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.UIManager");

void UIManager::Init() {
    // shared_from_this needs an owning shared_ptr, so this can't move into the constructor.
    ServiceLocator::Dialogs = shared_from_this();
    BuildDialogLayer();
}

void UIManager::BuildDialogLayer() {
    auto* canvas = new QQuickItem;
    UIUtils::SetParent(*canvas, *SceneBindings::Instance()->DialogCanvas);
    // Qt Quick draws later siblings above earlier ones, so a layer's index is also its height.
    layers_.emplace_back().canvas = canvas;
}

// The empty layer right above the topmost open dialog.
int UIManager::GetNextEmptyLayerOnTop() {
    // Gaps are not filled: with dialogs in layers 0 and 2 of four the answer is 3, not 1. With one
    // in layer 3 a fifth layer is built and the answer is 4.
    std::size_t layer = layers_.size();
    while (layer > 0 && !layers_[layer - 1].dialog) --layer;
    if (layer == layers_.size()) BuildDialogLayer();
    return static_cast<int>(layer);
}

// A system dialog lies above the others, even above one that came later.
BaseDialog* UIManager::GetTopmostDialog() const {
    BaseDialog* topmost = nullptr;
    // A later layer wins unless the dialog found so far is a system one and the later one is not.
    // Of two system dialogs the higher is taken.
    for (const DialogLayer& layer : layers_)
        if (layer.dialog && (!topmost || layer.dialog->BaseParameters.IsSystemDialog ||
                             !topmost->BaseParameters.IsSystemDialog))
            topmost = layer.dialog;
    return topmost;
}

void UIManager::DimUnderTopmostDialog() {
    const BaseDialog* dialog = GetTopmostDialog();
    QQuickItem* dim = SceneBindings::Instance()->DialogDim;
    dim->setProperty("isShown", dialog != nullptr);
    if (!dialog) return;
    // stackBefore works only between siblings, so the dim moves to the dialog's parent first.
    dim->setParentItem(dialog->parentItem());
    dim->stackBefore(dialog);
}

bool UIManager::HasHigherDialogThanLayer(int layer) const {
    // Dialogs that wait count as much as open ones, so a request for a lower layer doesn't
    // overtake them.
    return std::any_of(layers_.begin() + layer + 1, layers_.end(),
                       [](const DialogLayer& higher) { return higher.dialog || !higher.waiting.empty(); });
}

bool UIManager::IsDialogOpen() const { return layers_.front().dialog || HasHigherDialogThanLayer(0); }

void UIManager::ShowDialog(BaseDialogParams params) {
    if (params.DialogLayer == BaseDialogParams::TopLayer) params.DialogLayer = GetNextEmptyLayerOnTop();
    // A layer that doesn't exist throws here.
    DialogLayer& layer = layers_.at(params.DialogLayer);
    // A system dialog doesn't wait for the one in its own layer, but it does wait for those above.
    // It won't replace the open one, since DisplayDialogNow picks an empty layer.
    const bool isTaken = layer.dialog && !params.IsSystemDialog;
    if (isTaken || HasHigherDialogThanLayer(params.DialogLayer)) layer.waiting.push_back(std::move(params));
    else DisplayDialogNow(std::move(params));
}

void UIManager::DisplayDialogNow(BaseDialogParams params) {
    log.Write(LogLevel::Trace, "displayed popup: ", params.AssetName);
    Stats::Count(StatsAction::popup_opened, StatsProp::name, params.AssetName);
    auto* dialog = ServiceLocator::AssetManager->CreateAsset<BaseDialog>(params.AssetName);
    if (!dialog) {
        // For whoever asked it is as if the player had closed it at once.
        if (params.OnClosed) params.OnClosed();
        DisplayNextDialog();
        if (params.Complete) params.Complete(nullptr);
        return;
    }
    // The layer it waited in only set its turn; it is shown above whatever is open now. The
    // reference below is taken after this call, which may add a layer.
    params.DialogLayer = GetNextEmptyLayerOnTop();
    DialogLayer& layer = layers_[params.DialogLayer];
    // OnDialogClosed finds the layer by this pointer, so it is set before PrepareShow can fail and
    // the dialog is closed.
    layer.dialog = dialog;
    UIUtils::SetParent(*dialog,
                       params.IsSystemDialog ? *SceneBindings::Instance()->SystemCanvas : *layer.canvas);
    DimUnderTopmostDialog();
    try {
        dialog->PrepareShow(std::move(params));
    } catch (const std::exception& error) {
        // Its error must not reach the dialog that it waited for, which is in the middle of closing.
        log.Error("Failed to show ", dialog->BaseParameters.AssetName, ": ", error.what());
        return dialog->Close();
    }

    schema::ViewEvent opened;
    opened.mutable_popup_opened()->set_popup_name(dialog->TypeName());
    ViewEventBus::RaiseAfterFrame(std::move(opened));
}

// The next one waiting, unless a dialog above it is still open.
void UIManager::DisplayNextDialog() {
    // The search runs from the top down and stops at the first open dialog, so what waits in that
    // layer or below stays queued.
    for (auto layer = layers_.rbegin(); layer != layers_.rend() && !layer->dialog; ++layer) {
        if (layer->waiting.empty()) continue;
        BaseDialogParams params = std::move(layer->waiting.front());
        // The entry leaves the queue before it is displayed, because a layout that can't be made
        // leads back here and would be tried again without end.
        layer->waiting.pop_front();
        return DisplayDialogNow(std::move(params));
    }
    DimUnderTopmostDialog();
    // A dialog may still be open at this point: settled means that no other follows now.
    if (OnDialogsSettled) OnDialogsSettled();
}

void UIManager::OnDialogClosed(const BaseDialog& dialog) {
    Stats::Count(StatsAction::popup_closed, StatsProp::name, dialog.BaseParameters.AssetName);
    if (const auto sound = ServiceLocator::Sound; sound && dialog.BaseParameters.PlayCloseSound)
        sound->PlayClip("PopupClose");
    // The layer is freed before DisplayNextDialog, whose search would otherwise stop at the closed
    // dialog.
    for (DialogLayer& layer : layers_)
        if (layer.dialog == &dialog) layer.dialog.clear();
    DisplayNextDialog();
    // This is asked after the next dialog had its chance, so the buffers are kept from one dialog
    // to the next.
    if (!IsDialogOpen()) DropDrawingBuffersAfter(dialog);
    log.Write(LogLevel::Trace, "closed popup: ", dialog.BaseParameters.AssetName);
}

void UIManager::OnEscapePressed() {
    if (IsBackKeyIgnored && IsBackKeyIgnored()) return;
    BaseDialog* const dialog = GetTopmostDialog();
    const QQuickItem* const topmost = dialog ? static_cast<QQuickItem*>(dialog) : ActiveScene.data();
    // Something lies over what the key would act on, so the key goes to the loading screen if one
    // is shown and is otherwise swallowed.
    if (topmost && IsCovered(*topmost)) {
        if (LoadingScreen* waiting = LoadingScreen::Shown()) waiting->OnEscapePressed();
        return;
    }
    // The topmost dialog takes the key before the scene does, and only without either does the
    // player get the prompt to quit.
    if (dialog) return dialog->OnEscapePressed();
    if (ActiveScene) return ActiveScene->OnEscapePressed();
    TaskExtensions::WrapErrors(BeginPromptQuit());
}

QCoro::Task<> UIManager::BeginPromptQuit() {
    const bool isConfirmed =
        co_await ConfirmDialog::Display(ConfirmDisposition::Warning, Loc::alize("quit_prompt_header"),
                                        Loc::alize("quit_prompt_body"), {}, {}, true);
    if (isConfirmed) QCoreApplication::quit();
}

static QQuickItem* Place(std::string_view path, QQuickItem& canvas) {
    auto* placed = ServiceLocator::AssetManager->CreateAsset<QQuickItem>(path);
    // An asset that can't be made gives null, which the callers pass on.
    if (placed) UIUtils::SetParent(*placed, canvas);
    return placed;
}

QQuickItem* UIManager::SetBackground(std::string_view path) {
    // The old background goes even if the new one can't be made, which leaves none.
    ClearBackground();
    activeBackground_ = Place(path, *SceneBindings::Instance()->BackgroundCanvas);
    return activeBackground_;
}

void UIManager::ClearBackground() {
    if (activeBackground_) activeBackground_->deleteLater();
}

float UIManager::BackgroundScaleFactor() const {
    // A background is 1242 units wide and ten lengths high; these are the lengths a unit has on either
    // screen.
    constexpr float MinScaleBackground = 0.0037183789536356926f, MaxScaleBackground = 0.006038648076355457f;
    const QSizeF screen = SceneBindings::Instance()->size();
    // Only the ratio of width to height counts. A ratio of 0.6 gives about 0.00483, which lies
    // 0.48 of the way between the limits; 0.75 gives about 1, and wider screens are clamped to 1.
    const auto scale = static_cast<float>(10 * screen.width() / (1242 * screen.height()));
    return std::clamp((scale - MinScaleBackground) / (MaxScaleBackground - MinScaleBackground), 0.0f, 1.0f);
}

QQuickItem* UIManager::AddHUDElement(std::string_view path) {
    return Place(path, *SceneBindings::Instance()->HUDCanvas);
}

QQuickItem* UIManager::AddRawToDialogCanvas(std::string_view path, int layer) {
    // A negative layer means the dialog canvas itself, beside the layers; one that doesn't exist
    // throws.
    return Place(path, layer < 0 ? *SceneBindings::Instance()->DialogCanvas : *layers_.at(layer).canvas);
}

QQuickItem* UIManager::AddRawToSystemCanvas(std::string_view path) {
    return Place(path, *SceneBindings::Instance()->SystemCanvas);
}

void UIManager::ToggleBlurBackground(bool on, bool animate) {
    SceneBindings::Instance()->SetBlur(on ? SceneBindings::UnderDialogs : SceneBindings::NoBlur, animate);
}

void UIManager::BlurAll() { SceneBindings::Instance()->SetBlur(SceneBindings::WithDialogs, false); }

void UIManager::UnBlurAll() { SceneBindings::Instance()->SetBlur(SceneBindings::NoBlur, false); }

// An invisible item and its children take no input either, so this also stops touches.
void UIManager::DisableUI() { SceneBindings::Instance()->setVisible(false); }

void UIManager::EnableUI() { SceneBindings::Instance()->setVisible(true); }

}
