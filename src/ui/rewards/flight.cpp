/*
 * Builds a flying item from its layout, puts it on top of a parent and turns its arrival into a
 * task that the sender can await.
 */
#include "ui/rewards/flight.h"

#include <stdexcept>

#include "common/texts/text.h"
#include "presentation/asset_manager.h"
#include "runtime/service_locator.h"
#include "ui/items/ui_utils.h"

namespace Zedoza::Game {

Flight& Flight::CreateFlight(std::string_view layout, QQuickItem& parent) {
    auto* flight = ServiceLocator::AssetManager->CreateAsset<Flight>(layout);
    if (!flight) throw std::runtime_error(Text("Nothing can fly as ", layout));
    UIUtils::SetParent(*flight, parent);
    flight->setZ(1'000'000);  // above every layer of dialogs, also those yet to come
    return *flight;
}

QCoro::Task<bool> Flight::Start() {
    emit started();
    return arrival_.Task();
}

void Flight::End() {
    setVisible(false);
    // Deletion waits for the event loop, so the item is still alive when Arrive answers the
    // waiting sender.
    deleteLater();
    Arrive();
}

}

#include "moc_flight.cpp"
