#pragma once

#include <QQuickItem>
#include <QUrl>
#include <chrono>
#include <memory>

namespace Zedoza::Game {

class Rendering;

// What the kit's Picture is made of. It is rendered only for a frame that shows it, at the size that it has
// by then and at once with that frame's other pictures.
class PictureItem : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QUrl source MEMBER source_ WRITE SetSource NOTIFY sourceChanged)
    Q_PROPERTY(Fit fit MEMBER fit_)
    Q_PROPERTY(double sharpness MEMBER sharpness_)  // below 1 for what is soft anyway
    Q_PROPERTY(bool mirror MEMBER mirror_)
    Q_PROPERTY(bool mipmap MEMBER mipmap_)  // for one that is scaled far down

public:
    enum Fit { Whole, Stretch, Crop };  // as a Rendering's
    Q_ENUM(Fit)

    // How long a frame waits for its new pictures. One that takes longer joins a later frame.
    static inline std::chrono::milliseconds Patience{10};

    PictureItem() { setFlag(ItemHasContents); }

    void SetSource(const QUrl& source);

signals:
    void sourceChanged();

protected:
    void geometryChange(const QRectF& now, const QRectF& before) override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    QSGNode* updatePaintNode(QSGNode* oldNode, UpdatePaintNodeData*) override;

private:
    void Refresh();
    void Order();

    QUrl source_;
    Fit fit_ = Whole;
    double sharpness_ = 1;
    bool mirror_ = false;
    bool mipmap_ = false;

    std::shared_ptr<Rendering> rendering_;
    std::chrono::steady_clock::time_point deadline_;
    QMetaObject::Connection nextDrawing_, widening_, heightening_;
};

}
