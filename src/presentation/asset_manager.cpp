/*
 * Turns layout paths into QML objects and sprite paths into URLs. Create compiles a layout at its
 * first use and keeps the component, so later copies skip the loading; SetLayout fills the same
 * map from bytes, and Create then finds that entry before it looks for a file. Failures are logged
 * and come back as null or empty.
 */
#include "presentation/asset_manager.h"

#include <QQmlComponent>
#include <QQmlEngine>

#include "presentation/qml/qml_engine.h"
#include "runtime/logging/logger.h"
#include "runtime/resources.h"
#include "schema/values.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.AssetManager");

// Both are defined here because the header only declares QQmlComponent, and the map's unique_ptr
// needs the whole type to delete it.
AssetManager::AssetManager() = default;
AssetManager::~AssetManager() = default;

QObject* AssetManager::Create(std::string_view path) {
    auto layout = layouts_.find(path);
    if (layout == layouts_.end()) {
        const auto file = FindResource(path, ".qml");
        auto component = file ? std::make_unique<QQmlComponent>(&QmlEngine(), ResourceUrl(*file)) : nullptr;
        if (!component || !component->isReady()) {
            log.Error("Failed to load asset at path ", path, component ? ": " : "",
                      component ? component->errorString().toStdString() : "");
            return nullptr;
        }
        // Only a component that is ready gets this far, so a path that failed is tried again at
        // the next call.
        layout = layouts_.emplace(path, std::move(component)).first;
    }
    QObject* made = layout->second->create();
    // Without this the QML engine could collect an object that has no parent. The caller now has
    // to delete it or give it one.
    if (made) QQmlEngine::setObjectOwnership(made, QQmlEngine::CppOwnership);
    else
        log.Error("Failed to create asset at path ", path, ": ", layout->second->errorString().toStdString());
    return made;
}

void AssetManager::SetLayout(std::string path, const QByteArray& layout) {
    auto component = std::make_unique<QQmlComponent>(&QmlEngine());
    // Errors in the layout aren't checked here; they show when Create makes a copy.
    component->setData(layout, {});
    layouts_[std::move(path)] = std::move(component);
}

void AssetManager::RejectType(std::string_view path, QObject* made, const char* wanted) {
    log.Error("Failed cast asset at path ", path, " - asset was ", made->metaObject()->className(),
              " and cannot be cast to ", wanted);
    // Nobody else holds the object yet, so it ends here, after the log has read its class name.
    delete made;
}

QUrl AssetManager::FindSprite(std::string_view path) const {
    for (const char* extension : {".svg", ".png"})
        if (const auto file = FindResource(path, extension)) return ResourceUrl(*file);
    log.Error("Failed to load asset at path ", path);
    return {};
}

std::optional<std::string> AssetManager::PathOf(const schema::AssetRef& asset) {
    if (asset.bundle_id().empty()) return asset.path();
    log.Error("Bundled assets not supported yet for path ", asset.path(), " bundle", asset.bundle_id());
    return {};
}

}
