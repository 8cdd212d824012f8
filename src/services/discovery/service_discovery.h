#pragma once

#include <QCoroTask>
#include <cstdint>
#include <string>

namespace schema::discovery {
class ApplicationConfiguration;
class GlobalConfiguration;
class ProductDetails;
}

namespace Zedoza::Services::Discovery {

struct ProductInitializationResults;

// What to ask for beside the application itself and the universal game configuration.
struct DiscoveryScope {
    bool fullCatalog = true;
    bool instruments = true;
    bool ads = true;
    bool adsPlatform = true;
    bool motds = true;
    bool xPromos = true;
    bool remoteConfiguration = true;
};

// Asks on for some ten seconds while nobody answers at all: a device that wakes has no network yet.
// Throws a std::exception for an answer that can't be read.
QCoro::Task<ProductInitializationResults> Discover(std::int64_t appId, DiscoveryScope scope = {});

// The status with which the service answers, 0 if nobody does.
QCoro::Task<int> Knock(std::int64_t appId);

// For the platform that the game runs on; null if the service said nothing of it.
const schema::discovery::ApplicationConfiguration* PlatformConfiguration(
    const schema::discovery::GlobalConfiguration& configuration);
// The page of the product's application in this platform's store. Unused.
const std::string& AppUrl(const schema::discovery::ProductDetails& product);

}
