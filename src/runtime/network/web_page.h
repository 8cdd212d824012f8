#pragma once

#include <string_view>

namespace Zedoza {

// Whoever stands in for a host that holds files answers in HTML, XML or JSON, often as if all were well. None
// of our own files begins like that, however damaged.
inline bool IsWebPage(std::string_view reply) {
    const std::size_t start = reply.find_first_not_of(" \t\r\n");
    return start != reply.npos && (reply[start] == '<' || reply[start] == '{');
}

}
