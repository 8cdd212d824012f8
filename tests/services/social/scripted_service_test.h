/*
 * Provides a fixture that runs the real social clients against a local HTTP server whose replies
 * are set by the test. Its constructor installs the global services and identifies the account; a
 * test then calls Start, which scripts the reply to Init and builds a fresh social manager.
 * Replies are looked up by action and stay in force until replaced, also across another Start. The
 * server answers on a thread of its own, so the script and the hold on a reply are shared under
 * one mutex.
 */
#pragma once

#include <QTemporaryDir>
#include <algorithm>
#include <condition_variable>
#include <gtest/gtest.h>
#include <map>
#include <mutex>
#include <random>

#include "player/sample_content.h"
#include "runtime/clock/update_manager.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/log_recorder.h"
#include "runtime/network/backend.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/network/local_server.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/await.h"
#include "services/identity/persistent_data_path_storage_driver.h"
#include "services/identity/user_account_manager.h"
#include "services/social/social_manager.h"

namespace Zedoza::Services::Social {

// The social clients of player 7, and a service that says whatever a test puts in its mouth.
class ScriptedServiceTest : public testing::Test {
protected:
    // The order counts: the request manager, the server address and the Identity reply must all be
    // ready before the account is identified in the last line.
    ScriptedServiceTest() {
        Logger::SetMinimumLevel(LogLevel::On);
        Game::GameState::Player = game.player;
        Game::ServiceLocator::Requests = std::make_shared<Game::HttpRequestManager>();
        Game::ServiceLocator::Preferences = std::make_shared<Game::PlayerPreferencesManager>();
        SetBackendAddress(server.Url(""));
        // The ids must agree with the rest of the fixture: game account 7 is the player in
        // Welcome, and 65 is the app that the account manager is built with.
        Say("Identity", R"({"Successful": true, "Account": {"AccountId": 1, "sessionToken": "usersecret",
            "gameAccounts": [{"GameAccountId": 7, "AppId": 65, "sessionToken": "gamesecret"}]}})");
        Await(accounts->Identify());
    }
    ~ScriptedServiceTest() override {
        // A handler may still be waiting for its release when a test ends early, and it must get
        // out before the members it uses are destroyed.
        Release();
        EndRun();
    }

    // The reply to an action such as "Init" or "Team", from now on.
    void Say(const std::string& action, std::string reply) {
        const std::scoped_lock lock(mutex_);
        replies_[action] = std::move(reply);
    }

    // The next reply to that action is given at once, but arrives only after Release.
    void HoldReplyTo(const std::string& action) {
        // Holds for one action at a time; a second call before the reply replaces the first.
        const std::scoped_lock lock(mutex_);
        heldAction_ = action;
    }
    void WaitUntilHeld() {
        WaitUntil([this] {
            // Locked anew for each look and not for the whole wait, as the handler needs the mutex
            // to report that it is holding.
            const std::scoped_lock lock(mutex_);
            return isHolding_;
        });
    }
    // Does no harm when nothing is held, so the destructor can call it in any case.
    void Release() {
        const std::scoped_lock lock(mutex_);
        isHolding_ = false;
        released_.notify_all();
    }

    // Replaces the social manager, so references to clients of an earlier one must not be used
    // afterwards. Recorded requests and the other replies are kept.
    InitSocialResult Start(const std::string& initReply, bool isOffline = false) {
        EndRun();
        Say("Init", initReply);
        social = std::make_unique<SocialManager>();
        return Await(social->Init({.accountManager = accounts,
                                   .clientMetaData = "{}",
                                   .level = 3,
                                   .defaultMatchmakingScores = {{"DefaultMatchmaking", 1200}},
                                   .deviceLanguage = "DE",
                                   .dataFolder = device,
                                   .isOffline = isOffline}));
    }

    // A reply to Init with these members beside the player's profile.
    static std::string Welcome(const Json& members = Json::object()) {
        Json reply = {{"Successful", true}, {"ErrorCode", 0}, {"CurrentPlayer", Profile(7)}};
        // Members of the same name replace the defaults, so a test can also swap the player or
        // turn the success into a failure.
        reply.update(members);
        return reply.dump();
    }

    static Json Profile(std::int64_t playerId, const Json& members = Json::object()) {
        Json profile = {
            {"PlayerId", playerId}, {"AppId", 65}, {"ScreenName", "Ann#1"}, {"AvatarUrl", "Avatar:Owl"}};
        profile.update(members);
        return profile;
    }

    // The requests in the order of their arrival, those before the latest Start included.
    std::vector<Json> BodiesOf(const std::string& action) const {
        std::vector<Json> bodies;
        for (const httplib::Request& request : server.Requests())
            if (request.get_param_value("Action") == action) bodies.push_back(ParseJson(request.body));
        return bodies;
    }

    static void WaitUntil(const std::function<bool()>& isSo) {
        for (int steps = 0; !isSo(); ++steps) {
            // Bounds the wait, so that a reply that never comes fails the test instead of hanging
            // it.
            if (steps == 60'000) throw std::runtime_error("It never came");
            Step();
        }
    }

    bool HasLogged(std::string_view words) const {
        return std::ranges::any_of(log.lines,
                                   [&](const auto& line) { return line.message.find(words) != words.npos; });
    }

    // The text cut short, with bytes changed, or with one value of another kind.
    static std::string Spoil(const Json& whole, std::mt19937& dice) {
        std::string text = whole.dump();
        switch (dice() % 4) {
            // The length is always below the full size, so at least one byte is lost.
            case 0: return text.substr(0, dice() % text.size());
            case 1:
                for (int bytes = 0; bytes < 3; ++bytes)
                    text[dice() % text.size()] = static_cast<char>(dice());
                return text;
        }
        // Besides other kinds these are values at the edge of a kind: the smallest and largest
        // 64-bit integers, a float without a fraction, and empty containers.
        static const Json strangers = ParseJson(R"([null, true, -1, 0, 7.0, 1e300, 9223372036854775807,
            -9223372036854775808, "", "999", "<img src='file:///etc/passwd'>", "../../x", [], [[1]], {}, {"a": {}}])");
        Json spoiled = whole;
        Json* value = &spoiled;
        // Goes down at least one level, so the root itself is never replaced. It stops at a plain
        // value, at an empty container, or with a chance of one in six on the way.
        do value = &*std::next(value->begin(), dice() % value->size());
        while (value->is_structured() && !value->empty() && dice() % 6 != 0);
        *value = strangers[dice() % strangers.size()];
        return spoiled.dump();
    }

private:
    // Guards the members below it. They are declared before the server and therefore destroyed
    // after it, since its handler uses them.
    std::mutex mutex_;
    std::map<std::string, std::string> replies_;
    std::string heldAction_;
    bool isHolding_ = false;
    std::condition_variable released_;

protected:
    Game::SampleGame game;
    LogRecorder log;
    QTemporaryDir folder;
    // Needs the folder above to exist first, so the two must keep this order.
    std::filesystem::path device = folder.path().toStdString();
    LocalServer server{[this](const httplib::Request& request, httplib::Response& response) {
        std::unique_lock lock(mutex_);
        const std::string action =
            request.path == "/Identity" ? "Identity" : request.get_param_value("Action");
        // An action without a script gets a bare success, on which several tests rely. The reply
        // is fixed here, before any holding, so a later Say cannot change one that is held.
        response.set_content(replies_.contains(action) ? replies_[action] : R"({"Successful": true})",
                             "application/json");
        if (action != heldAction_) return;
        // Cleared at once, so that only one reply is held and the next request for the same action
        // goes through.
        heldAction_.clear();
        isHolding_ = true;
        // Waiting gives up the mutex, so the test can call Say and Release in the meantime.
        released_.wait(lock, [this] { return !isHolding_; });
    }};
    std::shared_ptr<Identity::UserAccountManager> accounts = std::make_shared<Identity::UserAccountManager>(
        std::make_unique<Identity::PersistentDataPathStorageDriver>(device), 65, "1.0.000", "{}");
    // Empty until Start is called; tests that only parse profiles never fill it.
    std::unique_ptr<SocialManager> social;
};

}
