#pragma once

#include <QPointer>
#include <QQuickPaintedItem>
#include <string>
#include <vector>

#include "runtime/tasks/screen_task.h"

namespace schema {
class UXScriptAction;
}

namespace Zedoza::Game {

// Whether a finger could do something with it: it is shown, usable, not scrolled away, and nothing lies over
// it.
bool IsWithinReach(const QQuickItem& item);

// An area that a tutorial may keep bright and tappable, for as long as it exists:
//     UXHighlightableElement { anchors.fill: parent; highlightKey: "shop" }
class UXHighlightableElement : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString highlightKey MEMBER highlightKey_ NOTIFY highlightKeyChanged)
    Q_PROPERTY(bool dupeIsError MEMBER dupeIsError_)
    // For what the layout shows only meanwhile, such as a glow.
    Q_PROPERTY(bool isHighlighted MEMBER isHighlighted_ NOTIFY isHighlightedChanged)

signals:
    void highlightKeyChanged();
    void isHighlightedChanged();

private:
    void componentComplete() override;
    void wheelEvent(QWheelEvent* event) override;
    void Register();

    QString highlightKey_;
    std::string registeredKey_;
    bool dupeIsError_ = true;
    bool isHighlighted_ = false;
};

// The tutorial's underlay: it dims the screen and catches every touch but those on the highlighted elements,
// which stay where they are and show through it. It gives way while none of them is within reach: the back
// key is out of use, so the player would be locked in.
class HighlightStage : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor color MEMBER color_)
    Q_PROPERTY(QColor edgeColor MEMBER edgeColor_)
    Q_PROPERTY(qreal clickCatchOpacity MEMBER clickCatchOpacity_ NOTIFY changed)  // to fade to; 0: hidden
    Q_PROPERTY(bool isFading MEMBER isFading_ NOTIFY isFadingChanged)             // or to jump to
    Q_PROPERTY(bool isCatching MEMBER isCatching_ NOTIFY changed)
    Q_PROPERTY(QString debugText MEMBER debugText_ NOTIFY changed)

public:
    static HighlightStage& Instance();  // that of the main scene

    HighlightStage();

    void ShowClickCatch(qreal opacity);  // one that is shown already turns opaque at once
    void HideClickCatchIfNecessary();
    // Those that come later are highlighted in the frame after.
    void HighlightRelevantItems(const schema::UXScriptAction& step);
    void ClearHighlightedElements();
    void SetDebugText(const QString& text);

    bool contains(const QPointF& point) const override;
    void paint(QPainter* painter) override;

signals:
    void changed();
    void isFadingChanged();

protected:
    void mousePressEvent(QMouseEvent*) override {}
    void mouseDoubleClickEvent(QMouseEvent*) override {}
    void touchEvent(QTouchEvent*) override {}
    void wheelEvent(QWheelEvent*) override {}

private:
    void SetClickCatch(bool isShown, qreal opacity, bool isFading);
    ScreenTask FollowElements();
    void Refresh();

    QColor color_, edgeColor_;
    qreal clickCatchOpacity_ = 0;
    bool isShown_ = false;
    bool isFading_ = true;
    bool isCatching_ = false;
    bool isFollowing_ = false;
    QString debugText_;
    std::vector<std::string> keys_;
    std::vector<QPointer<QQuickItem>> highlightedItems_;
    std::vector<QRectF> openings_;
};

}
