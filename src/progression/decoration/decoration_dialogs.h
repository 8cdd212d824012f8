/*
 * Declares the dialogs that show what a finished decoration world has paid and how far each world
 * has come. Each is opened through its static Display, which leads to Show with the same
 * arguments.
 */
#pragma once

#include <QtQml/qqmlregistration.h>

#include "player/rules/grant_manager.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"

// Both answer true as they close.
namespace Zedoza::Game {

// What a finished world has paid.
class DecorationCompletedDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QVariantList, rewards);
    SHOWN(QString, completedImage);  // an asset

public:
    static QCoro::Task<bool> Display(std::int32_t worldEtid, GrantList rewards);

    void Show(std::int32_t worldEtid, const GrantList& rewards);
};

// One row of the gallery, a snapshot that is replaced as a whole at each render.
struct DecorationWorldListItemView {
    Q_GADGET

public:
    FIELD(int, worldEtid);
    FIELD(QString, name);
    FIELD(QString, standing);        // "completed", "active", "locked"
    FIELD(QString, completedImage);  // an asset
    FIELD(int, completeTasks);
    FIELD(int, totalTasks);
};

// Lists the worlds in their tuned order, the locked ones too, and keeps the list fresh while open.
class DecorationGalleryDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* worlds MEMBER worlds_ CONSTANT)

public:
    static QCoro::Task<bool> Display();

    void Show();

private:
    void Render();

    ListModel<DecorationWorldListItemView> worlds_;
};

}
