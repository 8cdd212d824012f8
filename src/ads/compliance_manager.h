#pragma once

#include <QCoroTask>

namespace Zedoza::Game {

// The player's consent to adverts and tracking. On a desktop neither is there, so there is nothing to ask.
class ComplianceManager {
public:
    QCoro::Task<bool> Init() { co_return true; }
};

}
