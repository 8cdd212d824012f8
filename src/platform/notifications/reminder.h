#pragma once

#include <functional>
#include <string>

#include "common/date_time.h"

namespace Zedoza::Game {

// How a feature hands in a notification that the device shall show at a moment in UTC.
using ScheduleReminder =
    std::function<void(DateTime time, const std::string& body, const std::string& title)>;

}
