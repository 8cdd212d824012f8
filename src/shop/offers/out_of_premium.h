#pragma once

#include <QCoroTask>
#include <cstdint>
#include <span>
#include <vector>

namespace schema {
class Requirement;
}

namespace Zedoza::Game {

class Player;

// What a player who is short of gems is told and offered.
namespace OutOfPremium {

// The most gems that any of these failed requirements lacks; negative when none of them asks for gems.
std::int32_t Shortfall(const Player& player, std::span<const schema::Requirement> failed);

// The cheapest package of the store with that many gems, of equal ones the first; -1 when there is none.
std::int32_t GetSufficientPremiumPackage(const Player& player, std::int32_t additionalPremiumRequired);

// Offers that package and answers false at once. Where none would do it tells the player so, and answers
// whether the alert's button closed it.
QCoro::Task<bool> DisplayOutOfPremium(std::int32_t additionalPremiumRequired);
QCoro::Task<bool> DisplayOutOfPremium(const std::vector<schema::Requirement>& failed);

}

}
