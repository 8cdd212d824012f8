#pragma once

#include <map>
#include <string>

namespace Zedoza::Game {

using ConfigurationValues = std::map<std::string, std::string>;  // by key; numbers in decimal

}
