#pragma once

#include <QByteArray>

#include "common/texts/text.h"

namespace Zedoza {

// The double that reads as the float does: 0.0123, where a cast gives 0.012299999594688416.
inline double WidenAsWritten(float value) { return QByteArray::fromStdString(Text(value)).toDouble(); }

}
