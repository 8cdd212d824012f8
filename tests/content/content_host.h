/*
 * Runs an HTTPS server on this machine that answers from a map of paths, and points the game's
 * process-wide environment, request manager and manifest manager at it. A test publishes a
 * manifest, adds the files that it names and then loads the manifest as the game would. The
 * constructor sets the globals and the destructor clears them, so two hosts must not live at the
 * same time.
 */
#pragma once

#include <QTemporaryDir>
#include <filesystem>
#include <map>
#include <memory>
#include <string>

#include "content/archive/manifest_manager.h"
#include "runtime/configuration/environment.h"
#include "runtime/network/certificate.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/network/local_server.h"
#include "runtime/network/trusted_authority.h"
#include "runtime/service_locator.h"
#include "schema/services/discovery.pb.h"
#include "schema/services/manifest.pb.h"

namespace Zedoza::Game {

// Serves content from this machine to a game that just learned of its address.
class ContentHost {
public:
    ContentHost() {
        // The server's certificate is made for this run, so it has to be registered as an
        // authority before the first request, or the TLS connection would be refused.
        certificate_.Save(DeviceFolder() / "authority.pem");
        TrustAuthority(DeviceFolder() / "authority.pem");

        const auto configuration = std::make_shared<schema::discovery::GlobalConfiguration>();
        configuration->set_cdn_url(Address());
        Environment::Current = std::make_shared<Environment>("version=1.2.0", "prod");
        Environment::Current->Configuration = configuration;
        ServiceLocator::Requests = std::make_shared<HttpRequestManager>();
        ServiceLocator::Manifest = std::make_shared<ManifestManager>();
    }
    ~ContentHost() {
        Environment::Current.reset();
        ServiceLocator::Requests.reset();
        ServiceLocator::Manifest.reset();
    }

    std::map<std::string, std::string> files;  // by path; don't change them during a request

    std::filesystem::path DeviceFolder() const { return device_.path().toStdString(); }
    std::string Address() const { return server_.Url("", "https").substr(std::string("https://").size()); }
    std::size_t Requests() const { return server_.Requests().size(); }

    // Builds a new manifest on each call and puts it under the same path, so only the asset of the
    // last call is listed.
    void PublishManifest(const std::string& assetName, const std::string& version) {
        schema::manifest::AssetManifest manifest;
        manifest.set_version("1.0.5");
        (*manifest.mutable_contents())[assetName].set_version(version);
        // The path writes version 1.0.5 with three digits in its last part, 1.0.005. It has to
        // agree with the default version in LoadManifest, or the request finds no file and gets a
        // 404.
        files["/Manifests/prod/manifest-android-1.0.005.bytes"] = manifest.SerializeAsString();
    }
    QCoro::Task<bool> LoadManifest() {
        return ServiceLocator::Manifest->Init({.cdnUrl = Address(), .defaultManifestVersion = "1.0.5"},
                                              {1, 2, 0}, DeviceFolder());
    }

private:
    void Answer(const httplib::Request& request, httplib::Response& response) const {
        const auto file = files.find(request.path);
        response.status = file == files.end() ? 404 : 200;
        if (file != files.end()) response.set_content(file->second, "application/octet-stream");
    }

    const QTemporaryDir device_;
    const Certificate certificate_;
    // Declared last and therefore destroyed first, while the certificate and the files that its
    // answers need still exist.
    const LocalServer server_{
        [this](const auto& request, auto& response) { Answer(request, response); },
        std::make_unique<httplib::SSLServer>(certificate_.x509.get(), certificate_.key.get())};
};

}
