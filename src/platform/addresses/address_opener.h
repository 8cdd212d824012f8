#pragma once

#include <string_view>

#include "platform/sdk.h"

class QUrl;

namespace Zedoza::Game {

// Opens an address outside the game: in the browser, the mail application or the store. Addresses also come
// from servers and other players, so any other kind is refused.
class AddressOpener : public Sdk<AddressOpener> {
public:
    static std::unique_ptr<AddressOpener> MakeDesktopForm();

    // Both answer whether an application took it.
    bool Open(std::string_view address);         // http, https, mailto, market
    bool OpenWebPage(std::string_view address);  // http, https

private:
    virtual bool HandToDevice(const QUrl& address) = 0;  // only of the schemes above
};

}
