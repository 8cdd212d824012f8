/*
 * Raises model events on a player and checks who hears them, when and in what order. Raise only
 * queues an event; TakeRaised hands out the queue and empties it, and Deliver then calls the
 * subscribers.
 */
#include "player/model_events.h"

#include <gtest/gtest.h>

#include "player/sample_content.h"

using namespace Zedoza::Game;

TEST(ModelEvents, ReachThoseWhoSubscribedWhenTheDeliveryBegins) {
    SampleGame game;
    Player& player = *game.player;
    // Drops whatever the setup of the game raised, so that only the events below are heard.
    player.Events().TakeRaised();
    std::string heard;
    const auto hear = [&](char who) { return [&heard, who](const auto&) { heard += who; }; };

    // Kept outside the callback, since a subscription ends when its handle is dropped or replaced.
    Zedoza::Subscription late;
    const auto coins = ResourceChangedModelEvent::Subscribe(player, "49774", hear('c'));
    const auto hammers = ResourceChangedModelEvent::Subscribe(player, "53035", hear('h'));
    const auto all =
        ResourceChangedModelEvent::Subscribe(player, [&](const schema::ResourceChangedModelEvent& event) {
            heard += std::to_string(event.amount_changed());
            if (event.amount_changed() == 1)
                late = ResourceChangedModelEvent::Subscribe(player, "49774", hear('l'));
        });
    auto ended = ResourceChangedModelEvent::Subscribe(player, hear('x'));
    const auto towers = BuyTowerModelEvent::Subscribe(player, hear('t'));
    ended = {};

    const auto raise = [&](std::int32_t amount, const char* subject) {
        schema::ResourceChangedModelEvent event;
        event.set_amount_changed(amount);
        ResourceChangedModelEvent::Raise(player, event, subject);
    };
    raise(1, "49774");
    BuyTowerModelEvent::Raise(player);
    raise(2, "49774");
    EXPECT_EQ(heard, "") << "events wait until the batch is over";

    for (const schema::ModelEvent& event : player.Events().TakeRaised()) player.Events().Deliver(event);
    // The first event gives 1 and c, as l subscribes during its delivery; the purchase gives t;
    // the last gives 2, c and l.
    EXPECT_EQ(heard, "1ct2cl") << "those who listen to every subject come first";
    EXPECT_TRUE(player.Events().TakeRaised().empty());
}
