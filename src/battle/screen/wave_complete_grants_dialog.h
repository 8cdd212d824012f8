#pragma once

#include <QColor>
#include <QtQml/qqmlregistration.h>

#include "player/rules/grant_manager.h"
#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// What a won wave brought, a page for each grant. Chests have a dialog of their own.
class WaveCompleteGrantsDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(Page page MEMBER page_ NOTIFY changed)
    Q_PROPERTY(QString title MEMBER title_ NOTIFY changed)
    Q_PROPERTY(QString message MEMBER message_ NOTIFY changed)
    Q_PROPERTY(QString description MEMBER description_ NOTIFY changed)  // what the new towers do
    Q_PROPERTY(QColor classColor MEMBER classColor_ NOTIFY changed)
    Q_PROPERTY(QString icon MEMBER icon_ NOTIFY changed)

public:
    enum Page { NoPage, TowerSlotPage, TowerClassPage, ResourcePage };
    Q_ENUM(Page)

    static QCoro::Task<> Display(GrantList grants);

    void Show(GrantList grants);
    // Closes the dialog after the last one.
    Q_INVOKABLE void ShowNextGrant();

private:
    void ShowGrant(const schema::Grant& grant);
    void ShowTowerClass(std::int32_t towerClass);
    void ShowResource(const schema::Grant& grant);

    GrantList grants_;
    int nextGrantIndex_ = 0;

    Page page_ = NoPage;
    QString title_, message_, description_;
    QColor classColor_;
    QString icon_;
};

}
