/*
 * Talks to the server over HTTPS with a plain HTTP client or bare sockets, below the level of the
 * game's own actions: discovery, content, accounts, signed blob addresses, and the limits on
 * requests and connections. The helpers follow the path of a game: an account yields two tokens,
 * the tokens yield a signed address, and the address reads or writes one blob. State survives from
 * one server to the next only through the files in the state folder, so tests of restarts and
 * damage stop the server, change those files and call Start. Where a reply does not show enough, a
 * test opens the database itself.
 */
#include <QSslSocket>
#include <google/protobuf/util/json_util.h>
#include <httplib.h>
#include <openssl/pem.h>
#include <sys/stat.h>

#include "common/texts/qt_text.h"
#include "sandbox/core/database.h"
#include "sandbox/sandbox_test.h"
#include "sandbox/services/services.h"
#include "schema/services/discovery.pb.h"
#include "schema/services/manifest.pb.h"

using namespace Zedoza;
using namespace Zedoza::Sandbox;
using namespace std::chrono_literals;
using namespace std::string_literals;

namespace {

// Speaks to a real server as the game does, trusting only its certificate authority.
class SandboxServer : public SandboxTest {
protected:
    // Every call makes a new client and thus a new connection, with the authority file of the
    // server that runs now. Tests can therefore restart the server without keeping a stale client.
    httplib::Client Client() const {
        httplib::Client client("https://" + server->Host());
        client.set_ca_cert_path(server->CertificateAuthority().string());
        return client;
    }

    Json Post(const std::string& address, const Json& body) const {
        const auto reply = Client().Post(address, body.dump(), "application/json");
        EXPECT_TRUE(reply) << to_string(reply.error());
        // Refusals arrive with status 200 as well and are told apart by the ErrorCode in the body.
        EXPECT_EQ(reply->status, 200);
        return Json::parse(reply->body);
    }

    // An unknown field fails: the game would never read it.
    schema::discovery::GlobalConfiguration Discover() const {
        schema::discovery::ServiceDiscoveryResponse response;
        const auto reply = Client().Get("/Discover?Action=Discover&AppId=65");
        EXPECT_TRUE(google::protobuf::util::JsonStringToMessage(reply->body, &response).ok());
        // The product that the app details name must also be listed in the catalog.
        EXPECT_TRUE(response.full_catalog().products().contains(response.app_details().product_id()));
        return response.app_details().app_configuration();
    }

    // The game's data, found from discovery's version as the game finds it.
    std::string FindArchive(const std::string& phone,
                            const std::function<std::string(const std::string& address)>& read) const {
        // Two versions are involved. The manifest's version comes from discovery and leads to
        // "/Manifests/prod/manifest-ios-<version>.bytes"; the archive's own version stands in that
        // manifest and leads to "/Assets/prod/ios/GameData-<version>-ios.bin". The caller's read
        // decides whether the bytes come over the network or from a released folder.
        const auto configuration = Discover();
        const std::string version =
            (phone == "ios" ? configuration.ios() : configuration.android()).default_manifest_version();
        schema::manifest::AssetManifest manifest;
        EXPECT_TRUE(
            manifest.ParseFromString(read("/Manifests/prod/manifest-" + phone + "-" + version + ".bytes")));
        EXPECT_EQ(manifest.version(), version);
        const std::string dataVersion = manifest.contents().at("Data/GameData.bin").version();
        return read("/Assets/prod/" + phone + "/GameData-" + dataVersion + "-" + phone + ".bin");
    }

    // Answers the account.
    Json CreateAccount(const std::string& deviceKey) const {
        // A refusal has no Account, so at() throws and ends the test there.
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
        // Here credentials is a single object, not an array as in CreateAccount.
        return Post("/Identity?Action=Login",
                    {{"credentials", {{"credentialType", 1}, {"credentialKey", deviceKey}}}, {"appId", 65}});
    }

    static Json Tokens(const Json& account) {
        // The user token belongs to the account and the game token to its first game account.
        // Requests for storage need both, from the same account.
        return {{"UserSessionToken", account["sessionToken"]},
                {"GameSessionToken", account["gameAccounts"][0]["sessionToken"]}};
    }

    Json RequestUrl(const Json& tokens, const std::string& action,
                    const std::string& blobId = "PlayerState-11") const {
        // Takes the tokens rather than an account, so that a test can send mixed, empty or
        // mistyped ones, and answers the reply whole, refusals included.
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
        // Throws if the address was refused, so use this only where one is expected. Use
        // RequestUrl to look at a refusal.
        const Json url = RequestUrl(Tokens(account), action, blobId).at("Urls").front();
        EXPECT_EQ(url["UrlRequestId"], "id " + action);
        const std::string address = url["FullUrl"], host = "https://" + server->Host();
        EXPECT_TRUE(address.starts_with(host));
        // The signed address is absolute, while Client takes only what follows the host.
        return address.substr(host.size());
    }

    int Put(const std::string& url, const std::string& bytes) const {
        return Client().Put(url, bytes, "application/binary")->status;
    }
};

// The suffix s keeps what follows the zero byte; a plain literal would end after "a save". The
// last byte is not valid UTF-8, so a save that was treated as text anywhere would not come back
// equal.
const std::string Save = "a save\0with any bytes\xff"s;

}

TEST_F(SandboxServer, IsTrustedThroughItsOwnAuthorityOnly) {
    EXPECT_TRUE(Client().Get("/Discover"));

    // This client lacks the server's authority file and must fail in the handshake, before any
    // request is answered.
    httplib::Client stranger("https://" + server->Host());
    EXPECT_EQ(stranger.Get("/Discover").error(), httplib::Error::SSLServerVerification);

    using std::filesystem::perms;
    // Looked at while the server runs, as SQLite normally removes the -wal file when its last
    // connection closes.
    Start();
    for (const char* secret : {"server.pem", "sandbox.db", "sandbox.db-wal", "sandbox.db.backup"})
        EXPECT_EQ(std::filesystem::status(state / secret).permissions(),
                  perms::owner_read | perms::owner_write)
            << secret;
}

TEST_F(SandboxServer, DiscoveryLeadsToTheContent) {
    EXPECT_EQ(Discover().cdn_url(), server->Host());
    // The added query must not keep the server from finding the file.
    const auto read = [&](const std::string& address) { return Client().Get(address + "?__cb=1")->body; };
    EXPECT_EQ(FindArchive("android", read), "first archive");
    EXPECT_EQ(FindArchive("ios", read), "first archive");
    const std::string firstVersion = Discover().android().default_manifest_version();

    // The running server is replaced after the change. The new content needs a new version,
    // because the version is part of the address under which a game looks for it.
    GameFile::WriteAllText(content / "Data/GameData.bin", "second archive");
    Start();
    EXPECT_EQ(FindArchive("android", read), "second archive");
    EXPECT_NE(Discover().android().default_manifest_version(), firstVersion);
}

TEST_F(SandboxServer, ReleasesTheContentForAWebServerOfSomebodyElse) {
    namespace fs = std::filesystem;
    const fs::path release = folder.filePath("release").toStdString();
    // This mask takes all rights from the group and others on new files, so the modes 0755 and
    // 0644 below appear only if the release sets them itself.
    umask(S_IRWXG | S_IRWXO);
    // The same content gets the same version, whether it is released to a folder or served
    // directly.
    EXPECT_EQ(WriteRelease(content, release), Discover().android().default_manifest_version());
    const auto read = [&](const std::string& address) {
        return GameFile::ReadAllText(release.string() + address);
    };
    EXPECT_EQ(FindArchive("android", read), "first archive");
    EXPECT_EQ(FindArchive("ios", read), "first archive");
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(release))
        EXPECT_EQ(entry.status().permissions(), fs::perms(entry.is_directory() ? 0755 : 0644)) << entry;

    // The target is an existing file here, and in the next line the source is a folder without
    // game data.
    EXPECT_THROW(WriteRelease(content, state / "sandbox.db"), std::runtime_error) << "no folder";
    EXPECT_THROW(WriteRelease(state, release), std::runtime_error) << "no content";
}

TEST_F(SandboxServer, AnAccountIsFoundAgainAfterARestart) {
    const Json account = CreateAccount("phone");
    EXPECT_EQ(CreateAccount("phone")["AccountId"], account["AccountId"]);  // the first reply was lost
    EXPECT_NE(CreateAccount("tablet")["AccountId"], account["AccountId"]);
    EXPECT_EQ(Put(Url(account, "Post"), Save), 200);

    Start();
    // The token was handed out by the server before the restart. The game accounts must come back
    // equal, their session tokens included, or the address requested below would be refused.
    const Json refreshed = Refresh(account);
    EXPECT_EQ(refreshed["Successful"], true);
    EXPECT_EQ(refreshed["Account"]["gameAccounts"], account["gameAccounts"]);
    EXPECT_EQ(refreshed["Account"]["credentials"][0]["credentialKey"], "phone");
    EXPECT_EQ(Client().Get(Url(account, "Get"))->body, Save);

    const Json loggedIn = Login("phone");
    EXPECT_EQ(loggedIn["Account"]["gameAccounts"], account["gameAccounts"]);
    EXPECT_EQ(Refresh(account)["Successful"], true);  // the other device stays logged in
    EXPECT_EQ(Login("unknown")["ErrorCode"], 1112);
}

TEST_F(SandboxServer, ASignedAddressOpensOneBlobForOneUse) {
    const Json account = CreateAccount("phone"), other = CreateAccount("tablet");
    // Both are signed before anything is stored and stay in use to the end of the test: an address
    // stands for a blob and an action, not for the bytes of that moment.
    const std::string read = Url(account, "Get"), write = Url(account, "Post");
    // 403 means that the address is good but nothing is stored behind it. 401, further down, means
    // that the address does not allow the request: another method, a guessed key or an expired
    // one.
    EXPECT_EQ(Client().Get(read)->status, 403);  // nothing saved yet
    EXPECT_EQ(Put(write, Save), 200);
    EXPECT_EQ(Client().Get(read)->body, Save);

    // Another blob id, or the same id under another account, leads to a blob of its own, which is
    // empty.
    EXPECT_EQ(Client().Get(Url(account, "Get", "PlayerState-11-Archive-2026-1-5"))->status, 403);
    EXPECT_EQ(Client().Get(Url(other, "Get"))->status, 403);
    EXPECT_EQ(Put(read, "overwritten"), 401);
    EXPECT_EQ(Client().Get(write)->status, 401);
    EXPECT_EQ(Client().Get("/Blob?key=guess")->status, 401);

    server->SetBehaviour({.clockAhead = 25h});
    EXPECT_EQ(Client().Get(read)->status, 401);
    EXPECT_EQ(Put(write, "overwritten"), 401);
    // Each call sets the whole behaviour anew, so the clock is right again here and the address
    // valid. Only the refusal of writes is left to stop this one.
    server->SetBehaviour({.refusesWrites = true});
    EXPECT_NE(Put(write, "overwritten"), 200);
    server->SetBehaviour({});
    // None of the refused writes above has touched the save.
    EXPECT_EQ(Client().Get(read)->body, Save);
}

TEST_F(SandboxServer, ATokenOpensItsOwnAccountUntilItExpires) {
    const Json account = CreateAccount("phone"), other = CreateAccount("tablet");
    Json mixed = Tokens(account);
    mixed["GameSessionToken"] = Tokens(other)["GameSessionToken"];
    EXPECT_EQ(RequestUrl(mixed, "Get")["ErrorCode"], 1004);
    EXPECT_EQ(RequestUrl({{"UserSessionToken", ""}, {"GameSessionToken", ""}}, "Get")["ErrorCode"], 1004);
    // A token of the wrong type is a malformed request, 1002, while an empty or foreign one is a
    // failed login, 1004.
    EXPECT_EQ(RequestUrl({{"UserSessionToken", 7}}, "Get")["ErrorCode"], 1002);
    EXPECT_EQ(Refresh({{"sessionToken", "guess"}})["ErrorCode"], 1004);

    server->SetBehaviour({.clockAhead = 24h * 31});
    // After 31 days the tokens are still recognised but expired, which gives 1005 and not 1004.
    EXPECT_EQ(RequestUrl(Tokens(account), "Get")["ErrorCode"], 1005);
    EXPECT_EQ(Refresh(account)["ErrorCode"], 1005);
    // The device key still logs in and brings a new session. After that the expired token is no
    // longer known at all, so the same refresh now gives 1004.
    EXPECT_EQ(Refresh(Login("phone")["Account"])["Successful"], true);
    EXPECT_EQ(Refresh(account)["ErrorCode"], 1004);
}

TEST_F(SandboxServer, ADeletedAccountIsGoneWithItsBlobs) {
    const Json account = CreateAccount("phone");
    // Signed while the account exists, to show below that the deletion also closes addresses that
    // were already handed out.
    const std::string write = Url(account, "Post");
    EXPECT_EQ(Put(write, Save), 200);
    const std::string id = account["gameAccounts"][0]["GameAccountId"].dump();
    // The first line belongs to the account by its player id, the second only by the device name,
    // and the third to somebody else. One report must be left.
    for (const std::string& line :
         {"Player_Id=" + id, "Device_IDFA=phone"s, "Player_Id=1&Device_IDFA=other"s})
        Client().Post("/inputs/token", line, "application/x-www-form-urlencoded");

    Json deletion = Tokens(account);
    // The report without a player id can be matched only by this name.
    deletion["DeviceId"] = "phone";
    EXPECT_EQ(Post("/Identity?Action=DeleteAccount", deletion)["Successful"], true);
    // 1114 tells a deleted account from an unknown token, 1004, and from an unknown device, 1112.
    EXPECT_EQ(Refresh(account)["ErrorCode"], 1114);
    EXPECT_EQ(Login("phone")["ErrorCode"], 1114);
    EXPECT_EQ(Put(write, Save), 401);
    EXPECT_EQ(Database(state / "sandbox.db").Number("SELECT count(*) FROM blobs"), 0);
    EXPECT_EQ(Database(state / "sandbox.db").Number("SELECT count(*) FROM reports"), 1)
        << "of another player";
}

TEST_F(SandboxServer, OnlyPicturesAreOpenToOtherPlayers) {
    const Json account = CreateAccount("phone"), other = CreateAccount("tablet");
    const auto ask = [&](const char* blob, const char* use) {
        Json request = Tokens(account);
        // The tokens are the phone's, but PlayerId names the tablet's player, so each request
        // reaches for a blob of somebody else.
        request["RequestedUrls"] = Json::array(
            {{{"BlobName", blob}, {"Action", use}, {"PlayerId", other["gameAccounts"][0]["GameAccountId"]}}});
        return Post("/Storage?Action=GenerateSignedUrl", request)["Successful"];
    };
    EXPECT_EQ(ask("ProfilePicture", "Get"), true);
    EXPECT_EQ(ask("ProfilePicture", "Post"), false);
    EXPECT_EQ(ask("GameSave", "Get"), false);
}

TEST_F(SandboxServer, AnotherLoginLeadsToTheSameAccount) {
    const Json account = CreateAccount("phone"), other = CreateAccount("tablet");
    const auto connect = [&](const Json& as, const std::string& action, const char* token) {
        Json request = Tokens(as);
        // The user id is 77 for all three services and with every token.
        request.update({{"AppId", 65}, {"AuthToken", token}, {"FacebookUserId", 77}});
        return Post("/Identity?Action=" + action, request);
    };
    for (const char* action : {"FacebookConnect", "AppleConnect", "GoogleConnect"}) {
        SCOPED_TRACE(action);
        EXPECT_EQ(connect(account, action, "desktop77")["Account"]["AccountId"], account["AccountId"]);
        // The tablet presents a login that the phone has already connected and is answered with
        // the phone's account; the login does not move to the tablet.
        EXPECT_EQ(connect(other, action, "desktop77")["Account"]["AccountId"], account["AccountId"]);
    }
    // The token ends in 78 while the request still says user 77.
    EXPECT_EQ(connect(other, "FacebookConnect", "desktop78")["Successful"], false);
    // The account already has an Apple login from the loop above, and another one does not replace
    // it.
    EXPECT_EQ(connect(account, "AppleConnect", "a second person")["ErrorCode"], 1106);
}

TEST_F(SandboxServer, APasswordIsCheckedAndResetOnlyThroughItsMail) {
    const Json account = CreateAccount("phone");
    // Serves for attaching and for logging in. The action alone decides which, as both send the
    // same mail, password and session token.
    const auto withPassword = [&](const std::string& action, const Json& as, const char* password) {
        const Json email = {
            {"credentialType", 2}, {"credentialKey", "ann@example.org"}, {"credentialValue", password}};
        return Post("/Identity?Action=" + action,
                    {{"appId", 65}, {"sessionToken", as["sessionToken"]}, {"credentials", email}});
    };
    EXPECT_EQ(withPassword("AttachCredentials", account, "first secret")["Successful"], true);
    // The address is already attached to the first account, so another account cannot have it,
    // whatever password it brings.
    EXPECT_EQ(withPassword("AttachCredentials", CreateAccount("tablet"), "mine")["ErrorCode"], 1100);
    EXPECT_EQ(withPassword("Login", account, "guess")["ErrorCode"], 1108);
    EXPECT_EQ(withPassword("Login", account, "first secret")["Account"]["AccountId"], account["AccountId"]);

    // The reply must not give away the token, or whoever knows the address could change the
    // password without reading the mail.
    EXPECT_FALSE(Post("/Identity?Action=ResetPassword", {{"email", "ann@example.org"}}).contains("Token"));
    // Reads what the mail would carry from the database. The aliases name the columns as the
    // change request needs them.
    Json change =
        Database(state / "sandbox.db").Row("SELECT Token AS token, Hash AS hash FROM password_resets");
    change.update({{"appId", 65}, {"password", "second secret"}});
    EXPECT_EQ(Post("/Identity?Action=ChangePasswordWithToken", change)["Successful"], true);
    // The token works once. The change has also ended the sessions from before, so the old token
    // gives 1004 in the next line.
    EXPECT_EQ(Post("/Identity?Action=ChangePasswordWithToken", change)["ErrorCode"], 1113);
    EXPECT_EQ(Refresh(account)["ErrorCode"], 1004);
    EXPECT_EQ(withPassword("Login", account, "second secret")["Successful"], true);

    // SQLite normally moves its log into the main file when the last connection closes, so the
    // file is read only after the server has stopped. Both passwords contain " secret", so one
    // search covers them.
    server.reset();
    EXPECT_EQ(GameFile::ReadAllText(state / "sandbox.db").find(" secret"), std::string::npos);
}

TEST_F(SandboxServer, HealsItsDamagedFiles) {
    const Json account = CreateAccount("phone");
    Put(Url(account, "Post"), Save);
    namespace fs = std::filesystem;
    // Each entry pairs a name for the trace with a way to spoil a file.
    const std::pair<const char*, std::function<void(const fs::path&)>> damages[] = {
        {"deleted", [](const fs::path& file) { fs::remove(file); }},
        {"emptied", [](const fs::path& file) { fs::resize_file(file, 0); }},
        {"cut", [](const fs::path& file) { fs::resize_file(file, fs::file_size(file) / 2); }},
        {"overwritten", [](const fs::path& file) { GameFile::WriteAllText(file, std::string(9000, 'x')); }}};
    // Three files and four damages make twelve rounds on the same state. In each one the server
    // has to be stopped first, and afterwards the tokens from the start of the test must still
    // open the save. Client takes the authority file anew, so a replaced certificate is no
    // obstacle.
    for (const char* file : {"sandbox.db", "sandbox.db.backup", "server.pem"})
        for (const auto& [name, damage] : damages) {
            SCOPED_TRACE(file + " "s + name);
            server.reset();
            damage(state / file);
            Start();
            EXPECT_EQ(Client().Get(Url(account, "Get"))->body, Save);
        }
    // The database that could not be read was set aside, not thrown away.
    EXPECT_EQ(GameFile::ReadAllText(state / "sandbox.db.unreadable"), std::string(9000, 'x'));

    server.reset();
    // With both copies ruined there is nothing to restore from, yet the server must start. Its
    // first account gets the number that the first one had before.
    for (const char* file : {"sandbox.db", "sandbox.db.backup"}) GameFile::WriteAllText(state / file, Save);
    Start();
    EXPECT_EQ(CreateAccount("tablet")["AccountId"], account["AccountId"]);  // all begins anew
}

TEST_F(SandboxServer, ReplacesCertificatesThatWereMadeUnderAWrongClock) {
    server.reset();
    // One certificate, valid from next year, is the server's and its own authority.
    FILE* file = std::fopen((state / "server.pem").c_str(), "r+");
    // The certificate is read before the key, as each call goes on from where the last one
    // stopped.
    X509* certificate = PEM_read_X509(file, nullptr, nullptr, nullptr);
    EVP_PKEY* key = PEM_read_PrivateKey(file, nullptr, nullptr, nullptr);
    // Counted from the present time: valid from 400 days ahead, for 365 days.
    X509_gmtime_adj(X509_getm_notBefore(certificate), 400 * 86'400);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 765 * 86'400);
    // The signature covers the dates, so the certificate has to be signed again after they change.
    ASSERT_TRUE(X509_sign(certificate, key, EVP_sha256()));
    // Reopening for writing empties the file, so nothing of the old certificates stays in it.
    file = std::freopen(nullptr, "w", file);
    PEM_write_X509(file, certificate);
    PEM_write_PrivateKey(file, key, nullptr, nullptr, 0, nullptr, nullptr);
    std::fclose(file);
    X509_free(certificate);
    EVP_PKEY_free(key);
    GameFile::WriteAllText(state / "authority.pem", GameFile::ReadAllText(state / "server.pem"));

    Start();
    // Had the server kept these files, the handshake would fail, as the certificate is not valid
    // yet.
    EXPECT_TRUE(Client().Get("/Discover"));
}

TEST_F(SandboxServer, RefusesWhatIsTooDeepOrTooLong) {
    // Well-formed JSON, 200,000 arrays deep. A parser that calls itself for each level could run
    // out of stack, so this must end in an ordinary 1002.
    const std::string deep = R"({"appId":65,"credentials":)" + std::string(200'000, '[') +
                             std::string(200'000, ']') + R"(,"a":1,"b":2,"c":3})";
    EXPECT_EQ(
        ParseJson(
            Client().Post("/Identity?Action=CreateAccount", deep, "application/json")->body)["ErrorCode"],
        1002);

    httplib::Client compressing = Client();
    // Spaces shrink to almost nothing when compressed. One MiB of them passes and five are
    // refused, so the limit must count the unpacked size.
    compressing.set_compress(true);
    EXPECT_EQ(compressing.Post("/Trace", "{}" + std::string(1 << 20, ' '), "application/json")->status, 200);
    // The server stops reading, so the client may hear of the refusal or only of the end.
    const auto bomb = compressing.Post("/Trace", "{}" + std::string(5 << 20, ' '), "application/json");
    EXPECT_TRUE(!bomb || bomb->status == 413);

    const Json account = CreateAccount("phone");
    // The reply is left aside, since the connection may end before one arrives. What counts is
    // that nothing was stored.
    Client().Put(Url(account, "Post"), std::string(5 << 20, 'x'), "application/binary");
    EXPECT_EQ(Client().Get(Url(account, "Get"))->status, 403);

    int stored = 0;
    // Blobs of 4 MiB with the ids "0", "1" and so on, until one is refused. Eight fit, 32 MiB in
    // all, so the ninth, "8", must not exist afterwards. The bound of 20 ends the loop if nothing
    // is ever refused.
    while (stored < 20 && Put(Url(account, "Post", std::to_string(stored)), std::string(4 << 20, 'x')) == 200)
        ++stored;
    EXPECT_EQ(stored, 8);
    EXPECT_EQ(Client().Get(Url(account, "Get", "8"))->status, 403);
}

TEST_F(SandboxServer, DoesNotWaitForIdleConnections) {
    const QUrl address(ToQt("https://" + server->Host()));
    // Connects but never begins the TLS handshake. The six sockets below finish the handshake and
    // then send no request.
    QTcpSocket silent;
    silent.connectToHost(address.host(), address.port());
    std::array<QSslSocket, 6> unused;
    for (QSslSocket& socket : unused) {
        socket.setPeerVerifyMode(QSslSocket::VerifyNone);
        socket.connectToHostEncrypted(address.host(), address.port());
        ASSERT_TRUE(socket.waitForEncrypted());
    }

    // Measures one request and the shutdown, both while all seven connections are still open.
    const auto before = std::chrono::steady_clock::now();
    EXPECT_TRUE(Client().Get("/Discover"));
    server.reset();
    EXPECT_LT(std::chrono::steady_clock::now() - before, 4s);  // the library would wait for five
}

TEST_F(SandboxServer, KeepsAConnectionUntilItLeavesABodyUnread) {
    httplib::Client client = Client();
    client.set_keep_alive(true);
    int connections = 0;
    // The client calls this for each socket it opens, so it counts connections.
    client.set_socket_options([&](socket_t) { ++connections; });
    for (int request = 0; request < 10; ++request) EXPECT_EQ(client.Get("/Discover")->status, 200);
    EXPECT_EQ(connections, 1);

    // A client that sends its body late and ignores "Connection: close".
    const QUrl address(ToQt("https://" + server->Host()));
    // The body is itself a complete request of 26 bytes. If the server refused the first request,
    // left the body unread and went on with the connection, it would answer this as a second one.
    const QByteArray body = "GET /Discover HTTP/1.1\r\n\r\n";
    for (const QByteArray method : {"PATCH", "GET"}) {
        QSslSocket socket;
        socket.setPeerVerifyMode(QSslSocket::VerifyNone);
        socket.connectToHostEncrypted(address.host(), address.port());
        ASSERT_TRUE(socket.waitForEncrypted());
        socket.write(method + " /Discover HTTP/1.1\r\nContent-Length: " + QByteArray::number(body.size()) +
                     "\r\n\r\n");
        // The body goes out only after the answer has begun to arrive, so the server has to decide
        // without it.
        ASSERT_TRUE(socket.waitForReadyRead());
        socket.write(body);
        // The server may have closed the connection already, and then there is nothing to wait
        // for.
        if (socket.state() == QSslSocket::ConnectedState) socket.waitForDisconnected();
        const QByteArray replies = socket.readAll();
        EXPECT_TRUE(replies.startsWith("HTTP/1.1 40")) << method.data();
        // A second status line would be the answer to the body.
        EXPECT_EQ(replies.count("HTTP/1.1"), 1) << method.data();
    }
}

TEST_F(SandboxServer, AnOperatorCloses) {
    server->SetBehaviour({.maintenanceMessage = "Back at noon", .minimumVersion = "2.0.0"});
    // The time in nanoseconds is text: the fixture's seconds followed by nine zeros, here
    // 4102473600000000000.
    EXPECT_EQ(ParseJson(Client().Get("/Discover")->body)["currentTimeNano"],
              std::to_string(now) + "000000000");
    const auto configuration = Discover();
    EXPECT_TRUE(configuration.app_down());
    EXPECT_EQ(configuration.app_down_message(), "Back at noon");
    EXPECT_EQ(configuration.android().min_version(), "2.0.0");
}
