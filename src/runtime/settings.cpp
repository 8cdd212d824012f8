/*
 * Builds the settings once, at the first call of Current, from lines of the form key=value. The
 * shipped text is read first, then a file that the environment may name, so the later source wins
 * key by key. Keys that match nothing are ignored.
 */
#include "runtime/settings.h"

#include <cstdlib>
#include <fstream>
#include <istream>
#include <sstream>

#include "runtime/resources.h"

namespace Zedoza {

namespace {

struct TextSetting {
    std::string_view key;
    std::string Settings::* value;
};

constexpr TextSetting TextSettings[] = {
    {"backend_host", &Settings::backendHost},
    {"trusted_authority", &Settings::trustedAuthority},
    {"signing_text", &Settings::signingText},
    {"help_integrity_text", &Settings::helpIntegrityText},
    {"save_cipher_salt", &Settings::saveCipherSalt},
    {"attribution_key", &Settings::attributionKey},
    {"product_analytics_key", &Settings::productAnalyticsKey},
    {"social_network_id", &Settings::socialNetworkId},
    {"social_network_token", &Settings::socialNetworkToken},
    {"store_page", &Settings::storePage},
    {"support_mailbox", &Settings::supportMailbox},
};

void Read(std::istream&& lines, Settings& settings) {
    for (std::string line; std::getline(lines, line);) {
        // Only the first "=" separates, so "store_page=a?b=c" gives the value "a?b=c". Nothing is
        // trimmed: a space before the "=" becomes part of the key, which then matches none.
        const auto separator = line.find('=');
        if (separator == std::string::npos || line.starts_with('#')) continue;
        const auto key = line.substr(0, separator);
        const auto value = line.substr(separator + 1);
        // Anything but exactly "false" switches this on, even an empty value.
        if (key == "social_offline") settings.isSocialOffline = value != "false";
        for (const TextSetting& setting : TextSettings)
            if (setting.key == key) settings.*setting.value = value;
    }
}

}

const Settings& Settings::Current() {
    static const Settings current = [] {
        Settings settings;
        Read(std::istringstream(ReadTextResource("Environment/settings").value_or("")), settings);
        // A file that can't be opened yields no lines and leaves the shipped values as they are.
        if (const char* overrides = std::getenv("GORVIN_SETTINGS")) Read(std::ifstream(overrides), settings);
        return settings;
    }();
    return current;
}

}
