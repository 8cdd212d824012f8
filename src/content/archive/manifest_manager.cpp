/*
 * Settles which manifest version this application needs, loads that manifest from the device or
 * downloads it, and uses it to bring other data files up to date. Init derives the version first,
 * tries LoadCached, and goes to the host if that fails; both ways end in PrepareManifest, which
 * fills the table that GetVersionDetails searches. LoadFileDefinedInManifest is static and asks
 * the manager in ServiceLocator::Manifest, which finds nothing before its Init has succeeded. A
 * data file's version file is removed before a download and written after it, so its presence
 * vouches for the data.
 */
#include "content/archive/manifest_manager.h"

#include "common/files/game_file.h"
#include "runtime/configuration/environment.h"
#include "runtime/game_constants.h"
#include "runtime/logging/logger.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/network/web_page.h"
#include "runtime/service_locator.h"
#include "schema/services/manifest.pb.h"

namespace Zedoza::Game {

using schema::manifest::AssetManifest;
using schema::manifest::AssetManifestDetails;

namespace {

const Logger log("Zedoza.Game.ManifestManager");

constexpr auto ManifestFileName = "ContentManifest.proto.bin";

QCoro::Task<HttpResponse> Fetch(std::string url) {
    return ServiceLocator::Requests->Get(std::move(url), {.cacheBust = true, .retry = true});
}

// Takes its arguments by value because they are used again after the co_await, when a caller's own
// strings may be gone. On failure dataFile is left untouched.
QCoro::Task<bool> Download(std::string url, std::filesystem::path dataFile) {
    log.Info("Fetching from url ", url);
    const HttpResponse response = co_await Fetch(url);
    // A host or a network's login page can answer with success and HTML; written to dataFile, that
    // would pass for content.
    if (!response.success || response.bytes.empty() || IsWebPage(response.bytes)) {
        log.Error("Failed to load game data zip from ", url);
        co_return false;
    }
    GameFile::WriteAllText(dataFile, response.bytes);
    log.Info("Wrote ", response.bytes.size(), " to ", dataFile.string());
    co_return true;
}

}

// Defined here and not in the header, where AssetManifestDetails is only declared and the map of
// them couldn't be built or destroyed.
ManifestManager::ManifestManager() = default;
ManifestManager::~ManifestManager() = default;

ApplicationVersion DeriveRequiredVersion(const ManifestConfiguration& configuration,
                                         const ApplicationVersion& applicationVersion) {
    std::optional<ApplicationVersion> chosen;
    // For application 1.5 with the rules 1.0 to 0.9, 1.4 to 1.3 and 2.0 to 1.9: the first gives
    // 0.9, the second replaces it because 0.9 is below 1.4, and the third is skipped as too new.
    // The answer is 1.3. The received order of the rules matters.
    for (const auto& [fromApplication, manifest] : configuration.manifestVersionMap) {
        if (!applicationVersion.IsAtleast(fromApplication)) continue;
        // Compares a manifest version with an application version; live configurations are written against
        // it.
        if (chosen && chosen->IsAtleast(fromApplication)) continue;
        chosen = ApplicationVersion::Parse(manifest);
    }
    return chosen ? *chosen : ApplicationVersion::Parse(configuration.defaultManifestVersion);
}

QCoro::Task<bool> ManifestManager::Init(ManifestConfiguration configuration,
                                        ApplicationVersion applicationVersion,
                                        std::filesystem::path persistentDataFolder) {
    // Both members must be set before LoadCached, which reads the file and compares its version
    // with the required one.
    cacheFile_ = persistentDataFolder / ManifestFileName;
    requiredVersion_ = DeriveRequiredVersion(configuration, applicationVersion);
    log.Info("We require manifest version ", requiredVersion_.ToVersionString());
    if (LoadCached()) co_return true;

    const std::string url =
        Text("https://", configuration.cdnUrl, "/Manifests/", GameConstants::EnvName, "/manifest-",
             Environment::Platform(), '-', requiredVersion_.ToVersionString(), ".bytes");
    log.Info("Beginning download of manifest from ", url);
    const HttpResponse response = co_await Fetch(url);
    if (!response.success || response.bytes.empty()) {
        log.Error("Failed to download manifest from url ", url);
        co_return false;
    }
    log.Info("Successfully fetched manifest ", response.bytes.size());
    AssetManifest manifest;
    // Parsed before it is written, so bytes that don't parse don't reach the cache file.
    if (!manifest.ParseFromString(response.bytes)) {
        log.Error("Caught parse error while reading cached downloaded manifest, will force reload ", url);
        co_return false;
    }
    log.Info("Successfully downloaded and decompressed manifest! ", manifest.version());
    GameFile::WriteAllText(cacheFile_, response.bytes);
    // The version that was asked for counts here, whereas LoadCached goes by the one inside the
    // manifest.
    loadedVersion_ = requiredVersion_;
    PrepareManifest(manifest);
    co_return true;
}

// False sends Init to the host. A cache file that doesn't parse stays until a download overwrites
// it; one of another version is removed at once.
bool ManifestManager::LoadCached() {
    if (!GameFile::ExistsWithLength(cacheFile_)) return false;
    AssetManifest manifest;
    if (!manifest.ParseFromString(GameFile::ReadAllText(cacheFile_))) {
        log.Error("Caught parse error while reading cached manifest, will force reload ",
                  cacheFile_.string());
        return false;
    }
    const auto version = ApplicationVersion::Parse(manifest.version());
    log.Info("Loaded cached manifest ", version.ToVersionString());
    if (!version.IsExactly(requiredVersion_)) {
        log.Info("Manifest was not the right version, we'll download the latest");
        std::filesystem::remove(cacheFile_);
        return false;
    }
    loadedVersion_ = version;
    PrepareManifest(manifest);
    return true;
}

void ManifestManager::PrepareManifest(const AssetManifest& manifest) {
    // Sorted, so that a name with a slash always yields to the same one without.
    const std::map<std::string, AssetManifestDetails> contents(manifest.contents().begin(),
                                                               manifest.contents().end());
    loadedDetails_.clear();
    // A slash sorts before letters and digits, so "/maps" is stored first under "maps", and then
    // "maps" itself overwrites it.
    for (const auto& [name, details] : contents)
        loadedDetails_[name.starts_with('/') ? name.substr(1) : name] = details;
}

// Only the file goes. The details in memory go on serving this run.
void ManifestManager::Forget() { std::filesystem::remove(cacheFile_); }

// Names are looked up as stored, with the leading slash removed. The pointer leads into
// loadedDetails_ and dies when PrepareManifest clears it.
const AssetManifestDetails* ManifestManager::GetVersionDetails(const std::string& assetName) const {
    const auto found = loadedDetails_.find(assetName);
    return found == loadedDetails_.end() ? nullptr : &found->second;
}

std::string ManifestManager::LoadedVersionString() const {
    return loadedVersion_ ? loadedVersion_->ToVersionString() : "none";
}

QCoro::Task<ManifestManager::LoadManifestFileResult> ManifestManager::LoadFileDefinedInManifest(
    std::string assetName, std::filesystem::path versionFile, std::filesystem::path dataFile,
    std::function<std::string(const ApplicationVersion&)> buildAddress, bool force) {
    // Starts as not succeeded, so each early return below reports failure with as much as is known
    // by then.
    LoadManifestFileResult result;
    if (!ServiceLocator::Manifest) {
        log.Error("No service locator manifest, will not load requested file: ", assetName);
        co_return result;
    }
    const AssetManifestDetails* details = ServiceLocator::Manifest->GetVersionDetails(assetName);
    if (!details || details->version().empty()) {
        log.Error(
            "We couldn't figure out which version to download. Has the manifest been setup properly for the "
            "assetName: ",
            assetName);
        co_return result;
    }
    const auto required = ApplicationVersion::Parse(details->version());
    result.requiredVersion = required;
    if (GameFile::ExistsWithLength(versionFile)) {
        result.loadedVersion = ApplicationVersion::Parse(GameFile::ReadAllText(versionFile));
        log.Info("Found cached content at version ", result.loadedVersion->ToVersionString());
    }

    // The version file alone isn't enough: the data file may be gone or empty while its version
    // file is still there.
    const bool isUpToDate = result.loadedVersion && result.loadedVersion->IsExactly(required) &&
                            GameFile::ExistsWithLength(dataFile);
    if (force || !isUpToDate) {
        log.Info("Beginning fetch of new game file version ", required.ToVersionString());
        // The older data stays until the new is there: it still serves a player whose host is down.
        std::filesystem::remove(versionFile);
        // On failure succeeded is false although older data may still lie in dataFile. With 1.2 on
        // the device and 1.3 required, the result carries both versions, and the next call fetches
        // again because the version file is gone.
        if (!co_await Download(buildAddress(required), dataFile)) co_return result;
        // Last, so that a fetch cut short is made again.
        GameFile::WriteAllText(versionFile, required.ToVersionString());
        log.Info("Wrote version file to ", versionFile.string());
    }

    result.succeeded = GameFile::ExistsWithLength(dataFile);
    if (!result.succeeded) log.Error("Failed to setup data file appropriately at: ", dataFile.string());
    co_return result;
}

}
