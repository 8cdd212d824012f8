#pragma once

#include <string>

#include "common/numbers/big_double.h"

namespace Zedoza::Game::IdleNumberFormat {

// Amounts as the battle shows them: 999, 1.5K, 7.25M, 3AA. The decimal point is the player's.
std::string Format(const BigDouble& number);

// Of the number's thousands group: "", K, M, T, AA to AZ, ABA to ABZ, ACA and so on.
std::string GetSuffix(const BigDouble& number);

}
