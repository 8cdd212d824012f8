#pragma once

#include <QCoroTask>
#include <QPointer>
#include <QQuickItem>
#include <QVariantMap>
#include <string>

namespace Zedoza::Game {

// What a desktop form draws over the game, as its SDK would: a layout of assets/UI/Desktop, shown while this
// lives or until the game restarts. The layout speaks by setting its property `answer`.
class DesktopSheet : private QObject {
public:
    enum class Layer {
        Modal,  // above everything; the back key answers "back"
        AdBar
    };

    DesktopSheet(std::string_view layout, const QVariantMap& properties, Layer layer = Layer::Modal);
    ~DesktopSheet() override;

    QCoro::Task<std::string> NextAnswer();  // empty when there is no window to draw in
    std::string TakeAnswer();               // empty while there is none

    static QQuickItem* Scene();  // all that the game draws; null without a window

private:
    bool eventFilter(QObject* window, QEvent* event) override;

    QPointer<QQuickItem> item_;
};

}
