/*
 * Shows a picture file in a Qt Quick scene, rendered at the pixel size it has on the screen.
 * Changes of source, size, scene, visibility or pixel ratio go through Refresh, which waits for
 * the window's next afterAnimating. Order then requests a Rendering and sets a deadline, and
 * updatePaintNode puts the result on a scene graph node. Order leaves rendering_ and deadline_ for
 * updatePaintNode; they need no lock, since Qt blocks the item's thread while it calls that.
 */
#include "presentation/pictures/picture_item.h"

#include <QFile>
#include <QQmlFile>
#include <QQmlInfo>
#include <QQuickWindow>
#include <QSGImageNode>
#include <QSet>
#include <QTimer>
#include <cmath>

#include "presentation/pictures/rendering.h"
#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

static const QmlType<PictureItem> registered;

namespace {

struct PictureNode : QSGNode {
    explicit PictureNode(QQuickWindow& window) : image(window.createImageNode()) { appendChildNode(image); }
    ~PictureNode() override { delete image; }  // before its texture

    QSGImageNode* image;
    std::shared_ptr<QSGTexture> texture;
    QUrl source;
};

bool Exists(const QUrl& picture) {
    static QSet<QUrl> found;
    // Only files that exist are remembered, so a missing one is looked for again the next time it
    // is set.
    if (!found.contains(picture) && QFile::exists(QQmlFile::urlToLocalFileOrQrc(picture))) found += picture;
    return found.contains(picture);
}

}

void PictureItem::SetSource(const QUrl& source) {
    if (source == source_) return;
    source_ = source;
    if (!source.isEmpty() && !Exists(source)) qmlWarning(this) << "Cannot open: " << source.toString();
    Refresh();
    emit sourceChanged();
}

void PictureItem::geometryChange(const QRectF& now, const QRectF& before) {
    QQuickItem::geometryChange(now, before);
    if (now.size() != before.size()) Refresh();
}

void PictureItem::itemChange(ItemChange change, const ItemChangeData& data) {
    QQuickItem::itemChange(change, data);
    if (change == ItemSceneChange) {
        // These belong to the old window. Disconnecting also makes nextDrawing_ false, without
        // which Refresh would take an order to be pending and not connect to the new window.
        disconnect(nextDrawing_);
        disconnect(widening_);
        disconnect(heightening_);
        if (data.window) {
            widening_ = connect(data.window, &QWindow::widthChanged, this, &PictureItem::Refresh);
            heightening_ = connect(data.window, &QWindow::heightChanged, this, &PictureItem::Refresh);
        }
    }
    if (change == ItemSceneChange || change == ItemVisibleHasChanged ||
        change == ItemDevicePixelRatioHasChanged)
        Refresh();
}

void PictureItem::Refresh() {
    // A live connection means that an order is already due, so several changes before a frame make
    // one order. Hidden items skip it; itemChange calls again when they are shown.
    if (nextDrawing_ || !window() || !isVisible()) return;
    nextDrawing_ = connect(window(), &QQuickWindow::afterAnimating, this, &PictureItem::Order);
    update();
}

void PictureItem::Order() {
    disconnect(nextDrawing_);
    if (!isVisible()) return;
    const QVariant sceneScale = window()->property("sceneScale");
    const double pixels = sharpness_ * (sceneScale.isValid() ? sceneScale.toDouble() : 1) *
                          window()->effectiveDevicePixelRatio();
    // Rounded up, so the image is not smaller than the item. An item 50 wide with sharpness 0.5,
    // scene scale 1.5 and pixel ratio 2 gets 50 * 1.5 = 75 pixels.
    const QSize room(std::ceil(width() * pixels), std::ceil(height() * pixels));
    rendering_ = source_.isEmpty() || room.isEmpty()
                     ? nullptr
                     : Rendering::Order(QQmlFile::urlToLocalFileOrQrc(source_), room, Rendering::Fit(fit_));
    // Pictures ordered for the same frame get nearly the same deadline, so their waits overlap
    // instead of adding up.
    deadline_ = std::chrono::steady_clock::now() + Patience;
}

QSGNode* PictureItem::updatePaintNode(QSGNode* oldNode, UpdatePaintNodeData*) {
    // Owns the old node from here on: each return of nullptr deletes it, and release() hands it
    // back to the scene graph.
    std::unique_ptr<PictureNode> node(static_cast<PictureNode*>(oldNode));
    if (!isVisible()) return node.release();
    if (!rendering_) return nullptr;

    if (!rendering_->WaitUntil(deadline_)) {
        // A threaded render loop calls this outside the item's own thread, where update() belongs,
        // so the timer takes the call there. The deadline has passed by then, so the next frame
        // only checks and doesn't wait again.
        QTimer::singleShot(0, this, &QQuickItem::update);
        if (!node || node->source != source_) return nullptr;  // else it is stretched meanwhile
    } else {
        if (rendering_->Image().isNull()) return nullptr;
        if (!node) node = std::make_unique<PictureNode>(*window());
        const auto texture = rendering_->Texture(*window(), mipmap_);
        node->image->setTexture(texture.get());
        node->image->setSourceRect({{}, texture->textureSize()});
        // Replaces the last texture only now that the image node no longer points to it.
        node->texture = texture;
        node->source = source_;
    }

    const QSizeF shown =
        fit_ == Whole ? QSizeF(node->texture->textureSize()).scaled(size(), Qt::KeepAspectRatio) : size();
    // Centres what is shown: a 50 by 50 texture in an item of 100 by 50 starts at x = (100 - 50) /
    // 2 = 25.
    node->image->setRect({{(width() - shown.width()) / 2, (height() - shown.height()) / 2}, shown});
    node->image->setFiltering(QSGTexture::Linear);
    node->image->setMipmapFiltering(mipmap_ ? QSGTexture::Linear : QSGTexture::None);
    node->image->setTextureCoordinatesTransform(mirror_ ? QSGImageNode::MirrorHorizontally
                                                        : QSGImageNode::NoTransform);
    return node.release();
}

}

#include "moc_picture_item.cpp"
