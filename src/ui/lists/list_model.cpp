/*
 * Exposes the properties of a row type as model roles: each role is Qt::UserRole plus the
 * property's index, and data subtracts the same offset to read that property from the row.
 */
#include "ui/lists/list_model.h"

namespace Zedoza::Game {

QHash<int, QByteArray> BaseListModel::roleNames() const {
    QHash<int, QByteArray> names;
    for (int field = 0; field < rowType_.propertyCount(); ++field)
        names[Qt::UserRole + field] = rowType_.property(field).name();
    return names;
}

QVariant BaseListModel::data(const QModelIndex& index, int role) const {
    if (!hasIndex(index.row(), index.column())) return {};
    return rowType_.property(role - Qt::UserRole).readOnGadget(RowAt(index.row()));
}

}

#include "moc_list_model.cpp"
