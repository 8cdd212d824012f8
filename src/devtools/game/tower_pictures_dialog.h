#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"

namespace Zedoza::Game {

struct TowerPictures {
    Q_GADGET

public:
    FIELD(QString, name);
    FIELD(QString, base);
    FIELD(QStringList, cannons);
};

// Sets every cannon of every tower on its base, for whoever draws them.
class TowerPicturesDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* towers MEMBER towers_ CONSTANT)

public:
    static QCoro::Task<> Display();

    void Show();

private:
    ListModel<TowerPictures> towers_;
};

}
