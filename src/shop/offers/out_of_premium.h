#pragma once

#include <QCoroTask>
#include <cstdint>
#include <span>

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

// For when no package would do.
QCoro::Task<bool> DisplayAlert();

}

}
