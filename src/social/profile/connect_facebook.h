#pragma once

#include <QCoroTask>
#include <functional>

#include "services/social/social_network_manager.h"

namespace Zedoza::Game {

// Links the player to their account on the social network, and tells them if that fails. After a failure the
// service may still do it: then onLate hears of it.
QCoro::Task<Services::Social::FacebookConnectResult> ConnectFacebook(std::function<void()> onLate = {});

}
