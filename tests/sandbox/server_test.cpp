#include "sandbox/server.h"

#include <QTemporaryDir>
#include <filesystem>
#include <google/protobuf/util/json_util.h>
#include <gtest/gtest.h>
#include <httplib.h>
#include <nlohmann/json.hpp>
#include <optional>

#include "common/files/game_file.h"
#include "common/files/json.h"
#include "schema/services/discovery.pb.h"
#include "schema/services/manifest.pb.h"

using namespace Zedoza;
using namespace std::chrono_literals;
using namespace std::string_literals;

namespace {

// Speaks to a real server as the game does, trusting only its certificate authority.
class SandboxServer : public testing::Test {
protected:
    SandboxServer() {
        std::filesystem::create_directories(content / "Data");
        GameFile::WriteAllText(content / "Data/GameData.bin", "first archive");
        Start();
    }

    void Start() {
        server.reset();
        server.emplace(state, content);
    }

    httplib::Client Client() const {
        httplib::Client client("https://" + server->Host());
        client.set_ca_cert_path(server->CertificateAuthority().string());
        return client;
    }

    Json Post(const std::string& address, const Json& body) const {
        const auto reply = Client().Post(address, body.dump(), "application/json");
        EXPECT_TRUE(reply) << to_string(reply.error());
        EXPECT_EQ(reply->status, 200);
        return Json::parse(reply->body);
    }

    // Read as strictly as the game does: an unknown field fails.
    schema::discovery::GlobalConfiguration Discover() const {
        schema::discovery::ServiceDiscoveryResponse response;
        const auto reply = Client().Get("/Discover?Action=Discover&AppId=65");
        EXPECT_TRUE(google::protobuf::util::JsonStringToMessage(reply->body, &response).ok());
        EXPECT_TRUE(response.full_catalog().products().contains(response.app_details().product_id()));
        return response.app_details().app_configuration();
    }

    // Answers the account.
    Json CreateAccount(const std::string& deviceKey) const {
        const Json credential = {{"credentialType", 1}, {"credentialKey", deviceKey}};
        return Post("/Identity?Action=CreateAccount",
                    {{"credentials", Json::array({credential})}, {"appId", 65}})
            .at("Account");
    }
    Json Refresh(const Json& account) const {
        return Post("/Identity?Action=RefreshAccount",
                    {{"sessionToken", account["sessionToken"]}, {"appId", 65}});
    }
    Json Login(const std::string& deviceKey) const {
        return Post("/Identity?Action=Login",
                    {{"credentials", {{"credentialType", 1}, {"credentialKey", deviceKey}}}, {"appId", 65}});
    }

    static Json Tokens(const Json& account) {
        return {{"UserSessionToken", account["sessionToken"]},
                {"GameSessionToken", account["gameAccounts"][0]["sessionToken"]}};
    }

    Json RequestUrl(const Json& tokens, const std::string& action,
                    const std::string& blobId = "PlayerState-11") const {
        Json request = tokens;
        request["RequestedUrls"] = Json::array({{{"BlobName", "GameSave"},
                                                 {"BlobId", blobId},
                                                 {"Action", action},
                                                 {"UrlRequestId", "id " + action}}});
        return Post("/Storage?Action=GenerateSignedUrl", request);
    }

    // The path and query of a signed address of this server.
    std::string Url(const Json& account, const std::string& action,
                    const std::string& blobId = "PlayerState-11") const {
        const Json url = RequestUrl(Tokens(account), action, blobId).at("Urls").front();
        EXPECT_EQ(url["UrlRequestId"], "id " + action);
        const std::string address = url["FullUrl"], host = "https://" + server->Host();
        EXPECT_TRUE(address.starts_with(host));
        return address.substr(host.size());
    }

    int Put(const std::string& url, const std::string& bytes) const {
        return Client().Put(url, bytes, "application/binary")->status;
    }

    QTemporaryDir folder;
    std::filesystem::path state = std::filesystem::path(folder.path().toStdString()) / "state";
    std::filesystem::path content = std::filesystem::path(folder.path().toStdString()) / "content";
    std::optional<Sandbox::Server> server;
};

const std::string Save = "a save\0with any bytes\xff"s;

}

TEST_F(SandboxServer, IsTrustedThroughItsOwnAuthorityOnly) {
    EXPECT_TRUE(Client().Get("/Discover"));

    httplib::Client stranger("https://" + server->Host());
    EXPECT_EQ(stranger.Get("/Discover").error(), httplib::Error::SSLServerVerification);

    using std::filesystem::perms;
    EXPECT_EQ(std::filesystem::status(state / "server.pem").permissions(),
              perms::owner_read | perms::owner_write);
}

TEST_F(SandboxServer, DiscoveryLeadsToTheContent) {
    const auto download = [&] {
        const auto configuration = Discover();
        EXPECT_EQ(configuration.cdn_url(), server->Host());
        const std::string version = configuration.android().default_manifest_version();
        const auto manifestReply =
            Client().Get("/Manifests/prod/manifest-android-" + version + ".bytes?__cb=1");
        schema::manifest::AssetManifest manifest;
        EXPECT_TRUE(manifest.ParseFromString(manifestReply->body));
        EXPECT_EQ(manifest.version(), version);
        const std::string dataVersion = manifest.contents().at("Data/GameData.bin").version();
        return Client().Get("/Assets/prod/android/GameData-" + dataVersion + "-android.bin")->body;
    };
    EXPECT_EQ(download(), "first archive");
    const std::string firstVersion = Discover().android().default_manifest_version();

    GameFile::WriteAllText(content / "Data/GameData.bin", "second archive");
    Start();
    EXPECT_EQ(download(), "second archive");
    EXPECT_NE(Discover().android().default_manifest_version(), firstVersion);
}

TEST_F(SandboxServer, AnAccountIsFoundAgainAfterARestart) {
    const Json account = CreateAccount("phone");
    EXPECT_EQ(CreateAccount("phone")["AccountId"], account["AccountId"]);  // the first reply was lost
    EXPECT_NE(CreateAccount("tablet")["AccountId"], account["AccountId"]);
    EXPECT_EQ(Put(Url(account, "Post"), Save), 200);

    Start();
    const Json refreshed = Refresh(account);
    EXPECT_EQ(refreshed["Successful"], true);
    EXPECT_EQ(refreshed["Account"]["gameAccounts"], account["gameAccounts"]);
    EXPECT_EQ(refreshed["Account"]["credentials"][0]["credentialKey"], "phone");
    EXPECT_EQ(Client().Get(Url(account, "Get"))->body, Save);

    const Json loggedIn = Login("phone");
    EXPECT_EQ(loggedIn["Account"]["gameAccounts"], account["gameAccounts"]);
    EXPECT_NE(loggedIn["Account"]["sessionToken"], account["sessionToken"]);
    EXPECT_EQ(Login("unknown")["ErrorCode"], 1112);
}

TEST_F(SandboxServer, ASignedAddressOpensOneBlobForOneUse) {
    const Json account = CreateAccount("phone"), other = CreateAccount("tablet");
    const std::string read = Url(account, "Get"), write = Url(account, "Post");
    EXPECT_EQ(Client().Get(read)->status, 403);  // nothing saved yet
    EXPECT_EQ(Put(write, Save), 200);
    EXPECT_EQ(Client().Get(read)->body, Save);

    EXPECT_EQ(Client().Get(Url(account, "Get", "PlayerState-11-Archive-2026-1-5"))->status, 403);
    EXPECT_EQ(Client().Get(Url(other, "Get"))->status, 403);
    EXPECT_EQ(Put(read, "overwritten"), 401);
    EXPECT_EQ(Client().Get(write)->status, 401);
    EXPECT_EQ(Client().Get("/Blob?key=guess")->status, 401);

    server->SetBehaviour({.clockAhead = 25h});
    EXPECT_EQ(Client().Get(read)->status, 401);
    EXPECT_EQ(Put(write, "overwritten"), 401);
    server->SetBehaviour({.refusesWrites = true});
    EXPECT_NE(Put(write, "overwritten"), 200);
    server->SetBehaviour({});
    EXPECT_EQ(Client().Get(read)->body, Save);
}

TEST_F(SandboxServer, ATokenOpensItsOwnAccountUntilItExpires) {
    const Json account = CreateAccount("phone"), other = CreateAccount("tablet");
    Json mixed = Tokens(account);
    mixed["GameSessionToken"] = Tokens(other)["GameSessionToken"];
    EXPECT_EQ(RequestUrl(mixed, "Get")["ErrorCode"], 1004);
    EXPECT_EQ(RequestUrl({{"UserSessionToken", ""}, {"GameSessionToken", ""}}, "Get")["ErrorCode"], 1004);
    EXPECT_EQ(RequestUrl({{"UserSessionToken", nullptr}}, "Get")["ErrorCode"], 1002);
    EXPECT_EQ(Refresh({{"sessionToken", "guess"}})["ErrorCode"], 1004);

    server->SetBehaviour({.clockAhead = 24h * 31});
    EXPECT_EQ(RequestUrl(Tokens(account), "Get")["ErrorCode"], 1005);
    EXPECT_EQ(Refresh(account)["ErrorCode"], 1005);
    EXPECT_EQ(Refresh(Login("phone")["Account"])["Successful"], true);
}

TEST_F(SandboxServer, ADeletedAccountIsGoneWithItsBlobs) {
    const Json account = CreateAccount("phone");
    const std::string write = Url(account, "Post");
    EXPECT_EQ(Put(write, Save), 200);

    EXPECT_EQ(Post("/Identity?Action=DeleteAccount", Tokens(account))["Successful"], true);
    EXPECT_EQ(Refresh(account)["ErrorCode"], 1114);
    EXPECT_EQ(Login("phone")["ErrorCode"], 1114);
    EXPECT_EQ(Put(write, Save), 401);
    EXPECT_TRUE(std::filesystem::is_empty(state / "blobs"));
}

TEST_F(SandboxServer, DamagedFilesAreReplacedAndAccountsPutAside) {
    CreateAccount("phone");
    GameFile::WriteAllText(state / "accounts.json", "[{");
    GameFile::WriteAllText(state / "server.pem", "damaged");

    Start();
    EXPECT_EQ(Login("phone")["ErrorCode"], 1112);
    EXPECT_EQ(GameFile::ReadAllText(state / "accounts.json.unreadable"), "[{");
}

TEST_F(SandboxServer, AnOperatorCloses) {
    server->SetBehaviour({.maintenanceMessage = "Back at noon", .minimumVersion = "2.0.0"});
    const auto configuration = Discover();
    EXPECT_TRUE(configuration.app_down());
    EXPECT_EQ(configuration.app_down_message(), "Back at noon");
    EXPECT_EQ(configuration.android().min_version(), "2.0.0");
}
