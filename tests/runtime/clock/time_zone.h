#pragma once

#include <cstdlib>
#include <ctime>
#include <optional>
#include <string>

namespace Zedoza {

// While it lives, the device stands in a time zone such as "EST5".
class TimeZone {
public:
    explicit TimeZone(const char* name) {
        if (const char* own = std::getenv("TZ")) own_ = own;
        MoveTo(name);
    }
    ~TimeZone() { MoveTo(own_ ? own_->c_str() : nullptr); }
    void MoveTo(const char* name) {
        if (name) setenv("TZ", name, 1);
        else unsetenv("TZ");
        tzset();
    }

private:
    std::optional<std::string> own_;
};

}
