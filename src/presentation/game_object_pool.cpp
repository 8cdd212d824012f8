/*
 * Hands out copies of a layout and takes them back for later use. Two kinds of parent carry the
 * state: the QObject parent is the pool, which owns the copy, and the parent item is where it is
 * shown, or null while it is idle. The handler keeps one pool for each path.
 */
#include "presentation/game_object_pool.h"

#include <algorithm>

#include "presentation/asset_manager.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.GameObjectPool");

GameObjectPool::GameObjectPool(std::string path, int initialSize) : path_(std::move(path)) {
    for (int made = 0; made < initialSize; ++made) CreateObject();
}

QQuickItem* GameObjectPool::CreateObject() {
    auto* copy = ServiceLocator::AssetManager->CreateAsset<QQuickItem>(path_);
    if (!copy) return nullptr;
    copy->setParent(this);
    // Held by QPointer, so a copy that is deleted elsewhere turns null and is skipped.
    copies_.emplace_back(copy);
    return copy;
}

QQuickItem* GameObjectPool::GetObject(QQuickItem& parent, bool* created) {
    const auto idle =
        std::ranges::find_if(copies_, [](const auto& copy) { return copy && !copy->parentItem(); });
    // Settled before CreateObject, which may grow the vector and make the iterator invalid.
    const bool isNew = idle == copies_.end();
    QQuickItem* copy = isNew ? CreateObject() : idle->data();
    if (created) *created = copy && isNew;
    if (copy) copy->setParentItem(&parent);
    return copy;
}

void GameObjectPool::ReturnObjectToPool(QQuickItem& copy) {
    // A dynamic_cast, since qobject_cast needs Q_OBJECT, which the pool doesn't declare.
    if (dynamic_cast<GameObjectPool*>(copy.parent())) return copy.setParentItem(nullptr);
    log.Warn("[ObjectPool] ReturnToPool: The gameObject ", copy.objectName().toStdString(),
             " does not belong to any pool.");
}

void GameObjectPool::ReturnAllObjectsToPool() {
    for (const QPointer<QQuickItem>& copy : copies_)
        if (copy) ReturnObjectToPool(*copy);
}

GameObjectPool& GameObjectPoolHandler::CreatePool(const std::string& path, int initialSize) {
    // Builds the pool in its place in the map, as a QObject can't be copied or moved. For a path
    // that has one already, initialSize has no effect.
    return pools_.try_emplace(path, path, initialSize).first->second;
}

void GameObjectPoolHandler::ReturnAllObjectsToAllPools() {
    for (auto& [path, pool] : pools_) pool.ReturnAllObjectsToPool();
}

}
