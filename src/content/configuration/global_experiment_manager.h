#pragma once

#include <QCoroTask>

namespace Zedoza::Game {

// Lets developers play with configuration values of their own.
class GlobalExperimentManager {
public:
    QCoro::Task<bool> Init() { co_return true; }
    // Applies the texts and whole numbers of the resource experiments.json, if there is one. False for a bad
    // file.
    bool LoadExperimentSettings();  // waits for developers who try a variant on a device
};

}
