#pragma once

#include <QCoroTask>

#include "services/social/social_manager.h"

namespace Zedoza::Game {

// Starts the social service for the identified player, then the game's managers on top of it. After a failure
// none of the managers exists.
QCoro::Task<Services::Social::InitSocialResult> StartSocialPlay();

}
