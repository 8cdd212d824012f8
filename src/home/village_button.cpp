#include "home/village_button.h"

#include "presentation/qml/qml_type.h"
#include "runtime/service_locator.h"
#include "runtime/tasks.h"
#include "ui/gameplay_pause.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

static const QmlType<VillageButton> registered;

QCoro::Task<> LoadHomeScene() {
    if (ServiceLocator::UI->IsLoadingScene()) co_return;
    const GameplayPause whileFading;
    co_await ServiceLocator::UI->LoadScene("HomeScene");
}

void VillageButton::OnClicked() { TaskExtensions::WrapErrors(LoadHomeScene()); }

}

#include "moc_village_button.cpp"
