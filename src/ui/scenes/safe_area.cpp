/*
 * Keeps one set of screen insets for C++ and layouts alike and signals when they change.
 */
#include "ui/scenes/safe_area.h"

#include <QQmlEngine>
#include <utility>

#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

static const QmlType<SafeArea> registered;

SafeArea& SafeArea::Instance() {
    static SafeArea area(nullptr);
    return area;
}

SafeArea* SafeArea::create(QQmlEngine*, QJSEngine*) {
    // The area is a static object, so the QML engine must not take ownership and delete it.
    QQmlEngine::setObjectOwnership(&Instance(), QQmlEngine::CppOwnership);
    return &Instance();
}

void SafeArea::SetInsets(double top, double bottom) {
    Instance().top_ = top;
    Instance().bottom_ = bottom;
    emit Instance().changed();
}

void SafeArea::SetBannerHeight(double height) {
    // Setting the same height again emits nothing.
    if (std::exchange(Instance().bannerHeight_, height) != height) emit Instance().changed();
}

}

#include "moc_safe_area.cpp"
