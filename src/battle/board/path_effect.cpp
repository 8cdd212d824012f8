/*
 * Hands a zone's picture to its layout; only Setup also emits began, so a reticle does not unfold.
 */
#include "battle/board/path_effect.h"

#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

static const QmlType<PathEffect> registered;

void PathEffect::Setup(const QUrl& art) {
    art_ = art;
    emit changed();
    emit began();
}

void PathEffect::SetupReticle(const QUrl& art) {
    art_ = art;
    isReticle_ = true;
    emit changed();
}

}

#include "moc_path_effect.cpp"
