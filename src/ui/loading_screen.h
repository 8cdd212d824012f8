#pragma once

#include <QCoroTask>
#include <QPointer>
#include <QtQml/qqmlregistration.h>
#include <string>

#include "ui/items/modal_item.h"

namespace Zedoza::Game {

// Keeps the player waiting while something outside answers. There is one at most: the first Hide removes it,
// however many displays came before.
class LoadingScreen : public ModalItem {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, title);
    SHOWN(QString, body);

public:
    // Answers once it is shown. While one is shown, only its texts change. Without texts it says something
    // general.
    static QCoro::Task<> Display(std::string title = {}, std::string body = {},
                                 std::string assetPath = "SceneElements/LoadingScreen");
    static QCoro::Task<> Hide();
    static void HideImmediate();

protected:
    virtual QCoro::Task<> DisplayInstance();
    virtual QCoro::Task<> HideInstance();

private:
    void SetTexts(const std::string& title, const std::string& body);

    static inline QPointer<LoadingScreen> instance;
};

}
