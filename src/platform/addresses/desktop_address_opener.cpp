#include "platform/addresses/desktop_address_opener.h"

#include <QDesktopServices>
#include <QUrl>

namespace Zedoza::Game {

std::unique_ptr<AddressOpener> AddressOpener::MakeDesktopForm() {
    return std::make_unique<DesktopAddressOpener>();
}

bool DesktopAddressOpener::HandToDevice(const QUrl& address) {
    // Qt hands the encoded address on as one argument, without a shell.
    if (!HasApplication || (StartsApplications && !QDesktopServices::openUrl(address))) return false;
    Opened.push_back(address.toEncoded().toStdString());
    return true;
}

}
