#include <QGuiApplication>
#include <QLocale>
#include <gtest/gtest.h>

#include "platform/sdk.h"
#include "presentation/pictures/picture_item.h"
#include "presentation/qml/qml_engine.h"
#include "presentation/sound_output.h"
#include "runtime/configuration/settings.h"
#include "runtime/device/device.h"
#include "runtime/game_constants.h"
#include "runtime/game_state.h"
#include "runtime/service_slot.h"
#include "test_isolation.h"
#include "ui/back_translation.h"

using namespace Zedoza;

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    // Here, since the build starts this program to list its tests. A platform that is asked for draws
    // pictures.
    if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM")) qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QSG_RENDER_LOOP", "basic");
    qputenv("QML_NO_TOUCH_COMPRESSION", "1");
    qputenv("PULSE_SERVER", "unix:/dev/null");  // as on a machine without sound
    Game::SoundOutput::Prepare();
    Game::PrepareQmlEngine();
    const QGuiApplication application(argc, argv);
    Device::Current().locale = Game::PictureLocale();       // never this machine's language
    Game::PictureItem::Patience = std::chrono::minutes(1);  // a busy machine takes the same pictures
    QLocale::setDefault(QLocale::c());
    AfterEachTest([settings = Settings::Current(), device = Device::Current()] {
        Device::Current() = device;
        QLocale::setDefault(QLocale::c());
        Settings::Current() = settings;
        FilledSlots::EmptyAll();
        Game::GameState::ProductConfiguration = nullptr;
        Game::EndSdks();
        Game::GameConstants::SetDeveloperBuild(false);
    });
    return RUN_ALL_TESTS();
}
