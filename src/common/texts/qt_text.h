#pragma once

#include <QString>
#include <string_view>

namespace Zedoza {

// Our own texts are UTF-8.
inline QString ToQt(std::string_view text) { return QString::fromUtf8(text.data(), std::ssize(text)); }

}
