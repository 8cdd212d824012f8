#pragma once

#include <limits>
#include <random>

#include "common/subscription.h"
#include "simulation/systems/touch_game_system.h"

namespace Zedoza::Game {

// Lets dying enemies drop bags, whose content is paid for by watching an advert.
class AdBagGameSystem : public TouchGameSystem {
public:
    using TouchGameSystem::TouchGameSystem;
    void Initialize(GameLoopState& state) override;
    void Update() override;
    void Finally() override { Finalize(State().adBagInfos); }
    void OnEvent(const GameEvent& event) override;

private:
    bool AreBagsOffered() const;
    void RollForAdBag(const EnemyInfo& enemy);
    void SpawnAdBag(const EnemyInfo& enemy);
    AdBagType GetRandomAdBagType() const;
    BigDouble RollAmount(AdBagType type, const EnemyInfo& enemy);

    void OnPointerDown(const Touch& touch) override;
    void OnPointerUp(Vector2 position) override;
    void OnAdBagOpened(std::int32_t adBagId);

    Vector2 downPosition_;
    bool isTap_ = false;
    double lastTapTime_ = -std::numeric_limits<double>::infinity();  // real seconds since start
    Subscription adBagOpened_;
    std::mt19937 amountDice_{std::random_device{}()};  // amounts are nobody's saved fortune
};

}
