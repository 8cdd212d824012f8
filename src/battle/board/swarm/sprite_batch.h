#pragma once

#include <QColor>
#include <QRectF>
#include <cstdint>
#include <vector>

#include "battle/board/swarm/sprite_atlas.h"

class QQuickWindow;
class QSGNode;

namespace Zedoza::Game {

// Pictures of one atlas, from back to front, that the graphics card draws in one go.
class SpriteBatch {
public:
    struct Looks {
        QColor tint = Qt::white;
        float whiteness = 0;  // 1 leaves a white silhouette
        bool isMirrored = false;
    };

    void Clear() { vertices_.clear(); }
    void Add(const Sprite& sprite, const QRectF& place) { Add(sprite, place, Looks()); }
    void Add(const Sprite& sprite, const QRectF& place, const Looks& looks);

    // For QQuickItem::updatePaintNode.
    QSGNode* UpdateNode(QSGNode* node, QQuickWindow& window, const SpriteAtlas& atlas) const;

private:
    struct Vertex {
        float x, y, u, v;
        std::uint8_t tint[4];
        std::uint8_t whiteness[4];
    };

    std::vector<Vertex> vertices_;  // four for each picture
};

}
