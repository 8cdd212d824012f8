#pragma once

#include <QQuickItem>
#include <string_view>

#include "common/numbers/vector2.h"
#include "presentation/asset_manager.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

inline void PlacePiece(QQuickItem& piece, Vector2 middle) {
    piece.setPosition({middle.x - piece.width() / 2, -middle.y - piece.height() / 2});
}

// A layout on the board, which owns it; null when it can't be made. Without a size it keeps its own.
template <class Piece>
Piece* AddPiece(QQuickItem& world, std::string_view layout, Vector2 middle, Vector2 size = {}) {
    auto* piece = ServiceLocator::AssetManager->CreateAsset<Piece>(layout);
    if (!piece) return nullptr;
    piece->setParent(&world);
    piece->setParentItem(&world);
    if (size.x > 0) piece->setSize({size.x, size.y});
    PlacePiece(*piece, middle);
    return piece;
}

}
