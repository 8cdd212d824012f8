/*
 * Checks what the tracer posts to the backend, when it keeps silent and how it treats a service
 * that fails. Entries are queued by the log calls and leave only as Trace::Pump is called and the
 * event loop is stepped, which the fixture's helpers do. A local server collects the posts and
 * answers with a status the tests can change. Trace keeps its state for the whole process, so each
 * test configures it anew.
 */
#include "runtime/diagnostics/trace.h"

#include <algorithm>
#include <atomic>
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "common/files/json.h"
#include "runtime/clock/stepped_clock.h"
#include "runtime/device/device_preferences.h"
#include "runtime/game_state.h"
#include "runtime/logging/log_recorder.h"
#include "runtime/network/backend.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/network/local_server.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/await.h"

using namespace Zedoza;
using namespace Zedoza::Game;

namespace {

struct TraceTest : testing::Test {
    TraceTest() {
        SetBackendAddress(server.Url(""));
        ServiceLocator::Requests = std::make_shared<HttpRequestManager>();
        Trace::Init();
        Trace::Configure(65, 7, "1.4.007", Trace::LogModeAlways);
    }
    ~TraceTest() override {
        // Turns tracing off before the request manager goes, since Trace outlives the fixture.
        Trace::Configure(65, 7, "1.4.007", Trace::LogModeNone);
        ServiceLocator::Requests = nullptr;
    }

    // The bodies that arrive while the game runs on.
    std::vector<Json> Posted(std::size_t count) {
        // Runs at least 30 rounds even when enough has arrived, so that a post too many would show
        // as well. The limit of 5000 ends the wait if one never comes.
        for (int i = 0; i < 30 || (i < 5000 && server.Requests().size() < count); ++i) {
            Trace::Pump();
            Step();
        }
        std::vector<Json> bodies;
        for (const auto& request : server.Requests()) bodies.push_back(Json::parse(request.body));
        return bodies;
    }

    std::vector<std::string> PostedMessages(std::size_t posts = 1) {
        std::vector<std::string> messages;
        for (const Json& body : Posted(posts))
            for (const Json& entry : body["TraceEntries"]) messages.push_back(entry["Message"]);
        return messages;
    }

    SteppedClock clock;
    std::atomic<int> status = 200;
    // Declared after status, so it is torn down before the value its handler reads.
    LocalServer server{[this](const auto&, auto& response) { response.status = status; }};
};

using Messages = std::vector<std::string>;

}

TEST_F(TraceTest, SendsWhatWasLeftInOneBatch) {
    clock.Advance(1.5);
    Trace::Log("Session Start");
    Trace::ErrorLog("-[A] b");

    const Json body = Posted(1).front();

    EXPECT_TRUE(server.Requests().front().target.starts_with("/Trace?Action=Trace&__cb="));
    std::vector<std::string> members;
    // The members are compared in order, so the backend gets them in this order too.
    for (const auto& [name, value] : body.items()) members.push_back(name);
    EXPECT_EQ(members, (Messages{"PlayerId", "AppId", "ColorCode", "AppVersion", "DeviceModel", "DeviceIDFA",
                                 "Platform", "TraceEntries"}));
    EXPECT_EQ(body["ColorCode"].get<std::string>().size(), 6u);
    // ErrorLog marks its entry for the dedicated channel, Log does not. Both leave in one post
    // with the clock's 1.5 seconds.
    EXPECT_EQ(body["TraceEntries"].dump(),
              R"([{"Message":"Session Start","TimeSinceAppStart":1.5,"DedicatedChannel":false},)"
              R"({"Message":"-[A] b","TimeSinceAppStart":1.5,"DedicatedChannel":true}])");
}

TEST_F(TraceTest, RepeatsNothingThatIsToldOnce) {
    Trace::LogOnce("twice");
    Trace::LogOnce("twice");
    // With a second argument that text is the key, so "second" is dropped although its words are
    // new. Without one the message is its own key.
    Trace::LogOnce("first", "same key");
    Trace::LogOnce("second", "same key");
    EXPECT_EQ(PostedMessages(), (Messages{"twice", "first"}));
}

TEST_F(TraceTest, TellsHowLongTheGameWasAway) {
    // A return without a pause before it leaves no message.
    Trace::PauseStatusChanged(false);  // the window came to the front

    Trace::PauseStatusChanged(true);
    clock.Advance(12.34);
    Trace::PauseStatusChanged(false);

    // The flag turns the pause and the return into messages about an ad, and the return clears it.
    GameState::IsBeginningAd = true;
    Trace::PauseStatusChanged(true);
    Trace::PauseStatusChanged(false);
    EXPECT_FALSE(GameState::IsBeginningAd);

    Trace::SetSupressSuspend(true);
    Trace::PauseStatusChanged(true);
    // Suppression ends before the return, yet the return stays silent too, because its pause was
    // never told.
    Trace::SetSupressSuspend(false);
    Trace::PauseStatusChanged(false);

    Trace::PauseStatusChanged(true);
    // After 601 seconds away neither the return nor any later entry is sent.
    clock.Advance(601);
    Trace::PauseStatusChanged(false);
    Trace::Log("after a long pause nobody is traced");

    // The messages leave in several posts, so it waits for three before comparing.
    Messages sent = PostedMessages(3);
    std::ranges::sort(sent);  // posts may overtake each other
    EXPECT_EQ(sent, (Messages{"Ad Finished ", "Ad Starting", "Application Resumed After Being Paused - 12.3s",
                              "Application Suspended", "Application Suspended"}));
}

TEST_F(TraceTest, MayTraceOnlyAPlayersFirstSession) {
    // The mark of a player's first session is kept under the player's id. Resetting it lets the
    // test pass again when it is repeated.
    DevicePreferences::Set("Trace8", -1);
    for (const char* session : {"first", "second"}) {
        // Each call begins a session. The second finds the mark of the first and traces nothing.
        Trace::Configure(65, 8, "1.4.007", Trace::LogModeFirstSessionOnly);
        Trace::Log(session);
    }
    Trace::Configure(65, 7, "1.4.007", Trace::LogModeAlways);
    EXPECT_EQ(PostedMessages(), Messages{"first"});
}

TEST_F(TraceTest, GoesOnAfterARestartCutABatchShort) {
    Trace::Log("lost");
    Trace::Pump();
    // Ends the run while the post is under way. The tracer must not go on waiting for that reply,
    // or "sent" would stay in the queue.
    EndRun();
    Trace::Log("sent");
    Messages sent;
    // "lost" may or may not have arrived, so only "sent" is counted. Every try runs the loop for
    // at least 30 rounds.
    for (int tries = 0; tries < 100 && std::ranges::count(sent, "sent") == 0; ++tries)
        sent = PostedMessages(0);
    EXPECT_EQ(std::ranges::count(sent, "sent"), 1);
}

TEST_F(TraceTest, LeavesAFailingServiceInPeaceForLongerAndLonger) {
    const auto playOn = [&] {  // for 100 seconds
        // 200 frames of half a second make the 100 seconds.
        for (int frame = 0; frame < 200; ++frame) {
            Trace::ErrorLog("Failed to load");
            Trace::Pump();
            clock.Advance(0.5);
            // Steps until no reply is outstanding, so the clock moves on only between requests and
            // the count does not depend on the speed of the machine.
            do Step();
            while (ServiceLocator::Requests->IsAwaitingReply());
        }
        return server.Requests().size();
    };
    status = 503;
    constexpr int Attempts = 4;
    const LogRecorder log;
    const auto failed = playOn();
    // Each batch may be tried four times, so at most 16 requests fit four batches into 100
    // seconds. Steady pauses would let far more through.
    EXPECT_LE(failed, 4 * Attempts);
    EXPECT_TRUE(log.lines.empty()) << "or else the log sink would bring the next batch";
    status = 200;
    const auto recovered = playOn();  // the last pause may take most of this
    // By now the last pause is over, so another 100 seconds must bring more than ten new posts.
    EXPECT_GT(playOn(), recovered + 10);
    Posted(0);  // the rest
}

TEST_F(TraceTest, KeepsOnlyTheLatestEntriesWhileNothingIsSent) {
    // The queue holds 1000 entries and drops the oldest, so 500 to 1499 are left.
    for (int i = 0; i < 1500; ++i) Trace::ErrorLog(std::to_string(i));
    const Messages sent = PostedMessages();
    EXPECT_EQ(sent.size(), 1000u);
    EXPECT_EQ(sent.back(), "1499");
}
