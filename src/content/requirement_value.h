#pragma once

#include <cstdint>

#include "common/date_time.h"

namespace schema {
class Requirement;
}

namespace Zedoza::Game {

// Answers the value that a requirement's amount is compared with.
class IGetRequirementsValue {
public:
    virtual ~IGetRequirementsValue() = default;
    virtual std::int32_t GetCurrentRequirementsValue(const schema::Requirement& requirement,
                                                     DateTime time) const = 0;
};

}
