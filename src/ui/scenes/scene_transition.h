#pragma once

#include <QColor>
#include <QCoroTask>
#include <chrono>

#include "ui/items/modal_item.h"

namespace Zedoza::Game {

// Covers the screen with a colour while one scene replaces another.
class SceneTransition : public ModalItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor color MEMBER color_ NOTIFY colorChanged)

public:
    // Invisible at first. Each fade takes half of the duration.
    static SceneTransition* Create(std::chrono::milliseconds duration, QColor color);

    QCoro::Task<> FadeOut();  // until the screen is covered
    QCoro::Task<> FadeIn();

signals:
    void colorChanged();

private:
    QColor color_;
    std::chrono::milliseconds halfDuration_{};
};

}
