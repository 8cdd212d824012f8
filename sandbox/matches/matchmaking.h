#pragma once

#include "sandbox/core/call.h"

namespace Zedoza::Sandbox {

// Clients replace their copy of the participant by "MyState", and some repeat their request until it has
// changed. So every reply of the match service brings it, a refusal too.
std::function<Json(Call&)> WithMyState(std::function<Json(Call&)> action);

}
