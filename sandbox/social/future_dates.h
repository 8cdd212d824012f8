#pragma once

#include "sandbox/core/call.h"

namespace Zedoza::Sandbox {

// A date that lies ahead comes from a clock that was wrong. Whatever a service has dated and then waits for
// would stand still until it comes true.
void ForgetFutureDates(Call& call);

}
