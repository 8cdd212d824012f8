#pragma once

#include <QCoroTask>

#include "common/texts/named_enum.h"
#include "platform/sdk.h"

namespace Zedoza::Game {

NAMED_ENUM(ReviewErrorCode, NoError, ErrorRequestingFlow, ErrorLaunchingFlow)

// The store's sheet for rating the game. Whether it really shows is for the store to decide, and nobody tells
// the game.
class StoreReview : public Sdk<StoreReview> {
public:
    static std::unique_ptr<StoreReview> MakeDesktopForm();

    virtual QCoro::Task<ReviewErrorCode> RequestReviewFlow() = 0;
    virtual QCoro::Task<ReviewErrorCode> LaunchReviewFlow() = 0;  // once for each request that succeeded
};

}
