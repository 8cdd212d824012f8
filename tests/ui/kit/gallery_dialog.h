#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"
#include "ui/widgets/price.h"
#include "ui/widgets/reward.h"

namespace Zedoza::Game {

struct WandererRow {
    Q_GADGET

public:
    FIELD(QString, name);
    FIELD(QString, motto);
    FIELD(QString, portrait);
    FIELD(int, score);
    FIELD(bool, isFollowed);
};

// A dialog with tabs and a list, to copy; its other pages show the rest of the kit. It answers the name of
// the wanderer who was tapped.
class GalleryDialog : public AnsweringDialog<std::string> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* wanderers MEMBER Wanderers CONSTANT)
    SHOWN(Price, price);
    SHOWN(QVariantList, rewards);
    SHOWN(qint64, endsAt);

public:
    static QCoro::Task<std::string> Display(int wanderers);

    ListModel<WandererRow> Wanderers;

    void Show(int wanderers);
    Q_INVOKABLE void OnWandererClicked(int index) { CloseWith(Wanderers[index].name.toStdString()); }
    Q_INVOKABLE void OnFollowToggled(int index, bool isOn);
    Q_INVOKABLE void OnBuyClicked() { Buy(); }

private:
    ScreenTask Buy();
};

}
