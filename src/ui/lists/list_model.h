#pragma once

#include <QAbstractListModel>
#include <QMetaProperty>
#include <vector>

// A member of a Q_GADGET that layouts read under the same name.
#define FIELD(Type, name)             \
    Q_PROPERTY(Type name MEMBER name) \
    Type name {}

namespace Zedoza::Game {

// What a ListModel is whatever its rows are.
class BaseListModel : public QAbstractListModel {
    Q_OBJECT

public:
    // Scrolls the views at once so that this row comes first, or as near to it as the list's end allows.
    void SnapToCell(int index) { emit snapped(index); }

    // Lets a property name the model itself: Q_PROPERTY(QAbstractItemModel* rows MEMBER rows_ CONSTANT)
    operator QAbstractItemModel*() { return this; }

    QHash<int, QByteArray> roleNames() const override;
    QVariant data(const QModelIndex& index, int role) const override;

signals:
    void snapped(int index);

protected:
    explicit BaseListModel(const QMetaObject& rowType) : rowType_(rowType) {}

    virtual const void* RowAt(int index) const = 0;
    void AnnounceChange(int first, int last) { emit dataChanged(index(first), index(last)); }

private:
    const QMetaObject& rowType_;
};

// The rows of a ScrollingListView, a ScrollingGridView or a Repeater. A row is a Q_GADGET of FIELDs, which
// its cell takes by name: `required property string name`.
template <class Row>
class ListModel : public BaseListModel {
public:
    ListModel() : BaseListModel(Row::staticMetaObject) {}

    const std::vector<Row>& Rows() const { return rows_; }
    const Row& operator[](int index) const { return rows_.at(index); }
    int Count() const { return static_cast<int>(rows_.size()); }

    // Another list: the views go back to its start.
    void Populate(std::vector<Row> rows) {
        beginResetModel();
        rows_ = std::move(rows);
        endResetModel();
    }

    // The same list as it is now: the views stay where they are, and unless it is shorter, a finger keeps
    // its cell.
    void Refresh(std::vector<Row> rows) {
        const int count = static_cast<int>(rows.size()), kept = std::min(count, Count());
        if (count < Count()) Remove(count, Count() - count);
        std::move(rows.begin(), rows.begin() + kept, rows_.begin());
        if (kept > 0) AnnounceChange(0, kept - 1);
        Insert(kept, {rows.begin() + kept, rows.end()});
    }

    void Set(int index, Row row) {
        rows_.at(index) = std::move(row);
        AnnounceChange(index, index);
    }

    void Append(Row row) { Insert(Count(), {std::move(row)}); }

    void Insert(int before, std::vector<Row> rows) {
        if (rows.empty()) return;
        beginInsertRows({}, before, before + static_cast<int>(rows.size()) - 1);
        rows_.insert(rows_.begin() + before, std::move_iterator(rows.begin()),
                     std::move_iterator(rows.end()));
        endInsertRows();
    }

    void Remove(int first, int count = 1) {
        beginRemoveRows({}, first, first + count - 1);
        rows_.erase(rows_.begin() + first, rows_.begin() + first + count);
        endRemoveRows();
    }

    int rowCount(const QModelIndex& parent) const override { return parent.isValid() ? 0 : Count(); }

private:
    const void* RowAt(int index) const override { return &rows_[index]; }

    std::vector<Row> rows_;
};

}
