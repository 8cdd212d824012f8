/*
 * Runs the tutorial's words and pointing hand from a loop that refreshes once a frame until the
 * overlay is disabled. The methods that say what to show only store it; the next refresh looks for
 * the target, decides whether the overlay is in sight and places the fingertip in the overlay's
 * own coordinates. OverlayAction ties this to a script's step: it creates the overlay when the
 * step begins and hides it when the step is complete.
 */
#include "ui/tutorial/tutorial_overlay.h"

#include <QEasingCurve>
#include <algorithm>
#include <cmath>

#include "presentation/asset_manager.h"
#include "presentation/qml/qml_type.h"
#include "presentation/qml/sight.h"
#include "runtime/device/real_time.h"
#include "runtime/service_locator.h"
#include "schema/content/tutorial.pb.h"
#include "ui/items/modal_item.h"
#include "ui/items/ui_utils.h"
#include "ui/scenes/scene_bindings.h"
#include "ui/texts/format.h"
#include "ui/tutorial/highlight_stage.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

static const QmlType<TutorialOverlay> registered;

TutorialOverlay* TutorialOverlay::Create() {
    auto* overlay = ServiceLocator::AssetManager->CreateAsset<TutorialOverlay>("UI/FTUE/TutorialOverlay");
    if (!overlay) return nullptr;
    // Nothing shows before the first Refresh, which comes a frame later, when the caller has said
    // what to show.
    overlay->setVisible(false);
    UIUtils::SetParent(*overlay, *SceneBindings::Instance()->TutorialCanvas);
    overlay->Follow();
    return overlay;
}

bool TutorialOverlay::HasGivenWay() {
    return std::ranges::any_of(SceneBindings::Instance()->TutorialCanvas->childItems(), [](auto* item) {
        const auto* overlay = qobject_cast<TutorialOverlay*>(item);
        // One that BeginHide has disabled may still be a child of the canvas until its deferred
        // deletion, and no longer counts.
        return overlay && overlay->isEnabled() && overlay->IsTargetCovered();
    });
}

void TutorialOverlay::BeginHide() {
    // This also ends the loop in Follow, which runs only while the item is enabled.
    setEnabled(false);
    setVisible(false);
    deleteLater();
}

void TutorialOverlay::ShowLayout(const QString& name, const schema::LocalizationKey& text,
                                 bool showContinueButton) {
    layoutName_ = name;
    markup_ = text.key().empty() ? QString() : QLoc::alize(text);
    showsContinueButton_ = showContinueButton;
}

void TutorialOverlay::TapOnElement(const std::string& key, bool follows) {
    gestureName_ = "Tap";
    gestureKey_ = key;
    followsTarget_ = follows;
}

void TutorialOverlay::ShowDragGesture(QQuickItem* subject, std::function<DragEnds()> findEnds) {
    gestureName_ = "Drag";
    subject_ = subject;
    findDragEnds_ = std::move(findEnds);
}

void TutorialOverlay::Display(const schema::UXScriptActionTutorialOverlay& action) {
    ShowLayout(ToQt(schema::UxTutorialOverlayType_Name(action.overlay_type())), action.body_text(),
               action.show_continue_button());
    gestureName_ = ToQt(action.gesture_type());
    if (action.reparent_gesture()) highlightKey_ = action.gesture_target().name();
    // Qt's y grows downwards, hence the minus: an offset of (10, 30) puts the fingertip 30 units
    // above the target's middle.
    gestureOffset_ = {action.gesture_offset().x(), -action.gesture_offset().y()};
}

ScreenTask TutorialOverlay::Follow() {
    for (co_await NextFrame(); isEnabled(); co_await NextFrame()) Refresh();
}

void TutorialOverlay::FindTarget() {
    const UIElementRegistry& elements = ServiceLocator::UI->Elements;
    if (!gestureKey_.empty()) {
        constexpr int Patience = 20;  // frames: a page comes in parts, a frame apart
        // The flag is true on the 20th look alone. After a find the counter stands at 20, so a
        // renewed search starts at 21 and doesn't pass true again.
        target_ = elements.GetGestureElement(gestureKey_, ++looksForTarget_ == Patience);
        if (target_) looksForTarget_ = Patience;  // should it go, the player has closed its dialog
    } else if (!highlightKey_.empty()) {
        const auto found = elements.GetHighlightableElements(highlightKey_, false);
        if (!found.empty()) target_ = found.front();
    }
    // This scrolls once for each find, since Refresh doesn't look again until the target is
    // destroyed and its QPointer turns null.
    if (target_) TaskExtensions::WrapErrors(UIUtils::ScrollToMiddle(target_));
}

void TutorialOverlay::AimDrag() {
    const auto [from, to] = findDragEnds_();
    const double passed = RealTime() - std::exchange(dragMovedAt_, RealTime());
    const double arrival = std::ceil(dragSeconds_);
    // New ends start the way over, which also throws away the long first interval, measured from a
    // dragMovedAt_ of 0. At 2.3 seconds the arrival is 3: without stirring the hand runs on to 3
    // and rests there, and the next stirring starts it from 0.
    if (from != target_ || to != dragTo_) dragSeconds_ = 0;
    else if (!Sight::IsStirring()) dragSeconds_ = std::min(dragSeconds_ + passed, arrival);
    else dragSeconds_ = (dragSeconds_ == arrival ? 0 : dragSeconds_) + passed;
    target_ = from;
    dragTo_ = to;
}

std::optional<QPointF> TutorialOverlay::PlaceGesture() const {
    const auto middleOf = [this](const QQuickItem* item) {
        return mapFromItem(item, item->boundingRect().center());
    };
    if (!target_) return {};
    if (!highlightKey_.empty() && !IsWithinReach(*target_)) return {};  // it would point at what covers it
    // A hand that doesn't follow takes its place anew after the overlay was hidden, because
    // Refresh then clears hasGesturePosition_.
    if (gestureName_ != "Drag")
        return hasGesturePosition_ && !followsTarget_ ? gesturePosition_ : middleOf(target_) + gestureOffset_;

    if (!dragTo_) return {};
    // The inner term rises from 0 to 1 in the first second and falls back in the next. Both 0.25
    // and 1.75 seconds give 0.25, which the easing turns into 0.125 of the way.
    const double way =
        QEasingCurve(QEasingCurve::InOutQuad).valueForProgress(1 - std::abs(std::fmod(dragSeconds_, 2) - 1));
    return middleOf(target_) + way * (middleOf(dragTo_) - middleOf(target_));
}

void TutorialOverlay::Refresh() {
    if (findDragEnds_) AimDrag();
    else if (!target_) FindTarget();
    if (!gestureKey_.empty()) setVisible(target_ && IsWithinReach(*target_));
    else setVisible(subject_ ? IsWithinReach(*subject_) : !ServiceLocator::UI->IsDialogOpen());

    // isVisible is asked after setVisible because it is also false while a parent is hidden.
    const std::optional<QPointF> position = isVisible() ? PlaceGesture() : std::nullopt;
    hasGesturePosition_ = position.has_value();
    gesturePosition_ = position.value_or(gesturePosition_);
    emit changed();
}

// One that is still looked for may be in the very dialog that is open.
bool TutorialOverlay::IsTargetCovered() const {
    const QQuickItem* target = subject_ ? subject_ : target_;
    return target ? IsCovered(*target) : gestureKey_.empty() && ServiceLocator::UI->IsDialogOpen();
}

void OverlayAction::Begin(const schema::UXScriptAction& step) {
    overlay_ = TutorialOverlay::Create();
    if (overlay_) Render(*overlay_, step);
}

void OverlayAction::OnActionMarkedComplete() {
    if (overlay_) overlay_->BeginHide();
}

}

#include "moc_tutorial_overlay.cpp"
