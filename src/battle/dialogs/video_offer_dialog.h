#pragma once

#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// A dialog that gives something for a rewarded video.
class VideoOfferDialog : public BaseDialog {
    Q_OBJECT

public:
    // It stays while an action is under way: the reward of a video that was watched would go with it.
    void OnEscapePressed() override {
        if (!IsBusy()) Close();
    }

protected:
    // Answers whether the reward was earned. The reward is named for the statistics only.
    static QCoro::Task<bool> WatchVideo(std::string reason, std::string placement, std::string currency,
                                        std::int32_t amount);
};

}
