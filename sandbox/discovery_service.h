#pragma once

#include <string>

#include "common/files/json.h"

namespace Zedoza::Sandbox {

struct Behaviour;

// Tells an application who it is, what time it is, and whether and how it may run.
Json Discover(const Behaviour& behaviour, const std::string& contentHost, const std::string& contentVersion);

}
