#pragma once

#include <string>
#include <vector>

#include "platform/addresses/address_opener.h"

namespace Zedoza::Game {

class DesktopAddressOpener : public AddressOpener {
public:
    bool HasApplication = true;       // false: nothing on this device takes an address
    bool StartsApplications = false;  // the game's program turns it on
    std::vector<std::string> Opened;  // percent-encoded, oldest first

private:
    bool HandToDevice(const QUrl& address) override;
};

}
