#pragma once

#include <map>
#include <string>

namespace Zedoza {

// What an operator sets for an installation: addresses, keys and identifiers. None of it goes into a log.
// assets/Environment/settings.txt holds the development values; the file that GORVIN_SETTINGS names
// overrides them line by line.
struct Settings {
    std::string backendHost;       // host and port of the web services; empty: the built-in sandbox
    std::string trustedAuthority;  // file of a private certificate authority, in addition to the system's
    bool isSocialOffline = true;

    std::string signingText;        // signs requests
    std::string helpIntegrityText;  // goes into the digest of help requests within teams
    // Encipher every save, on the devices and in the cloud, so they stay for ever.
    std::string savePassphrase;
    std::string saveCipherSalt;

    std::string attributionKey;
    std::map<std::string, std::string, std::less<>> attributionEvents;  // identifiers, by event name
    std::string incentivizedNetworks;  // parts of the names of networks that pay for installs, with commas
    std::string productAnalyticsKey;
    std::string socialNetworkId;
    std::string socialNetworkToken;
    std::string avatarHosts;         // from which other players' pictures may be fetched, with commas
    std::string consentTestDevices;  // hashed ids, with commas; outside production they count as in the EEA

    // Takes error lines. A path lies on the backend's host; empty ships none.
    std::string logCollectionAddress;

    std::string storePage;
    std::string supportMailbox;
    std::string testPromoCode;  // the developers' panel redeems it

    std::string store;              // "GooglePlay", "AppleAppStore", or for developers "Editor"
    std::string packageIdentifier;  // the store's product ids begin with it
    std::string privacyPage;
    std::string termsPage;
    std::string subscriptionHelpPage;

    // Named, but not readable. The game must not start then: the development keys open none of its saves.
    std::string unreadableFile;

    static Settings Load(const std::string& overridesFile);  // empty: there is none
    static Settings& Current();                              // a test may play another installation
};

}
