/*
 * Registers Template with QML, so that layouts can use its names.
 */
#include "presentation/qml/template_names.h"

#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

static const QmlType<Template> registered;

}

#include "moc_template_names.cpp"
