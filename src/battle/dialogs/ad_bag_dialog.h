#pragma once

#include <QtQml/qqmlregistration.h>

#include "battle/dialogs/video_offer_dialog.h"
#include "simulation/elements/ad_bag_info.h"

namespace Zedoza::Game {

// Says what a bag on the path holds, and opens it for a video.
class AdBagDialog : public VideoOfferDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, messageText);
    SHOWN(QString, bagIcon);  // which shows what it holds

public:
    static QCoro::Task<> Display(AdBagType adBagType, std::int32_t adBagId);

    void Show(AdBagType adBagType, std::int32_t adBagId);
    Q_INVOKABLE void OnSelect();

private:
    static QCoro::Task<> Claim(AdBagType adBagType, std::int32_t adBagId, BigDouble amount);

    AdBagType adBagType_{};
    std::int32_t adBagId_ = 0;
    BigDouble amount_;
};

}
