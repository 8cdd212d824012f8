#pragma once

#include <QCoroTask>
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "runtime/configuration/application_version.h"

namespace schema::manifest {
class AssetManifest;
class AssetManifestDetails;
}

namespace Zedoza::Game {

// What service discovery says of the content.
struct ManifestConfiguration {
    std::string cdnUrl;  // a host without scheme
    std::string defaultManifestVersion;
    // By application version, in received order.
    std::vector<std::pair<std::string, std::string>> manifestVersionMap;
};

// Knows which version of each data file belongs to this application, and brings the files up to date.
class ManifestManager {
public:
    ManifestManager();
    ~ManifestManager();

    // Loads the manifest that the application needs, from the device or from the content host.
    QCoro::Task<bool> Init(ManifestConfiguration configuration, ApplicationVersion applicationVersion,
                           std::filesystem::path persistentDataFolder);

    // Has the next start fetch the manifest again: what this one names can't be loaded, and the host may have
    // mended it under the same version.
    void Forget();

    const schema::manifest::AssetManifestDetails* GetVersionDetails(const std::string& assetName) const;
    std::string LoadedVersionString() const;  // "none" without a manifest

    struct LoadManifestFileResult {
        bool succeeded = false;
        std::optional<ApplicationVersion> requiredVersion;
        std::optional<ApplicationVersion> loadedVersion;  // on the device before the call
    };
    // Fetches the file unless the device has the version that the registered manifest names.
    static QCoro::Task<LoadManifestFileResult> LoadFileDefinedInManifest(
        std::string assetName, std::filesystem::path versionFile, std::filesystem::path dataFile,
        std::function<std::string(const ApplicationVersion&)> buildAddress, bool force);

private:
    bool LoadCached();
    void PrepareManifest(const schema::manifest::AssetManifest& manifest);

    std::filesystem::path cacheFile_;
    ApplicationVersion requiredVersion_;
    std::optional<ApplicationVersion> loadedVersion_;
    // By asset name without a leading slash.
    std::map<std::string, schema::manifest::AssetManifestDetails> loadedDetails_;
};

// The manifest version that an application needs.
ApplicationVersion DeriveRequiredVersion(const ManifestConfiguration& configuration,
                                         const ApplicationVersion& applicationVersion);

}
