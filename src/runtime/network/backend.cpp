/*
 * Joins paths to one base address that the whole program shares.
 */
#include "runtime/network/backend.h"

#include "common/texts/text.h"
#include "runtime/configuration/settings.h"

namespace Zedoza {

namespace {

std::string& Address() {
    // Runs once, at first use, so later changes of the settings do not count.
    static std::string address = "https://" + Settings::Current().backendHost;
    return address;
}

}

std::string BackendUrl(std::string_view path) { return Text(Address(), path); }

void SetBackendAddress(std::string address) { Address() = std::move(address); }

}
