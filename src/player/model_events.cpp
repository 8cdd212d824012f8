/*
 * Keeps the list of subscribers, calls those whom an event concerns, and uses protobuf reflection
 * to put a message into the event's oneof and to get it out again.
 */
#include "player/model_events.h"

#include <algorithm>

namespace Zedoza::Game {

Subscription ModelEventBus::Subscribe(Type type, std::string subject, Handler handler) {
    // Ended subscriptions are swept out only here; until then Deliver skips them.
    std::erase_if(subscribers_, [](const Subscriber& subscriber) { return subscriber.handler.expired(); });
    const auto kept = std::make_shared<const Handler>(std::move(handler));
    subscribers_.push_back({type, std::move(subject), kept});
    // The bus keeps just a weak pointer, so the handler lives as long as the returned
    // subscription. Whoever drops the result hears nothing.
    return Subscription(kept);
}

void ModelEventBus::Deliver(const schema::ModelEvent& event) const {
    // Listeners are gathered before the first call, because a handler may subscribe and so change
    // subscribers_ in the middle of the loop.
    std::vector<std::weak_ptr<const Handler>> audience;
    const auto invite = [&](const std::string& subject) {
        for (const Subscriber& subscriber : subscribers_)
            if (subscriber.type == event.ModelEventType_case() && subscriber.subject == subject)
                audience.push_back(subscriber.handler);
    };
    invite({});
    // Without this check an event with no subject would reach the general listeners twice.
    if (!event.subject().empty()) invite(event.subject());

    // The lock passes over a handler that an earlier one has unsubscribed, and keeps the present
    // one alive if it unsubscribes itself during its call.
    for (const auto& listener : audience)
        if (const auto handler = listener.lock()) (*handler)(event);
}

schema::ModelEvent PackModelEvent(const google::protobuf::Message& message, std::string subject) {
    schema::ModelEvent event;
    event.set_subject(std::move(subject));
    const auto* types = schema::ModelEvent::descriptor()->FindOneofByName("ModelEventType");
    // The field is found by the message's type. A type that the oneof lacks leaves the event
    // without a case.
    for (int i = 0; i < types->field_count(); ++i)
        if (types->field(i)->message_type() == message.GetDescriptor())
            event.GetReflection()->MutableMessage(&event, types->field(i))->CopyFrom(message);
    return event;
}

const google::protobuf::Message& UnpackModelEvent(const schema::ModelEvent& event) {
    const auto* types = schema::ModelEvent::descriptor()->FindOneofByName("ModelEventType");
    const auto& reflection = *event.GetReflection();
    return reflection.GetMessage(event, reflection.GetOneofFieldDescriptor(event, types));
}

}
