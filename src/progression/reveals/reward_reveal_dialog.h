#pragma once

#include <QtQml/qqmlregistration.h>
#include <optional>

#include "player/rules/grant_manager.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"

namespace Zedoza::Game {

// A reward's tile. A text that is empty isn't shown; one with a timer is limited in time.
struct ChestOpenedRewardItem {
    Q_GADGET

public:
    static std::optional<ChestOpenedRewardItem> Render(const schema::Grant& grant);
    // Grants that no tile can show take none.
    static QVariantList PopulateItemsFromGrants(const GrantList& grants);

    FIELD(int, iconEtid);
    FIELD(QString, headerText);
    FIELD(QString, amountText);
    FIELD(QString, discountText);
    FIELD(QString, timerText);
};

// A chest opens, its rewards fly out one by one, and then the way out appears.
class RewardRevealDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("A base of dialogs")
    SHOWN(QVariantList, items);
    SHOWN(int, firstRowSize);
    SHOWN(bool, isChestOpen);
    SHOWN(bool, areItemsOut);
    SHOWN(bool, canClose);

protected:
    ScreenTask Reveal(GrantList grants);
};

// What a chest held, which the player has by now.
class ChestOpenedDialogEC : public RewardRevealDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(bool, offersWatchAgain);

public:
    static QCoro::Task<bool> Display(GrantList grants) {
        return DisplayWithWatchAgain(std::move(grants), {});
    }
    static QCoro::Task<bool> DisplayWithWatchAgain(GrantList grants, std::function<void()> watchAgain);

    void Show(const GrantList& grants, std::function<void()> watchAgain);
    Q_INVOKABLE void OnW2EClicked();

private:
    std::function<void()> watchAgain_;
};

}
