#pragma once

#include <QPointer>
#include <QQuickItem>
#include <map>
#include <string>
#include <vector>

namespace Zedoza::Game {

// Copies of one layout that are used again instead of being made anew. They end with their pool.
// Waits for layouts that come and go by the dozen; the board draws its swarm without them.
class GameObjectPool : public QObject {
public:
    explicit GameObjectPool(std::string path, int initialSize = 0);

    // The first idle copy, else a new one, shown within the parent. Null when there is no such layout.
    QQuickItem* GetObject(QQuickItem& parent, bool* created = nullptr);
    static void ReturnObjectToPool(QQuickItem& copy);  // to whichever pool made it
    void ReturnAllObjectsToPool();

private:
    QQuickItem* CreateObject();

    std::string path_;
    std::vector<QPointer<QQuickItem>> copies_;  // an idle one lies in no item
};

// A pool for each layout, made when it is first asked for.
class GameObjectPoolHandler {
public:
    GameObjectPool& CreatePool(const std::string& path, int initialSize);  // unless it exists
    QQuickItem* GetObject(const std::string& path, QQuickItem& parent) {
        return CreatePool(path, 1).GetObject(parent);
    }
    void ReturnAllObjectsToAllPools();

private:
    std::map<std::string, GameObjectPool> pools_;  // by path
};

}
