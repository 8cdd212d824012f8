/*
 * Parses an address, checks its scheme and passes it to the platform's HandToDevice; whatever
 * fails the check is logged and answered with false.
 */
#include "platform/addresses/address_opener.h"

#include <QUrl>

#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.AddressOpener");

static bool IsWebPage(const QUrl& address) {
    return address.isValid() && (address.scheme() == "http" || address.scheme() == "https") &&
           !address.host().isEmpty();
}

// No host is asked for, as mailto addresses have none.
static bool IsMailOrStore(const QUrl& address) {
    return address.isValid() && (address.scheme() == "mailto" || address.scheme() == "market");
}

// The rest of an address may hold a token.
static bool Refuse(const QUrl& address) {
    log.Warn("Refused to open an address of scheme '", address.scheme().toStdString(), "'");
    return false;
}

bool AddressOpener::Open(std::string_view address) {
    const QUrl url(QString::fromUtf8(address));
    return IsWebPage(url) || IsMailOrStore(url) ? HandToDevice(url) : Refuse(url);
}

bool AddressOpener::OpenWebPage(std::string_view address) {
    const QUrl url(QString::fromUtf8(address));
    return IsWebPage(url) ? HandToDevice(url) : Refuse(url);
}

}
