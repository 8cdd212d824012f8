/*
 * Carries news of a player from the rules that raise it to whoever subscribed. Messages of
 * different types travel as one schema::ModelEvent, whose oneof case tells them apart and whose
 * subject narrows them down. Raise only puts an event in a queue; TakeRaised empties that queue,
 * and Deliver then hands an event to its listeners. ModelEventOf is the typed front: it packs a
 * message on the way in and unpacks it before the handler is called, so its callers deal with
 * plain messages.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "common/subscription.h"
#include "schema/player/model_event.pb.h"

namespace Zedoza::Game {

class Player;

// What happened to a player: rules raise it, and whoever subscribed hears of it after the batch of commands.
class ModelEventBus {
public:
    using Type = schema::ModelEvent::ModelEventTypeCase;
    using Handler = std::function<void(const schema::ModelEvent&)>;

    // The empty subject stands for all of them.
    Subscription Subscribe(Type type, std::string subject, Handler handler);
    // Calls no handler, so a rule can raise an event in the middle of its changes without others
    // acting on a half-changed player.
    void Raise(schema::ModelEvent event) { raised_.push_back(std::move(event)); }

    // For the command pipeline: what was raised since the last call, and its delivery. Those who listen to
    // all subjects come first; handlers may subscribe, unsubscribe and run commands.
    std::vector<schema::ModelEvent> TakeRaised() { return std::exchange(raised_, {}); }
    void Deliver(const schema::ModelEvent& event) const;

private:
    // An event has to match both the type and the subject, unless the subject here is empty.
    struct Subscriber {
        Type type;
        std::string subject;
        // Weak, so that ending a subscription needs no call back to the bus: the pointer expires
        // by itself.
        std::weak_ptr<const Handler> handler;
    };

    std::vector<Subscriber> subscribers_;
    // Kept in the order of raising. TakeRaised leaves it empty, so what handlers raise during a
    // delivery waits for the next call.
    std::vector<schema::ModelEvent> raised_;
};

ModelEventBus& ModelEventsOf(Player& player);

// The message is copied, so the caller's own may go at once. Its class must be one of the oneof's
// message types.
[[nodiscard]] schema::ModelEvent PackModelEvent(const google::protobuf::Message& message,
                                                std::string subject = {});
// The reference points into the event and must not outlive it. The event must have its oneof set,
// or there is no field to read.
const google::protobuf::Message& UnpackModelEvent(const schema::ModelEvent& event);

// One kind of event: BuyTowerModelEvent::Raise(player);
template <class Message>
struct ModelEventOf {
    using Handler = std::function<void(const Message&)>;

    // Without a subject only those who listen to all subjects hear of it.
    static void Raise(Player& player, const Message& message = {}, std::string subject = {}) {
        ModelEventsOf(player).Raise(PackModelEvent(message, std::move(subject)));
    }

    static Subscription Subscribe(Player& player, Handler handler) {
        return Subscribe(player, {}, std::move(handler));
    }
    static Subscription Subscribe(Player& player, std::string subject, Handler handler) {
        // Packing an empty message tells which oneof case belongs to the class. It is worked out
        // once for each Message, at the first subscription.
        static const auto type = PackModelEvent(Message()).ModelEventType_case();
        return ModelEventsOf(player).Subscribe(
            type, std::move(subject), [handler = std::move(handler)](const schema::ModelEvent& event) {
                // The cast holds because the bus calls this handler only for events of the type
                // found above, whose field has the class Message.
                handler(static_cast<const Message&>(UnpackModelEvent(event)));
            });
    }
};

using CommandProcessedModelEvent = ModelEventOf<schema::CommandProcessedModelEvent>;
using ResourceChangedModelEvent =
    ModelEventOf<schema::ResourceChangedModelEvent>;  // subject: the template id
using ResourceConvertedModelEvent =
    ModelEventOf<schema::ResourceConvertedModelEvent>;  // subject: what was wanted
using LevelUpModelEvent = ModelEventOf<schema::LevelUpModelEvent>;
using AchievementScoredModelEvent = ModelEventOf<schema::AchievementScoredModelEvent>;
using AchievementScoreResetModelEvent = ModelEventOf<schema::AchievementScoreResetModelEvent>;
using AchievementTierClaimedModelEvent = ModelEventOf<schema::AchievementTierClaimedModelEvent>;
using GroupAchievementActivatedModelEvent = ModelEventOf<schema::GroupAchievementActivatedModelEvent>;
using GroupAchievementClearedModelEvent = ModelEventOf<schema::GroupAchievementClearedModelEvent>;
using ChestOpenedModelEvent = ModelEventOf<schema::ChestOpenedModelEvent>;
using ClaimedNextProgressiveIapRewardsModelEvent =
    ModelEventOf<schema::ClaimedNextProgressiveIapRewardsModelEvent>;
using RewardedProgressiveLtvIncrementedModelEvent =
    ModelEventOf<schema::RewardedProgressiveLtvIncrementedModelEvent>;
using RewardedProgressiveLtvCompletedModelEvent =
    ModelEventOf<schema::RewardedProgressiveLtvCompletedModelEvent>;
using BuyTowerModelEvent = ModelEventOf<schema::BuyTowerModelEvent>;
using MoveTowerModelEvent = ModelEventOf<schema::MoveTowerModelEvent>;
using MergeTowersModelEvent = ModelEventOf<schema::MergeTowersModelEvent>;
using MinMergeLevelUpgradeModelEvent = ModelEventOf<schema::MinMergeLevelUpgradeModelEvent>;
using EnemyKilledModelEvent = ModelEventOf<schema::EnemyKilledModelEvent>;
using WaveUpdateModelEvent = ModelEventOf<schema::WaveUpdateModelEvent>;
using AdBagModelEvent = ModelEventOf<schema::AdBagModelEvent>;
using HyperModeUpdatedModelEvent = ModelEventOf<schema::HyperModeUpdatedModelEvent>;

}
