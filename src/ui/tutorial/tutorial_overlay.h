#pragma once

#include <QtQml/qqmlregistration.h>
#include <optional>
#include <string>

#include "ui/items/screen_item.h"
#include "ui/tutorial/ux_script_step.h"

namespace schema {
class LocalizationKey;
class UXScriptActionTutorialOverlay;
}

namespace Zedoza::Game {

// A few words and a hand that shows what to do. It is out of sight while what it is about is out of reach.
class TutorialOverlay : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, layoutName);  // "MiddleCenter", "Center" or "TopCenter"; any other shows no words
    SHOWN(QString, markup);
    SHOWN(bool, showsContinueButton);
    SHOWN(QString, gestureName);  // "Tap" or "Drag"; any other shows no hand
    SHOWN(bool, hasGesturePosition);
    SHOWN(QPointF, gesturePosition);  // of the fingertip

public:
    static constexpr const char* BuyButtonKey = "buy_tower";

    static TutorialOverlay* Create();  // on the tutorial's canvas; null without its layout
    // Whether something lies over what the running step is about, for the player to close.
    static bool HasGivenWay();
    void BeginHide();

    void ShowLayout(const QString& name, const schema::LocalizationKey& text,
                    bool showContinueButton = false);
    // Waits for the gesture element, words and all. A hand that doesn't follow stays where that first was.
    void TapOnElement(const std::string& key, bool follows);
    // To and fro, a second each way; left alone it rests where it has arrived. The ends are asked for in
    // every frame; without both there is no hand.
    using DragEnds = std::pair<QQuickItem*, QQuickItem*>;
    void ShowDragGesture(QQuickItem* subject, std::function<DragEnds()> findEnds);
    // As the action's own fields say.
    void Display(const schema::UXScriptActionTutorialOverlay& action);

private:
    ScreenTask Follow();
    void FindTarget();
    void AimDrag();
    std::optional<QPointF> PlaceGesture() const;
    void Refresh();
    bool IsTargetCovered() const;

    std::string gestureKey_, highlightKey_;  // of the target, which is looked for by one of them
    int looksForTarget_ = 0;
    bool followsTarget_ = true;
    QPointF gestureOffset_;
    std::function<DragEnds()> findDragEnds_;
    QPointer<QQuickItem> subject_, target_, dragTo_;
    double dragMovedAt_ = 0;  // seconds since start
    double dragSeconds_ = 0;  // on its way
};

// An action that shows an overlay until its step ends.
class OverlayAction : public IUXScriptAction {
public:
    void Begin(const schema::UXScriptAction& step) final;
    void OnActionMarkedComplete() final;

protected:
    virtual void Render(TutorialOverlay& overlay, const schema::UXScriptAction& step) = 0;

private:
    QPointer<TutorialOverlay> overlay_;
};

}
