#pragma once

#include <QCoroTask>
#include <memory>

#include "ui/items/screen_item.h"

namespace Zedoza::Game {

// What a scene may be loaded with; a scene derives its own from it.
struct BaseSceneArguments {
    virtual ~BaseSceneArguments() = default;
};

// The base of the full-screen scenes, of which UIManager::LoadScene shows one at a time.
class BaseScene : public ScreenItem {
    Q_OBJECT

public:
    // Prepares the scene while the screen is still covered. An error keeps the old scene.
    virtual QCoro::Task<> Setup(std::shared_ptr<BaseSceneArguments> arguments);
    // The player begins to see it.
    virtual QCoro::Task<> OnDisplayed();
    // The next scene is ready; this one is destroyed afterwards.
    virtual QCoro::Task<> CleanUp();

    Q_INVOKABLE virtual void OnEscapePressed();  // asks whether to quit
    [[nodiscard]] virtual bool CanStartUXScript() const { return false; }
};

}
