/*
 * Tells the player that the game can't start, without the usual services: it makes only the
 * localization manager, reuses PanicPopup in a window of its own and blocks in an event loop until
 * that ends. A QGuiApplication must already exist.
 */
#include "core/start_refused.h"

#include <QGuiApplication>

#include "core/game_window.h"
#include "core/panic_popup.h"
#include "core/startup/parallel_dependency_executor.h"
#include "presentation/asset_manager.h"
#include "presentation/localization_manager.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/localization.pb.h"

namespace Zedoza::Game {

void StartRefused::TellPlayer() const {
    // Without a data folder there are the built-in texts only.
    ServiceLocator::LocalizationManager = std::make_shared<LocalizationManager>();
    const std::string text = Loc::alize(schema::System, textKey, substitutions);
    WriteToConsole(LogLevel::Error, text);

    GameWindow window;
    window.OnBackKey = QGuiApplication::quit;
    // Declared after the window, so it is deleted before it.
    const std::unique_ptr<PanicPopup> popup(AssetManager().CreateAsset<PanicPopup>("UI/Boot/PanicPopup"));
    // The solution None leaves the button text empty, so the way out is the window itself or the
    // back key.
    popup->Show({what(), text, text, PanicSolution::None});
    window.ShowScene(popup.get());
    window.show();
    QGuiApplication::exec();
}

}
