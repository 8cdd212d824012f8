#pragma once

#include <QtQml/qqml.h>

namespace Zedoza::Game {

// Makes a C++ type known to layouts. Each type does so in its own source:
//     static const QmlType<AlertDialog> registered;
// One list of all types would compile anew whenever any of them changed.
template <class T>
struct QmlType {
    QmlType() { qmlRegisterTypesAndRevisions<T>("Zedoza.Game", 1); }
};

}
