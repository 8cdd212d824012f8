#pragma once

#include <QQuickItem>

namespace Zedoza::Game {

// Whether an item is in the player's plain sight. Whatever moves has the window drawn anew, seen or not, so
// an animation without end says `running: glow.Sight.isClear`, or `isLively` if it may also rest. What dims
// or hides all that is drawn before it says `Sight.covers: true`; if nothing shines through, also
// `Sight.hides: true`, and what `isHidden` by it need not be drawn.
class Sight : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Every item has one")
    QML_ATTACHED(Sight)
    Q_PROPERTY(bool isClear READ IsClear NOTIFY isClearChanged)
    Q_PROPERTY(bool isLively READ IsLively NOTIFY isLivelyChanged)
    Q_PROPERTY(bool isHidden MEMBER isHidden_ NOTIFY isHiddenChanged)
    Q_PROPERTY(bool covers MEMBER covers_ WRITE SetCovers)
    Q_PROPERTY(bool hides MEMBER hides_)

public:
    static Sight* qmlAttachedProperties(QObject* item);
    ~Sight() override;

    bool IsClear() const { return isClear_; }
    bool IsLively() const { return isClear_ && isStirring; }
    void SetCovers(bool covers);

    // Each frame. A while after the last touch, and after the last that came into sight, all that may rest
    // does so, but for a breath now and then. That it takes together, since a drawing costs the same for one
    // thing that moves as for many.
    static void Breathe(double secondsSinceTouch);
    static bool IsStirring() { return isStirring; }

signals:
    void isClearChanged();
    void isLivelyChanged();
    void isHiddenChanged();

private:
    explicit Sight(QQuickItem& item);

    static void LookAgainSoon();
    void OnPlaceChanged();
    void SetHidden(bool isHidden);
    bool LiesUnder(bool Sight::*kind) const;

    static inline bool isStirring = true;

    QQuickItem& item_;
    bool covers_ = false;
    bool hides_ = false;
    bool isClear_ = false;
    bool isHidden_ = false;
};

}
