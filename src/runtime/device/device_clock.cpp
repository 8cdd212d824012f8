/*
 * Reads the date from the system clock and elapsed time from the clock that counts since boot,
 * unless Use has put another clock in place.
 */
#include "runtime/device/device_clock.h"

#include <ctime>

namespace Zedoza {

namespace {

double SecondsSinceBoot() {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);  // the steady clock stops while the device sleeps
    return static_cast<double>(now.tv_sec) + now.tv_nsec / 1e9;
}

const double start = SecondsSinceBoot();
const DeviceClock device;
const DeviceClock* current = &device;

}

DateTime DeviceClock::UtcNow() const {
    using namespace std::chrono;
    return DateTime::FromUnixNanoseconds(
        duration_cast<nanoseconds>(system_clock::now().time_since_epoch()).count());
}

double DeviceClock::SecondsSinceStart() const { return SecondsSinceBoot() - start; }

const DeviceClock& DeviceClock::Current() { return *current; }

void DeviceClock::Use(const DeviceClock* clock) { current = clock ? clock : &device; }

}
