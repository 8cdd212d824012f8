#pragma once

#include <QCoroTask>
#include <QPointer>
#include <QtQml/qqmlregistration.h>
#include <functional>
#include <string>

#include "ui/items/modal_item.h"

namespace Zedoza::Game {

// Keeps the player waiting while something outside answers. There is one at most: the first Hide removes it,
// however many displays came before. The player can leave a wait that somebody else may as well not answer:
// by the back key, and after a while by touch.
class LoadingScreen : public ModalItem {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, title);
    SHOWN(QString, body);
    Q_PROPERTY(bool canLeave READ CanLeave NOTIFY changed)

public:
    // Answers once it is shown. While one is shown, only its texts change. Without texts it says something
    // general.
    static QCoro::Task<> Display(std::string title = {}, std::string body = {},
                                 std::string assetPath = "SceneElements/LoadingScreen");
    static QCoro::Task<> Hide();
    static void HideImmediate();

    using WayOut = std::function<void()>;
    // Null: there is none. A key pressed in haste must not end a payment, but may close a dialog.
    static void SetWayOut(WayOut wayOut, bool isOpenAtOnce);
    static LoadingScreen* Shown() { return instance; }
    Q_INVOKABLE void Leave();
    void OnEscapePressed();

protected:
    virtual QCoro::Task<> DisplayInstance();
    virtual QCoro::Task<> HideInstance();

private:
    [[nodiscard]] bool CanLeave() const { return hasLasted_ && wayOut_; }
    void SetTexts(const std::string& title, const std::string& body);
    ScreenTask Last();

    static inline QPointer<LoadingScreen> instance;

    WayOut wayOut_;
    bool isOpenAtOnce_ = false;
    bool hasLasted_ = false;
};

}
