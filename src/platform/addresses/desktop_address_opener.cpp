#include "platform/addresses/desktop_address_opener.h"

#include <QDesktopServices>
#include <QUrl>

#include "platform/keep_latest.h"

namespace Zedoza::Game {

std::unique_ptr<AddressOpener> AddressOpener::MakeDesktopForm() {
    return std::make_unique<DesktopAddressOpener>();
}

bool DesktopAddressOpener::HandToDevice(const QUrl& address) {
    // Qt hands the encoded address on as one argument, without a shell.
    if (!HasApplication || (StartsApplications && !QDesktopServices::openUrl(address))) return false;
    KeepLatest(Opened, address.toEncoded().toStdString());
    return true;
}

}
