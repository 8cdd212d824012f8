#pragma once

#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"

namespace Zedoza::Game {

struct LocaleDialogCellData {
    Q_GADGET

public:
    FIELD(QString, localeCode);
    FIELD(QString, localeDisplayString);  // in that language
    FIELD(bool, isCurrent);
};

// Offers the languages. Another one than the present restarts the game in it.
class LocaleDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* locales MEMBER locales_ CONSTANT)

public:
    static QCoro::Task<> Display();

    void Show();
    Q_INVOKABLE void OnLocaleClicked(int index) { Choose(locales_[index]); }

private:
    ScreenTask Choose(LocaleDialogCellData cell);

    ListModel<LocaleDialogCellData> locales_;
};

}
