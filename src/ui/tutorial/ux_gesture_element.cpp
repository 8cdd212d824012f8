/*
 * Keeps the registry's entry for a gesture element in step with its key: the old key is taken out
 * before the new one goes in, and an empty key has no entry.
 */
#include "ui/tutorial/ux_gesture_element.h"

#include "presentation/qml/qml_type.h"
#include "runtime/service_locator.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

static const QmlType<UXGestureElement> registered;

void UXGestureElement::SetKey(const QString& key) {
    if (key == key_) return;
    UIElementRegistry& elements = ServiceLocator::UI->Elements;
    if (!key_.isEmpty()) elements.UnRegisterGestureElement(key_.toStdString(), this);
    key_ = key;
    if (!key_.isEmpty()) elements.RegisterGestureElement(key_.toStdString(), this);
}

}

#include "moc_ux_gesture_element.cpp"
