#pragma once

#include <QCoroTask>
#include <cstdint>
#include <functional>
#include <string>

#include "services/transport/service_command.h"

namespace Zedoza::Services::Social {

// Points on their way to a service, which counts each token once. Whatever it hasn't answered goes out again
// under the same token; points that come meanwhile wait, and follow together.
class DuePoints {
public:
    using Post = std::function<QCoro::Task<ServiceReply>(std::int32_t points, std::string token)>;

    void Add(std::int32_t points);
    bool HasAny() const { return sent_ > 0 || waiting_ > 0; }
    // Until none is left or no answer comes. True if the service has counted them all.
    QCoro::Task<bool> Send(Post post);

private:
    std::int32_t waiting_ = 0;
    std::int32_t sent_ = 0;  // and not answered yet
    std::string token_;
    bool isUnderWay_ = false;
};

}
