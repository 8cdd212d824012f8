/*
 * Declares the followers dialog and the rows it lists. The layout calls the invokable handlers,
 * which lead to SelectTab, AddFollowing or SetFollowing, and gets its rows back through the
 * players model.
 */
#pragma once

#include <QtQml/qqmlregistration.h>

#include "social/profile/shown_profile.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"

namespace Zedoza::Game {

struct DebugFollowersListItem {
    Q_GADGET

public:
    FIELD(QString, playerId);  // a layout's numbers have too few digits
    FIELD(ShownProfile, profile);
    FIELD(QString, relation);
    FIELD(bool, isFollowed);
};

// Lists whom the player follows or is followed by, and follows or unfollows anybody.
class DebugFollowersDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* players MEMBER players_ CONSTANT)
    SHOWN(bool, isFollowingTabActive);
    SHOWN(int, count);

public:
    static QCoro::Task<> Display();

    // Uses the tab's own handler, so the first fill takes the same path as a later press.
    void Show() { OnFollowingTabClicked(); }
    Q_INVOKABLE void OnFollowingTabClicked() { SelectTab(true); }
    Q_INVOKABLE void OnFollowerTabClicked() { SelectTab(false); }
    Q_INVOKABLE void OnAddFollowingClicked() { AddFollowing(); }
    Q_INVOKABLE void OnUnFollowClicked(const QString& playerId) {
        // Expects the text a row was given, as toLongLong turns anything that is no number into 0.
        // Text keeps 9007199254740993 whole, where a double would round it to 9007199254740992.
        SetFollowing(false, playerId.toLongLong());
    }
    Q_INVOKABLE void OnFollowBackClicked(const QString& playerId) {
        SetFollowing(true, playerId.toLongLong());
    }

private:
    void SelectTab(bool isFollowingTab);
    ScreenTask RefreshUI();
    void Render();
    ScreenTask AddFollowing();
    ScreenTask SetFollowing(bool isFollowing, std::int64_t playerId);
    std::vector<std::int64_t> ListedIds() const;

    ListModel<DebugFollowersListItem> players_;
};

}
