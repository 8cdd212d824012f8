#pragma once

#include <vector>

#include "services/discovery/motd.h"

namespace Zedoza::Game {

// The messages of this run: those of service discovery, newest first, then those of live operations.
class MOTDManager {
public:
    bool HasUnseenMOTD = false;  // until the dialog opens
    bool WasDialogShown = false;

    void Init(std::string rawJson);
    void OnPlayerLoaded();  // reads that text
    void AddMOTD(MOTD motd);

    std::vector<MOTD> GetRelevantMOTDs() const;  // the seen ones too

private:
    std::string rawJson_;
    std::vector<MOTD> allMotds_;
};

}
