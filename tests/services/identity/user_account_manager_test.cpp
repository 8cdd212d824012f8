/*
 * Checks how a client finds, renews or creates its user account when it identifies itself, and
 * what it leaves on the device. The files in the device folder are the only thing that passes from
 * one start to the next, so a test changes those files, the clock or the service between two
 * starts and compares the results. Where the ordinary backend can't misbehave as needed, a small
 * local server takes its place through SetBackendAddress, which has to happen before the request
 * in question.
 */
#include "services/identity/user_account_manager.h"

#include <nlohmann/json.hpp>
#include <set>

#include "common/files/game_file.h"
#include "runtime/clock/stepped_clock.h"
#include "runtime/exception_utils.h"
#include "runtime/network/local_server.h"
#include "services/backend_test.h"

using namespace Zedoza;
using namespace Zedoza::Services;
using namespace Zedoza::Services::Identity;
using namespace std::chrono_literals;
using enum IdentifyUserResultCode;

namespace {

class UserAccounts : public BackendTest {
protected:
    // Makes a new client each time, so two calls in one test act as two runs of the game on the
    // same device.
    IdentifyUserResult Start() const { return Await(StartClient()->Identify()); }

    // Lists what lies in the device folder apart from the identity and its spare, such as a
    // damaged identity that was put aside. The order of a directory listing is unspecified, so an
    // index is only meaningful when there is a single file.
    std::vector<std::filesystem::path> FilesBesideIdentity() const {
        std::vector<std::filesystem::path> files;
        for (const auto& entry : std::filesystem::directory_iterator(device))
            if (entry.path() != identityFile && entry.path() != spareIdentityFile)
                files.push_back(entry.path());
        return files;
    }
};

// An identity service that may forget accounts for a while, and leave fields out of its replies.
class FickleService {
public:
    std::set<std::int64_t> forgotten;
    std::string leftOut;

    // Redirects the backend address at once, so the service has to be constructed before the
    // client that should talk to it.
    FickleService() : server_([this](const auto& request, auto& response) { Answer(request, response); }) {
        SetBackendAddress(server_.Url(""));
    }

private:
    // Keeps no accounts: the session token it hands out is the account id as text, and later
    // requests are answered from that token alone. Account 2, for instance, has token "2" and game
    // account 5002.
    void Answer(const httplib::Request& request, httplib::Response& response) {
        const bool isNew = request.get_param_value("Action") == "CreateAccount";
        const std::int64_t id =
            isNew ? ++lastId_ : std::stoll(Json::parse(request.body).value("sessionToken", "0"));
        Json account = {
            {"AccountId", id},
            {"sessionToken", std::to_string(id)},
            {"sessionTokenExpires", 4'000'000'000},
            {"gameAccounts", {{{"GameAccountId", 5000 + id}, {"AppId", 65}, {"sessionToken", "g"}}}},
            {"credentials", {{{"credentialId", id}, {"credentialType", 1}, {"credentialKey", "k"}}}}};
        // The field may belong to the account or to the reply around it, so it is erased from
        // both; erasing a key that isn't there does nothing.
        account.erase(leftOut);
        Json reply = {{"Successful", true}, {"ErrorCode", 0}, {"Account", account}};
        reply.erase(leftOut);
        // Comes last and replaces the whole reply, so a forgotten account is refused whatever
        // leftOut says.
        if (forgotten.contains(id)) reply = {{"Successful", false}, {"ErrorCode", 1112}};
        response.set_content(reply.dump(), "application/json");
    }

    std::int64_t lastId_ = 0;
    // Declared last, so the members that Answer uses exist before the first request and are still
    // there while the server shuts down.
    const LocalServer server_;
};

}

TEST_F(UserAccounts, ComeBackWithTheirPlayerOnceTheServiceKnowsThemAgain) {
    FickleService service;
    std::vector<std::pair<std::int64_t, std::int64_t>> handedOver;
    const auto start = [&] {
        const auto client = StartClient();
        // Set before Identify, because the handover is reported while the client identifies
        // itself.
        client->HandOverSave = [&](std::int64_t from, std::int64_t to) { handedOver.emplace_back(from, to); };
        Await(client->Identify());
        return client->ActiveAccount()->userAccountId;
    };
    struct Case {
        std::set<std::int64_t> forgotten;
        std::int64_t account;
        std::vector<std::pair<std::int64_t, std::int64_t>> handedOver;
    };
    // Each row is one more start on the same device. Once 1 is forgotten, account 2 is made and
    // the save goes from 5001 to 5002; the next start repeats nothing. With 1 and 2 forgotten, 3
    // follows. When all are known again, the client returns to 1, not 3, and hands over from 5003
    // to 5001, once.
    for (const Case& c : {Case{{}, 1, {}}, Case{{1}, 2, {{5001, 5002}}}, Case{{1}, 2, {}},
                          Case{{1, 2}, 3, {{5002, 5003}}}, Case{{}, 1, {{5003, 5001}}}, Case{{}, 1, {}}}) {
        service.forgotten = c.forgotten;
        handedOver.clear();
        EXPECT_EQ(start(), c.account);
        EXPECT_EQ(handedOver, c.handedOver);
    }
}

TEST_F(UserAccounts, KeepWhatAReplyLeavesOut) {
    FickleService service;
    Start();
    const std::string identity = GameFile::ReadAllText(identityFile);
    for (const char* field :
         {"Account", "AccountId", "sessionToken", "sessionTokenExpires", "gameAccounts", "credentials"}) {
        SCOPED_TRACE(field);
        service.leftOut = field;
        EXPECT_EQ(Start().resultCode, ActiveAccount);
        // Comparing the whole file shows that a missing field neither erases the stored value nor
        // replaces it with a default.
        EXPECT_EQ(GameFile::ReadAllText(identityFile), identity);
    }
}

TEST_F(UserAccounts, AreFoundAgainAtTheNextStart) {
    const IdentifyUserResult first = Start();
    EXPECT_EQ(first.resultCode, NewInstall);
    EXPECT_EQ(first.errorCode, 0);
    using std::filesystem::perms;
    // The file holds session tokens, so no other user of the device may read it.
    EXPECT_EQ(std::filesystem::status(identityFile).permissions(), perms::owner_read | perms::owner_write);

    const IdentifyUserResult second = Start();
    EXPECT_EQ(second.resultCode, ActiveAccount);
    EXPECT_EQ(second.activeAccount->userAccountId, first.activeAccount->userAccountId);
    EXPECT_EQ(second.activeGameAccount->gameAccountId, first.activeGameAccount->gameAccountId);
    EXPECT_TRUE(FilesBesideIdentity().empty());
}

TEST_F(UserAccounts, LogInAgainWhenTheSessionHasExpired) {
    const std::int64_t id = Start().activeAccount->userAccountId;
    {
        SCOPED_TRACE("by the device's clock");
        SteppedClock clock;
        // The device itself can see from the stored expiry date that the session is over.
        clock.SetDate(DateTime::FromUnixSeconds(std::time(nullptr)) + 24h * 40);
        EXPECT_EQ(Start().activeAccount->userAccountId, id);
    }
    {
        SCOPED_TRACE("by the service's clock alone");
        // Here the device's own date gives no hint, so the client has to learn from the service
        // that its session has ended, and still get back to the same account.
        Backend().SetBehaviour({.clockAhead = 24h * 40});
        EXPECT_EQ(Start().activeAccount->userAccountId, id);
    }
}

TEST_F(UserAccounts, BeginAnewWithoutAReadableIdentity) {
    const std::int64_t id = Start().activeAccount->userAccountId;
    std::filesystem::remove(identityFile);
    EXPECT_EQ(Start().activeAccount->userAccountId, id) << "the spare is left";

    std::filesystem::remove(identityFile);
    std::filesystem::remove(spareIdentityFile);
    const IdentifyUserResult second = Start();
    EXPECT_EQ(second.resultCode, NewInstall);
    EXPECT_NE(second.activeAccount->userAccountId, id);

    // Without its first character the text can't be parsed any more.
    const std::string damaged = GameFile::ReadAllText(identityFile).substr(1);
    GameFile::WriteAllText(identityFile, damaged);
    // The spare has to go too, or it would be used in place of the damaged file, as in the first
    // step of this test.
    std::filesystem::remove(spareIdentityFile);
    const IdentifyUserResult third = Start();
    EXPECT_EQ(third.resultCode, NewInstall);
    EXPECT_NE(third.activeAccount->userAccountId, second.activeAccount->userAccountId);
    ASSERT_EQ(FilesBesideIdentity().size(), 1u);  // it may be the only way back into the account
    EXPECT_EQ(GameFile::ReadAllText(FilesBesideIdentity()[0]), damaged);
}

TEST_F(UserAccounts, StayDeletedUntilTheDeviceForgetsThem) {
    const auto client = StartClient();
    Await(client->Identify());
    EXPECT_TRUE(Await(client->DeleteUserAccount()).successful);

    // The deleted account is still named on the device, so the start reports the deletion instead
    // of quietly making a new account. Only flushing the local identity clears the way for one.
    EXPECT_EQ(Start().errorCode, UserAccountErrorCodes::AccountDeleted);
    StartClient()->DangerFlushLocalIdentity();
    EXPECT_EQ(Start().resultCode, NewInstall);
    EXPECT_EQ(Start().resultCode, ActiveAccount);
}

TEST_F(UserAccounts, KeepTheirFileWhenTheDiskIsFull) {
    Start();
    const std::string before = GameFile::ReadAllText(identityFile);
    // The client is taken by value, so the coroutine's own frame keeps hold of it across the
    // co_await. Exceptions other than FileError pass through to Await.
    const auto identify = [](auto client) -> QCoro::Task<bool> {
        try {
            co_await client->Identify();
            co_return false;
        } catch (const FileError& error) {
            co_return ExceptionUtils::IsHDFull(error);
        }
    };
    for (const auto behaviour : {GameFile::WriteBehaviour::Empty, GameFile::WriteBehaviour::OutOfDiskSpace}) {
        GameFile::DefaultWriteBehaviour = behaviour;
        EXPECT_TRUE(Await(identify(StartClient())));
        // The behaviour is a global setting, so it is put back before anything else writes a file.
        GameFile::DefaultWriteBehaviour = GameFile::WriteBehaviour::Normal;
        EXPECT_EQ(GameFile::ReadAllText(identityFile), before);
    }
}

TEST_F(UserAccounts, NeedAWayBackIn) {
    struct Case {
        const char* name;
        const char* identity;
        IdentifyUserResultCode code;
        int errorCode;
    };
    for (
        const Case& c : {
            Case{"none in use",
                 R"({"KnownUserAccounts":[{"AccountId":7}],"ActiveUserAccount":-1,"ActiveGameAccounts":{}})",
                 HasUserAccountButNoneActive, 0},
            Case{
                "expired, with an e-mail address only",
                R"({"KnownUserAccounts":[{"AccountId":7,"credentials":[{"credentialId":1,"credentialType":2}]}],)"
                R"("ActiveUserAccount":7,"ActiveGameAccounts":{}})",
                ErrorOccurred, UserAccountErrorCodes::AccountRecoveryFailed},
        }) {
        SCOPED_TRACE(c.name);
        GameFile::WriteAllText(identityFile, c.identity);
        const IdentifyUserResult result = Start();
        EXPECT_EQ(result.resultCode, c.code);
        EXPECT_EQ(result.errorCode, c.errorCode);
    }
}

TEST_F(UserAccounts, AreMadeOnceHoweverOftenTheRequestIsRepeated) {
    const LocalServer deaf([](const auto&, auto& response) { response.status = 503; });
    SetBackendAddress(deaf.Url(""));
    EXPECT_EQ(Start().errorCode, UserAccountErrorCodes::RequestTimedOutErrorCode);

    std::set<std::string> deviceKeys;
    for (const auto& request : deaf.Requests())
        deviceKeys.insert(Json::parse(request.body).at("credentials").at(0).at("credentialKey"));
    // One request and three repeats. Each carries the same device key, which lets a service
    // recognise them as one and the same wish for an account.
    EXPECT_EQ(deaf.Requests().size(), 4u);
    EXPECT_EQ(deviceKeys.size(), 1u);
}

TEST_F(UserAccounts, SwitchWhenALoginBelongsToAnotherOne) {
    const auto client = StartClient();
    const std::int64_t id = Await(client->Identify()).activeAccount->userAccountId;
    std::vector<std::string> tracked;
    client->TrackLogin = [&](std::string_view method) { tracked.push_back(Text("login ", method)); };
    client->TrackSignUp = [&](std::string_view method) { tracked.push_back(Text("sign-up ", method)); };

    // Captured by reference, so changing it between two logins changes whose account the service
    // answers with.
    std::int64_t answeredId = id;
    const LocalServer service([&](const auto&, auto& response) {
        // Two game accounts have AppId 65; the first of them, 2, must become active, not 1, which
        // has another AppId, nor 3.
        const Json gameAccounts = Json::array({{{"GameAccountId", 1}, {"AppId", 12}},
                                               {{"GameAccountId", 2}, {"AppId", 65}},
                                               {{"GameAccountId", 3}, {"AppId", 65}}});
        const Json account = {
            {"AccountId", answeredId}, {"sessionToken", "a token"}, {"gameAccounts", gameAccounts}};
        response.set_content(Json{{"Successful", true}, {"Account", account}}.dump(), "application/json");
    });
    SetBackendAddress(service.Url(""));

    // The login leads to the account already in use, so it is tracked as a sign-up. The next one
    // leads to id + 1, which is a switch and tracked as a login.
    EXPECT_FALSE(Await(client->LoginWithFacebook("auth", 5)).didSwitchAccounts);
    answeredId = id + 1;
    EXPECT_TRUE(Await(client->LoginWithFacebook("auth", 5)).didSwitchAccounts);
    EXPECT_EQ(tracked, (std::vector<std::string>{"sign-up facebook", "login facebook"}));
    EXPECT_EQ(client->ActiveAccount()->userAccountId, id + 1);
    EXPECT_EQ(client->ActiveGameAccount()->gameAccountId, 2);
}
