/*
 * Registers BuildKind with QML through an object made at static initialization.
 */
#include "ui/widgets/build_kind.h"

#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

static const QmlType<BuildKind> registered;

}

#include "moc_build_kind.cpp"
