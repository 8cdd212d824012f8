#pragma once

#include <vector>

#include "platform/store/purchase_service.h"

namespace Zedoza::Game {

// What the desktop's store has sold, as a real one keeps it on its servers: here, a file in the data folder.
struct DesktopStoreLedger {
    struct Entry {
        StorePurchase purchase;
        bool isPaid = true;  // false: it waits for approval
        bool isConfirmed = false;
        std::int32_t renewsForDays = 0;  // 0: it doesn't renew

        bool IsRunning(DateTime now) const { return purchase.expiresOn > now; }
    };
    std::vector<Entry> entries;

    static DesktopStoreLedger Read();  // empty without a readable file
    bool Write() const;                // false: the device refuses
};

}
