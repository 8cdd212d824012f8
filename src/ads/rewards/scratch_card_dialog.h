/*
 * Declares the scratch card dialog and the cell for one of its prizes. QML supplies the container
 * for the cells, reports touches and the share that is scratched off, and reads the phase to know
 * what to show. The prize is fixed in Show, and the grants are known once the claim has returned.
 */
#pragma once

#include <QtQml/qqmlregistration.h>

#include "player/rules/grant_manager.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/widgets/reward.h"

namespace schema {
class ScratchCardComponent;
class ScratchCardReward;
}

namespace Zedoza::Game {

// The root of a prize's cell.
class ScratchCardItemUI : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(Reward, reward);
    // Stays false until the reveal, so that the cells don't give the result away.
    SHOWN(bool, isWinning);

public:
    void Setup(const schema::ScratchCardReward& prize);
    void ShowWinningVisuals();
};

// Nine prizes under a foil, of which three are alike. The video pays that prize; scratching only reveals it.
class ScratchCardDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* gridContainer MEMBER gridContainer_)
    Q_PROPERTY(double scratchCardCompleteProgress MEMBER completeProgress_)
    Q_PROPERTY(Phase phase MEMBER phase_ NOTIFY changed)

public:
    enum class Phase { Locked, Claimed, Revealed };
    Q_ENUM(Phase)

    static QCoro::Task<> Display(std::int32_t cardEtid);

    void Show(std::int32_t cardEtid);
    Q_INVOKABLE void OnScratchCardButtonClick() { Claim(); }
    Q_INVOKABLE void OnScratchingProgress(double erasedShare);

private:
    void AddAllDisplayRewards(const schema::ScratchCardComponent& card);
    ScreenTask Claim();
    ScreenTask Reveal();

    QQuickItem* gridContainer_ = nullptr;
    // The share, from 0 to 1, at which the card counts as scratched; QML can set another.
    double completeProgress_ = 0.98;
    Phase phase_ = Phase::Locked;
    // Null when the card has no prizes.
    const schema::ScratchCardReward* winningReward_ = nullptr;  // the content's
    std::vector<ScratchCardItemUI*> winningPrizeItems_;
    // Null until the claim has returned.
    std::shared_ptr<const GrantList> claimedGrants_;
};

}
