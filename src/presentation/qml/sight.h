#pragma once

#include <QQuickItem>

namespace Zedoza::Game {

// Whether an item is in the player's plain sight. Whatever moves has the window drawn anew, seen or not, so
// an animation without end says `running: glow.Sight.isClear`. What dims or hides all that is drawn before it
// says `Sight.covers: true`.
class Sight : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Every item has one")
    QML_ATTACHED(Sight)
    Q_PROPERTY(bool isClear READ IsClear NOTIFY isClearChanged)
    Q_PROPERTY(bool covers MEMBER covers_ WRITE SetCovers)

public:
    static Sight* qmlAttachedProperties(QObject* item);
    ~Sight() override;

    bool IsClear() const { return isClear_; }
    void SetCovers(bool covers);

signals:
    void isClearChanged();

private:
    explicit Sight(QQuickItem& item);

    static void LookAgainSoon();
    bool IsCovered() const;

    QQuickItem& item_;
    bool covers_ = false;
    bool isClear_ = false;
};

}
