/*
 * Builds an installation's settings from lines of "key=value". Load passes two bundled resources
 * and then the overrides file through Read, which splits each line and hands the pair to Set. A
 * later value replaces an earlier one, so the order of reading decides which source wins. A line
 * that can't be used is logged and passed over, and the rest still counts.
 */
#include "runtime/configuration/settings.h"

#include <QByteArray>
#include <algorithm>
#include <sstream>

#include "common/files/game_file.h"
#include "common/texts/parse.h"
#include "runtime/logging/logger.h"
#include "runtime/resources.h"

namespace Zedoza {

static const Logger log("Zedoza.Settings");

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
    {"save_passphrase", &Settings::savePassphrase},
    {"save_cipher_salt", &Settings::saveCipherSalt},
    {"attribution_key", &Settings::attributionKey},
    {"incentivized_networks", &Settings::incentivizedNetworks},
    {"product_analytics_key", &Settings::productAnalyticsKey},
    {"social_network_id", &Settings::socialNetworkId},
    {"social_network_token", &Settings::socialNetworkToken},
    {"avatar_hosts", &Settings::avatarHosts},
    {"consent_test_devices", &Settings::consentTestDevices},
    {"store_page", &Settings::storePage},
    {"log_collection_address", &Settings::logCollectionAddress},
    {"test_promo_code", &Settings::testPromoCode},
    {"support_mailbox", &Settings::supportMailbox},
    {"store", &Settings::store},
    {"package_identifier", &Settings::packageIdentifier},
    {"privacy_page", &Settings::privacyPage},
    {"terms_page", &Settings::termsPage},
    {"subscription_help_page", &Settings::subscriptionHelpPage},
};

// False for a key that there is not, and for a value that it can't have.
bool Set(Settings& settings, std::string_view key, std::string_view value) {
    // Handled apart from the table, whose entries point to string members only. A value that
    // doesn't parse leaves the earlier one in place.
    if (key == "social_offline") {
        const auto isOffline = ParseBool(value);
        settings.isSocialOffline = isOffline.value_or(settings.isSocialOffline);
        return isOffline.has_value();
    }
    // Event names are open-ended, so none is refused: "event.purchase=abc" stores "abc" under
    // "purchase".
    if (constexpr std::string_view Prefix = "event."; key.starts_with(Prefix)) {
        settings.attributionEvents[std::string(key.substr(Prefix.size()))] = value;
        return true;
    }
    const auto* setting = std::ranges::find(TextSettings, key, &TextSetting::key);
    if (setting == std::end(TextSettings)) return false;
    settings.*setting->value = value;
    return true;
}

void Read(const std::string& text, Settings& settings) {
    constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
    std::istringstream lines(text);
    for (std::string whole; std::getline(lines, whole);) {
        // Left in place, the mark would become part of the first key, which Set would then not
        // find.
        if (whole.starts_with(ByteOrderMark)) whole.erase(0, ByteOrderMark.size());
        const std::string_view line = Trim(whole);
        if (line.empty() || line.starts_with('#')) continue;
        // Only the first "=" separates, so a value may contain more: "store_page=a?id=1" gives the
        // key "store_page" and the value "a?id=1".
        const auto separator = line.find('=');
        if (separator == line.npos) {
            log.Error("A line of the settings has no \"=\"");  // and may be a secret
            continue;
        }
        const std::string_view key = Trim(line.substr(0, separator));
        // The message names the key but not the value, which may be secret.
        if (!Set(settings, key, Trim(line.substr(separator + 1))))
            log.Error("No such setting, or no such value for it: ", key);
    }
}

}

Settings Settings::Load(const std::string& overridesFile) {
    Settings settings;
    for (const auto resource : {"Environment/settings", "Environment/attribution_events"})
        Read(ReadTextResource(resource).value_or(""), settings);
    try {
        if (!overridesFile.empty()) Read(GameFile::ReadAllText(overridesFile), settings);
    } catch (const FileError&) {
        // Reading throws before any line is applied, so the settings still hold just the bundled
        // values here, and the path tells the caller that the overrides are lacking.
        settings.unreadableFile = overridesFile;
    }
    return settings;
}

Settings& Settings::Current() {
    // The variable is read once, at the first call. Unset, it gives an empty path, and Load then
    // reads no overrides.
    static Settings current = Load(qgetenv("GORVIN_SETTINGS").toStdString());
    return current;
}

}
