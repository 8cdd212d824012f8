#pragma once

#include <QQuickItem>

namespace Zedoza::Game {

// Whether an item is in the player's plain sight. Whatever moves has the window drawn anew, seen or not, so
// an animation without end says `running: glow.Sight.isClear`. What dims or hides all that is drawn before it
// says `Sight.covers: true`; if nothing shines through, also `Sight.hides: true`, and what `isHidden` by it
// need not be drawn.
class Sight : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Every item has one")
    QML_ATTACHED(Sight)
    Q_PROPERTY(bool isClear READ IsClear NOTIFY isClearChanged)
    Q_PROPERTY(bool isHidden MEMBER isHidden_ NOTIFY isHiddenChanged)
    Q_PROPERTY(bool covers MEMBER covers_ WRITE SetCovers)
    Q_PROPERTY(bool hides MEMBER hides_)

public:
    static Sight* qmlAttachedProperties(QObject* item);
    ~Sight() override;

    bool IsClear() const { return isClear_; }
    void SetCovers(bool covers);

signals:
    void isClearChanged();
    void isHiddenChanged();

private:
    explicit Sight(QQuickItem& item);

    static void LookAgainSoon();
    void OnPlaceChanged();
    void SetHidden(bool isHidden);
    bool LiesUnder(bool Sight::* kind) const;

    QQuickItem& item_;
    bool covers_ = false;
    bool hides_ = false;
    bool isClear_ = false;
    bool isHidden_ = false;
};

}
