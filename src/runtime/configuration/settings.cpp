#include "runtime/configuration/settings.h"

#include <QByteArray>
#include <sstream>

#include "common/files/game_file.h"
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

void Read(const std::string& text, Settings& settings) {
    constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with(ByteOrderMark)) line.erase(0, ByteOrderMark.size());
        if (line.ends_with('\r')) line.pop_back();
        const auto separator = line.find('=');
        if (separator == std::string::npos || line.starts_with('#')) continue;
        const auto key = line.substr(0, separator);
        const auto value = line.substr(separator + 1);
        if (key == "social_offline") settings.isSocialOffline = value != "false";
        if (constexpr std::string_view Prefix = "event."; key.starts_with(Prefix))
            settings.attributionEvents[key.substr(Prefix.size())] = value;
        for (const TextSetting& setting : TextSettings)
            if (setting.key == key) settings.*setting.value = value;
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
        settings.unreadableFile = overridesFile;
    }
    return settings;
}

Settings& Settings::Current() {
    static Settings current = Load(qgetenv("GORVIN_SETTINGS").toStdString());
    return current;
}

}
