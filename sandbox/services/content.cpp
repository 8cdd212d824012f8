// Publishes the files of a content release and the manifest that names them. They are read once, so that a
// release stays whole while its files are built anew.

#include <charconv>
#include <sys/stat.h>

#include "common/files/game_file.h"
#include "common/files/hash.h"
#include "common/texts/qt_text.h"
#include "common/texts/text.h"
#include "runtime/logging/logger.h"
#include "sandbox/core/router.h"
#include "sandbox/services/services.h"
#include "schema/services/manifest.pb.h"

namespace Zedoza::Sandbox {

namespace fs = std::filesystem;

static const Logger log("Zedoza.Sandbox.Content");

namespace {

// Where the files of a release lie, and where clients look for them.
struct Section {
    std::string_view folder;
    std::string_view address;
};
constexpr Section Sections[] = {
    {"Data", ""},
    {"CompiledLocalization", "Localization/CompiledLocalization/"},
    {"LanguageFonts", "LanguageFonts/"},
};

constexpr std::string_view Environments[] = {"prod", "dev"};

struct Release {
    std::string version;                       // clients fetch a file again only when its version changes
    std::map<std::string, std::string> files;  // by address without the host
};

// A build number of at least four digits reads the same with and without padding.
std::string VersionOf(const std::string& contents) {
    const std::string digest = HashUtils::SHA256(contents);
    std::uint32_t build = 0;
    std::from_chars(digest.data(), digest.data() + 7, build, 16);
    return Text("1.0.", 1000 + build);
}

Release ReadRelease(const fs::path& folder) {
    Release release;
    schema::manifest::AssetManifest manifest;
    for (const Section& section : Sections) {
        if (!fs::exists(folder / section.folder)) continue;
        for (const fs::directory_entry& file : fs::directory_iterator(folder / section.folder)) {
            if (file.path().extension() != ".bin") continue;
            const std::string name = file.path().stem().string();
            const std::string bytes = GameFile::ReadAllText(file.path());
            const std::string version = VersionOf(bytes);
            for (const std::string_view environment : Environments)
                release.files[Text("/Assets/", environment, "/android/", section.address, name, "-", version,
                                   "-android.bin")] = bytes;

            schema::manifest::AssetManifestDetails& details =
                (*manifest.mutable_contents())[Text(section.folder, "/", name, ".bin")];
            details.set_version(version);
            details.set_bytes(bytes.size());
        }
    }
    if (release.files.empty()) log.Error("There is no content to serve in ", folder.string());

    // The addresses tell every file's version.
    std::string addresses;
    for (const auto& [address, bytes] : release.files) addresses += address;
    release.version = VersionOf(addresses);
    manifest.set_version(release.version);
    for (const std::string_view environment : Environments)
        release.files[Text("/Manifests/", environment, "/manifest-android-", release.version, ".bytes")] =
            manifest.SerializeAsString();
    return release;
}

}

void AddContent(Router& router, const fs::path& folder) {
    const auto release = std::make_shared<const Release>(ReadRelease(folder));
    const auto read = [release](Call&, const HttpRequest& request) -> HttpReply {
        QString path = ToQt(request.path);  // every phone gets the same files
        path.replace("/ios/", "/android/").replace("-ios", "-android");
        const auto file = release->files.find(path.toStdString());
        if (file == release->files.end()) return {.status = 404};
        return {.body = file->second};
    };
    router.AddResource("GET /Manifests", read);
    router.AddResource("GET /Assets", read);
    router.Extend("/Discover", [release](Call&, Json& reply) {
        for (const char* phone : {"Android", "iOS"})
            reply["appDetails"]["appConfiguration"][phone]["defaultManifestVersion"] = release->version;
    });
}

std::string WriteRelease(const fs::path& contentFolder, const fs::path& folder) {
    if (!GameFile::ExistsWithLength(contentFolder / "Data/GameData.bin"))
        throw std::runtime_error(Text("There is no content to release in ", contentFolder.string()));
    const Release release = ReadRelease(contentFolder);
    umask(S_IWGRP | S_IWOTH);  // folders and files are for a web server that runs as somebody else
    // The manifests come last by their address, so none names a file that isn't there yet.
    for (const auto& [address, bytes] : release.files)
        for (const char* phone : {"android", "ios"}) {
            const fs::path file = folder / ToQt(address.substr(1)).replace("android", phone).toStdString();
            fs::create_directories(file.parent_path());
            GameFile::WriteAllText(file, bytes);
            fs::permissions(file, fs::perms::group_read | fs::perms::others_read, fs::perm_options::add);
        }
    return release.version;
}

}
