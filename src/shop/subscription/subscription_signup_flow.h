#pragma once

#include <QCoroTask>
#include <string>

namespace Zedoza::Game::SubscriptionSignupFlow {

// The player's experiment variant has plans, and the store sells them. Outside the experiment nothing is
// offered.
bool IsOffered();

// Offers the plans of the player's experiment variant, and a second offer to whoever declines. Answers
// whether the player is a subscriber now.
QCoro::Task<bool> Begin();

// The same when nobody asked for it: the second offer only begins then, and waits under its badge.
QCoro::Task<bool> BeginUnasked();

// What the player would pay for a month.
std::string GetMonthlyPrice();
}
