/*
 * Delivers view events to handlers kept in two maps, one by case and one by case and subject. The
 * static calls find the current bus through ServiceLocator, at once or after the frame's drawing
 * work.
 */
#include "runtime/tasks/view_event_bus.h"

#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

Subscription ViewEventBus::Subscribe(Case eventCase, Handler handler) {
    return byCase_[eventCase].Subscribe(std::move(handler));
}

Subscription ViewEventBus::Subscribe(Case eventCase, std::string subject, Handler handler) {
    return bySubject_[{eventCase, std::move(subject)}].Subscribe(std::move(handler));
}

void ViewEventBus::RaiseEvent(const schema::ViewEvent& event) const {
    const Case eventCase = event.ViewEventType_case();
    OnAnyEvent.Raise(event);
    if (const auto found = byCase_.find(eventCase); found != byCase_.end()) found->second.Raise(event);
    // An event without a subject stops here, so a handler subscribed with an empty subject is
    // never called.
    if (event.subject().empty()) return;
    const auto found = bySubject_.find({eventCase, event.subject()});
    if (found != bySubject_.end()) found->second.Raise(event);
}

void ViewEventBus::Raise(const schema::ViewEvent& event) {
    // The copy keeps the bus alive while its handlers run, even if one of them empties the slot.
    if (const auto bus = ServiceLocator::ViewEvents) bus->RaiseEvent(event);
}

void ViewEventBus::RaiseAfterFrame(schema::ViewEvent event) {
    TaskExtensions::WrapErrors([](schema::ViewEvent event) -> QCoro::Task<> {
        co_await EndOfFrame();
        Raise(event);
    }(std::move(event)));
}

}
