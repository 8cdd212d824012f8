#pragma once

#include <QQuickItem>

namespace Zedoza::Game {

// The root of the scene "Main": the canvases on which everything else is placed, from the background up.
// Its layout fills them in.
class SceneBindings : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* backgroundCanvas MEMBER BackgroundCanvas)
    Q_PROPERTY(QQuickItem* sceneCanvas MEMBER SceneCanvas)
    Q_PROPERTY(QQuickItem* hudCanvas MEMBER HUDCanvas)
    Q_PROPERTY(QQuickItem* featureBarCanvas MEMBER FeatureBarCanvas)
    Q_PROPERTY(QQuickItem* dialogCanvas MEMBER DialogCanvas)
    Q_PROPERTY(QQuickItem* adBarCanvas MEMBER AdBarCanvas)
    Q_PROPERTY(QQuickItem* tutorialCanvas MEMBER TutorialCanvas)
    Q_PROPERTY(QQuickItem* systemCanvas MEMBER SystemCanvas)
    Q_PROPERTY(QQuickItem* transitionCanvas MEMBER TransitionCanvas)
    Q_PROPERTY(QQuickItem* bootCanvas MEMBER BootCanvas)
    Q_PROPERTY(QQuickItem* dialogDim MEMBER DialogDim)
    Q_PROPERTY(Blur blur READ CurrentBlur NOTIFY blurChanged)
    Q_PROPERTY(bool isBlurAnimated MEMBER isBlurAnimated_ NOTIFY isBlurAnimatedChanged)

public:
    enum Blur { NoBlur, UnderDialogs, WithDialogs };
    Q_ENUM(Blur)

    QQuickItem* BackgroundCanvas = nullptr;
    QQuickItem* SceneCanvas = nullptr;
    QQuickItem* HUDCanvas = nullptr;
    QQuickItem* FeatureBarCanvas = nullptr;
    QQuickItem* DialogCanvas = nullptr;
    QQuickItem* AdBarCanvas = nullptr;
    QQuickItem* TutorialCanvas = nullptr;
    QQuickItem* SystemCanvas = nullptr;
    QQuickItem* TransitionCanvas = nullptr;
    QQuickItem* BootCanvas = nullptr;  // the boot screen, under the system's dialogs
    QQuickItem* DialogDim = nullptr;   // lies under the topmost dialog; its property isShown fades it

    // The bindings of the running game; null before its main scene exists.
    static SceneBindings* Instance();

    SceneBindings();
    ~SceneBindings() override;

    Blur CurrentBlur() const { return blur_; }
    void SetBlur(Blur blur, bool isAnimated);

signals:
    void blurChanged();
    void isBlurAnimatedChanged();

private:
    Blur blur_ = NoBlur;
    bool isBlurAnimated_ = false;
};

}
