/*
 * Checks the order in which a view event reaches its listeners, and when a postponed event
 * arrives. The first test uses a bus of its own and collects the names of the listeners called.
 * The second installs a bus in ServiceLocator, because the static Raise and RaiseAfterFrame are
 * given none, and collects subjects instead.
 */
#include "runtime/tasks/view_event_bus.h"

#include <gtest/gtest.h>

#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"

using namespace Zedoza;
using namespace Zedoza::Game;

static schema::ViewEvent ButtonClicked(const char* subject) {
    schema::ViewEvent event;
    event.mutable_button_clicked()->set_button_id("btn_shop");
    event.set_subject(subject);
    return event;
}

TEST(ViewEventBus, ReachesEveryoneThenTheCaseThenItsSubject) {
    ViewEventBus bus;
    std::vector<std::string> heard;
    const auto note = [&](const char* listener) {
        return [&heard, listener](const schema::ViewEvent&) { heard.push_back(listener); };
    };
    // Subscribed in another order than the one expected below, so plain order of subscription
    // would fail the test.
    const Subscription subscriptions[] = {
        bus.Subscribe(schema::ViewEvent::kButtonClicked, "shop", note("shop")),
        bus.Subscribe(schema::ViewEvent::kButtonClicked, "map", note("map")),
        bus.Subscribe(schema::ViewEvent::kButtonClicked, note("button")),
        bus.Subscribe(schema::ViewEvent::kPopupOpened, note("popup")),
        bus.OnAnyEvent.Subscribe(note("any")),
    };

    bus.RaiseEvent(ButtonClicked("shop"));
    // An empty subject matches neither "shop" nor "map", which leaves "any" and "button".
    bus.RaiseEvent(ButtonClicked(""));

    EXPECT_EQ(heard, (std::vector<std::string>{"any", "button", "shop", "any", "button"}));
}

TEST(ViewEventBus, ADelayedEventComesAfterTheFrame) {
    ServiceLocator::ViewEvents = std::make_shared<ViewEventBus>();
    std::vector<std::string> heard;
    const Subscription subscription = ServiceLocator::ViewEvents->OnAnyEvent.Subscribe(
        [&](const schema::ViewEvent& event) { heard.push_back(event.subject()); });

    ViewEventBus::RaiseAfterFrame(ButtonClicked("delayed"));
    ViewEventBus::Raise(ButtonClicked("at once"));
    FinishFrame();

    EXPECT_EQ(heard, (std::vector<std::string>{"at once", "delayed"}));
    // The pointer is static, so the bus would otherwise outlive this test.
    ServiceLocator::ViewEvents = nullptr;
}
