/*
 * Reads a release's files into memory and answers requests for them by address. The constructor
 * derives each file's version from its contents, lists the files in a manifest, and derives the
 * release's version from all their addresses. After that nothing changes, and Read is a mere
 * lookup.
 */
#include "sandbox/content_service.h"

#include <charconv>

#include "common/files/game_file.h"
#include "common/files/hash.h"
#include "common/text.h"
#include "runtime/game_constants.h"
#include "runtime/logging/logger.h"
#include "sandbox/reply.h"
#include "schema/services/manifest.pb.h"

namespace Zedoza::Sandbox {

namespace fs = std::filesystem;
using Game::GameConstants::EnvName;

static const Logger log("Zedoza.Sandbox.ContentService");

namespace {

// Where the files of a release lie, and where clients look for them.
struct Section {
    // On disk, and in the manifest's names.
    std::string_view folder;
    // Between the platform and the file's name; empty for files directly below it.
    std::string_view address;
};
constexpr Section Sections[] = {
    {"Data", ""},
    {"CompiledLocalization", "Localization/CompiledLocalization/"},
};

// A build number of at least four digits reads the same with and without padding.
std::string VersionOf(const std::string& contents) {
    // Seven hexadecimal digits are 28 bits and fit the integer. A digest that starts with
    // "00000ff" gives 255, and so "1.0.1255".
    const std::string digest = HashUtils::SHA256(contents);
    std::uint32_t build = 0;
    std::from_chars(digest.data(), digest.data() + 7, build, 16);
    return Text("1.0.", 1000 + build);
}

}

ContentService::ContentService(const fs::path& folder) {
    schema::manifest::AssetManifest manifest;
    for (const Section& section : Sections) {
        // A release may lack a section.
        if (!fs::exists(folder / section.folder)) continue;
        for (const fs::directory_entry& file : fs::directory_iterator(folder / section.folder)) {
            if (file.path().extension() != ".bin") continue;
            const std::string name = file.path().stem().string();
            const std::string bytes = GameFile::ReadAllText(file.path());
            const std::string version = VersionOf(bytes);
            files_[Text("/Assets/", EnvName, "/android/", section.address, name, "-", version,
                        "-android.bin")] = bytes;

            schema::manifest::AssetManifestDetails& details =
                (*manifest.mutable_contents())[Text(section.folder, "/", name, ".bin")];
            details.set_version(version);
            details.set_bytes(bytes.size());
        }
    }
    if (files_.empty()) log.Error("There is no content to serve in ", folder.string());

    // The addresses tell every file's version.
    std::string addresses;
    // The map is sorted, so the version doesn't depend on the order in which the folder lists its
    // files.
    for (const auto& [address, bytes] : files_) addresses += address;
    version_ = VersionOf(addresses);
    manifest.set_version(version_);
    // Added after the version is computed, since its own address contains it.
    files_[Text("/Manifests/", EnvName, "/manifest-android-", version_, ".bytes")] =
        manifest.SerializeAsString();
}

Reply ContentService::Read(const std::string& address) const {
    const auto file = files_.find(address);
    if (file == files_.end()) return {.status = 404};
    return {.body = file->second};
}

}
