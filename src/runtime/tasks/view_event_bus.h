#pragma once

#include <map>
#include <string>
#include <utility>

#include "common/subscription.h"
#include "schema/player/view_event.pb.h"

namespace Zedoza::Game {

// Carries what the presentation tells about itself: a button clicked, a popup opened. Nothing of it is saved.
class ViewEventBus {
public:
    using Case = schema::ViewEvent::ViewEventTypeCase;
    using ViewEventSubscribers = Subscribers<const schema::ViewEvent&>;
    using Handler = ViewEventSubscribers::Handler;

    ViewEventSubscribers OnAnyEvent;
    Subscription Subscribe(Case eventCase, Handler handler);
    Subscription Subscribe(Case eventCase, std::string subject, Handler handler);

    // To those who listen to everything, to the case, then to the case with the event's subject.
    void RaiseEvent(const schema::ViewEvent& event) const;

    // On the running game's bus; before there is one, nobody could listen.
    static void Raise(const schema::ViewEvent& event);
    static void RaiseAfterFrame(schema::ViewEvent event);

private:
    std::map<Case, ViewEventSubscribers> byCase_;
    std::map<std::pair<Case, std::string>, ViewEventSubscribers> bySubject_;
};

}
