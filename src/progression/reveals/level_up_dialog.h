#pragma once

#include "progression/reveals/reward_reveal_dialog.h"

namespace Zedoza::Game {

// Shows what the levels pay that the player has reached since the last one seen, and pays it as it closes.
class LevelUpDialog : public RewardRevealDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(int, newLevel);

public:
    static std::optional<std::int32_t> HasUnseenLevelUp();  // of which level track
    static bool CheckAndPopLevelUp();
    // True once it has closed; false at once, with an error line, when there is nothing to show.
    static QCoro::Task<bool> Display(std::int32_t levelConfigEtid);

    void Show(std::int32_t levelConfigEtid, const GrantList& grants, int newLevel);

private:
    void OnClosing() override;

    std::int32_t levelConfigEtid_ = 0;
};

}
