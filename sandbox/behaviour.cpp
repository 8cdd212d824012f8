/*
 * Reads the machine's clock and moves it ahead by clockAhead, in nanoseconds since 1970.
 */
#include "sandbox/behaviour.h"

namespace Zedoza::Sandbox {

DateTime Behaviour::Now() const {
    const auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch() + clockAhead;
    return DateTime::FromUnixNanoseconds(std::chrono::nanoseconds(sinceEpoch).count());
}

}
