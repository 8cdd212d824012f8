#pragma once

#include <QUuid>
#include <string>

namespace Zedoza {

// 36 characters, in lower case. Qt takes it from the system's cryptographic source, so it may serve as a key.
inline std::string NewGuid() { return QUuid::createUuid().toString(QUuid::WithoutBraces).toStdString(); }

}
