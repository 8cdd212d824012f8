#include <QGuiApplication>

#include "core/game_window.h"
#include "presentation/asset_manager.h"
#include "ui/scenes/scene_bindings.h"

using namespace Zedoza::Game;

int main(int argc, char** argv) {
    qputenv("QSG_RENDER_LOOP", "basic");  // game and drawing share one thread
    QGuiApplication application(argc, argv);
    AssetManager assets;
    GameWindow window;
    window.ShowScene(assets.CreateAsset<SceneBindings>("SceneElements/Main/Main"));
    window.show();
    return application.exec();
}
