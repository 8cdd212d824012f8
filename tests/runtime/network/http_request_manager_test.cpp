/*
 * Sends requests through HttpRequestManager to servers on loopback and checks both ends: what the
 * server received and what the caller was told. The subjects are the form of a request, retries,
 * redirects, TLS, restarts and the reuse of connections. LocalServer answers from its own threads,
 * while the tests turn the event loop through Step or Await so that replies can be delivered.
 * Pauses that a test measures are passed with a stepped clock, but limits on silence run in real
 * time, so those tests really wait.
 */
#include "runtime/network/http_request_manager.h"

#include <QDeadlineTimer>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <array>
#include <atomic>
#include <filesystem>
#include <functional>
#include <gtest/gtest.h>
#include <latch>

#include "runtime/clock/stepped_clock.h"
#include "runtime/diagnostics/engine_log.h"
#include "runtime/logging/log_recorder.h"
#include "runtime/network/certificate.h"
#include "runtime/network/local_server.h"
#include "runtime/network/storage_url.h"
#include "runtime/network/trusted_authority.h"
#include "runtime/tasks/await.h"

using namespace Zedoza;
using namespace Zedoza::Game;
using namespace std::chrono_literals;
using Services::Storage::SignedUrlAction;

namespace {

void Answer(httplib::Response& response, int status, const std::string& text = "") {
    response.status = status;
    response.set_content(text, "text/plain");
}

void Trust(const Certificate& certificate) {
    // The folder is deleted on return, so the file exists no longer than the call to
    // TrustAuthority.
    const QTemporaryDir folder;
    const auto file = std::filesystem::path(folder.path().toStdString()) / "authority.pem";
    certificate.Save(file);
    TrustAuthority(file);
}

}

TEST(HttpRequestManager, WritesTheQueryInOrder) {
    // With the clock standing still, the value of __cb can be written down in advance.
    const SteppedClock clock;
    const LocalServer server([](const auto&, auto& response) { Answer(response, 200, "hello"); });
    HttpRequestManager requests;

    struct Case {
        const char* path;
        HttpOptions options;
        const char* target;
    };
    // Pairs keep the order in which they were given, Zone before Action. A space becomes +, while
    // &, / and + become %26, %2F and %2B, and ~ stays as it is. A path that already has a query is
    // continued with & instead of a second ?, and __cb comes last.
    for (const Case& c : {
             Case{"/Trace",
                  {.queryParams = {{"Zone", "a b&c"}, {"Action", "1/2+x~"}}},
                  "/Trace?Zone=a+b%26c&Action=1%2F2%2Bx~"},
             Case{"/Trace", {.cacheBust = true}, "/Trace?__cb=639028224000000000"},
             Case{"/Trace?a=b",
                  {.queryParams = {{"c", "d"}}, .cacheBust = true},
                  "/Trace?a=b&c=d&__cb=639028224000000000"},
         }) {
        const HttpResponse response = Await(requests.Get(server.Url(c.path), c.options));

        EXPECT_TRUE(response.success);
        EXPECT_EQ(response.bytes, "hello");
        EXPECT_EQ(server.Requests().back().target, c.target);
    }
}

TEST(HttpRequestManager, ChoosesMethodAndContentTypeByTheBody) {
    const LocalServer server([](const auto&, auto& response) { Answer(response, 200); });
    HttpRequestManager requests;
    const std::string url = server.Url("/Storage");

    struct Case {
        const char* name;
        // A function rather than a task, so that a request is sent when its case is reached and is
        // then the last one the server recorded.
        std::function<QCoro::Task<HttpResponse>()> send;
        const char* method;
        const char* type;
        const char* body;
    };
    // An empty text turns Post into a GET without a type. A content type among the headers
    // replaces the default, in whatever case its name is written. Execute sends a signed Post as
    // PUT, and without an action it reads and drops the body.
    for (const Case& c : {
             Case{"text", [&] { return requests.Post(url, "{\"a\":\"é\"}"); }, "POST", "application/json",
                  "{\"a\":\"é\"}"},
             Case{"bytes", [&] { return requests.PostBytes(url, "\xff"); }, "POST", "application/binary",
                  "\xff"},
             Case{"empty text", [&] { return requests.Post(url, ""); }, "GET", "", ""},
             Case{"own type",
                  [&] { return requests.Post(url, "x", {.headers = {{"content-type", "text/x"}}}); }, "POST",
                  "text/x", "x"},
             Case{"signed write",
                  [&] { return requests.Execute({.action = SignedUrlAction::Post, .fullUrl = url}, "save"); },
                  "PUT", "application/binary", "save"},
             Case{"signed read", [&] { return requests.Execute({.fullUrl = url}, "ignored"); }, "GET", "",
                  ""},
         }) {
        SCOPED_TRACE(c.name);
        Await(c.send());
        // Requests returns a copy of the list, so the entry has to be copied out before that
        // temporary is gone.
        const httplib::Request request = server.Requests().back();
        EXPECT_EQ(request.method, c.method);
        EXPECT_EQ(request.get_header_value("Content-Type"), c.type);
        EXPECT_EQ(request.body, c.body);
    }
}

TEST(HttpRequestManager, RetriesThreeTimesAfterAPauseEach) {
    SteppedClock clock;
    LogRecorder log;
    const LocalServer server([](const auto&, auto& response) { Answer(response, 500, "busy"); });
    HttpRequestManager requests;

    const auto result = Follow(requests.Get(server.Url("/a"), {.retry = true}));
    // The first try and three retries make four requests.
    for (std::size_t attempts = 1; attempts <= 4; ++attempts) {
        // Takes at least 50 steps even when the request has long arrived, so that a retry sent too
        // early would be counted below.
        for (int i = 0; i < 50 || server.Requests().size() < attempts || requests.IsAwaitingReply(); ++i)
            Step();
        EXPECT_EQ(server.Requests().size(), attempts) << "nothing more is sent before the pause is over";
        // Ends the pause, after which the next round sees one more request. After the fourth there
        // is none to come, and the result is ready.
        clock.Advance(0.2);
    }

    ASSERT_TRUE(*result);
    EXPECT_FALSE((*result)->success);
    EXPECT_EQ((*result)->statusCode, 500);
    const std::string url = server.Url("/a");
    // The number after the dash counts the retries made so far, from 0 to 2. The closing error
    // counts the three retries, not the four requests, and leaves out the text of the reply.
    EXPECT_EQ(log.lines, (std::vector<LogRecorder::Line>{
                             {LogLevel::Warn, "Retrying " + url + " - 0 500 busy"},
                             {LogLevel::Warn, "Retrying " + url + " - 1 500 busy"},
                             {LogLevel::Warn, "Retrying " + url + " - 2 500 busy"},
                             {LogLevel::Error, "Failed to load " + url + " after 3 attempts: 500"}}));
}

TEST(HttpRequestManager, OnlyACompleteReplyThatTellsOfSuccessIsOne) {
    const LocalServer server([](const httplib::Request& request, httplib::Response& response) {
        if (request.path == "/cut") {
            // Promises 100 bytes, writes 4 and then fails at offset 4, so the connection ends in
            // the middle of the body.
            response.set_content_provider(100, "text/plain", [](std::size_t offset, std::size_t, auto& sink) {
                return offset == 0 && sink.write("half", 4);
            });
        } else if (request.path == "/stalled") {
            std::this_thread::sleep_for(600ms);
        } else if (request.path == "/long") {
            Answer(response, 200, std::string(1001, 'x'));
        } else {
            // The path names the status: "/403" is answered with 403. The 1000 bytes are just
            // within the limit set below, while the 1001 of /long exceed it by one.
            Answer(response, std::stoi(request.path.substr(1)), std::string(1000, 'x'));
        }
    });
    HttpRequestManager requests({.replyLength = 1000});

    struct Case {
        const char* path;
        bool fourOhThreeIsFine;
        bool success;
        // False where the reply does not count as an answer from the server itself: a body cut
        // short, or a 502 or 504. A refusal such as 403 or 503, and even a reply that is too long,
        // does count.
        bool isAnswered = true;
    };
    for (const Case& c : {Case{"/200", false, true}, Case{"/201", false, true}, Case{"/204", false, true},
                          Case{"/cut", false, false, false}, Case{"/long", false, false},
                          Case{"/403", false, false}, Case{"/403", true, true}, Case{"/404", true, false},
                          Case{"/502", false, false, false}, Case{"/503", false, false},
                          Case{"/504", false, false, false}}) {
        SCOPED_TRACE(c.path);
        const HttpResponse response =
            Await(requests.Get(server.Url(c.path), {.fourOhThreeIsFine = c.fourOhThreeIsFine}));
        EXPECT_EQ(response.success, c.success) << response.error;
        EXPECT_EQ(requests.WasLastAnswered(), c.isAnswered);
    }
    // The server sleeps for 600 ms, three times the silence allowed. This manager is a separate
    // one, so WasLastAnswered below speaks of the refused connection alone.
    EXPECT_FALSE(Await(HttpRequestManager({.silence = 200ms}).Get(server.Url("/stalled"))).success);
    EXPECT_FALSE(Await(requests.Get("http://127.0.0.1:1/nobody")).success);
    EXPECT_FALSE(requests.WasLastAnswered());
    // A file URL names no server, so Put must fail here rather than write to the disk.
    EXPECT_FALSE(Await(requests.Put("file:///tmp/not-for-servers", "x")).success);
}

TEST(HttpRequestManager, CredentialsNeverReachALogOrAnError) {
    const LocalServer server([](const auto&, auto& response) { Answer(response, 403, "token-7"); });
    HttpRequestManager requests;
    const std::string signedUrl = server.Url("/Saves/1?signature=s3cret");

    LogRecorder log;
    // All three requests start while the array is built, and their retries overlap; the loop then
    // collects them in turn.
    for (QCoro::Task<HttpResponse>& sent :
         std::array{requests.Execute({.action = SignedUrlAction::Post, .fullUrl = signedUrl}, "data"),
                    requests.Get(signedUrl, {.retry = true}),
                    requests.Post(server.Url("/Identity"), "{}", {.retry = true, .isPrivate = true})})
        EXPECT_EQ(Await(std::move(sent)).error.find("s3cret"), std::string::npos);

    // Three requests with three warnings and one error each make 12, which also proves that the
    // searches below have something to look through.
    EXPECT_EQ(log.lines.size(), 12u);
    for (const auto& [level, message] : log.lines) {
        EXPECT_EQ(message.find("s3cret"), std::string::npos) << message;
        // The reply's own text must stay out of the log too, be it for a signed URL or for a
        // request marked private.
        EXPECT_EQ(message.find("token-7"), std::string::npos) << message;
    }
}

TEST(HttpRequestManager, ARestartEndsRequestsUnderWay) {
    // Holds the handler back, so that no reply can come before the run has ended. It is declared
    // before the server, whose thread waits on it and is joined first.
    std::latch restart(1);
    const LocalServer server([&](const auto&, auto&) { restart.wait(); });
    auto requests = std::make_unique<HttpRequestManager>();
    std::string outcome;
    const auto wait = [](QCoro::Task<HttpResponse> task, std::string& outcome) -> QCoro::Task<> {
        try {
            co_await task;
            outcome = "answered";
        } catch (const RunEnded&) {
            outcome = "ended";
        }
    };
    wait(requests->Get(server.Url("/")), outcome);
    // Gives the request time to leave before the run ends.
    for (int i = 0; i < 20; ++i) Step();

    EndRun();
    requests.reset();
    // Released only after the manager is gone, so the reply comes late. Without this the server's
    // destructor would wait forever for its handler.
    restart.count_down();
    // At least 200 ms in which a late reply could arrive and do harm.
    for (int i = 0; i < 200; ++i) Step();

    EXPECT_EQ(outcome, "ended");
}

TEST(HttpRequestManager, ARequestThatARestartEndsHearsOfNoFailure) {
    const Certificate certificate;
    const LocalServer server([](const auto&, auto&) {}, std::make_unique<httplib::SSLServer>(
                                                            certificate.x509.get(), certificate.key.get()));
    const EngineLog engineLog;
    std::vector<std::string> complaints;
    const auto listening =
        EngineLog::OnError.Subscribe([&](const EngineError& error) { complaints.push_back(error.text); });

    const auto sent = Follow(HttpRequestManager().Get(server.Url("/", "https")));
    std::this_thread::sleep_for(50ms);  // in which the network's thread asks us whether to trust the server

    // This thread has not turned its event loop since the request was sent, so a question from the
    // network's thread is still waiting. Step delivers it after the run is over, and it must not
    // turn into an error then.
    EndRun();
    std::this_thread::sleep_for(20ms);  // in which it gives up
    Step();
    EXPECT_EQ(complaints, std::vector<std::string>());
}

TEST(HttpRequestManager, ARequestOutlivesItsManager) {
    const LocalServer server([](const auto&, auto& response) { Answer(response, 200); });
    // The manager is a temporary that is destroyed at the end of this statement, while the task
    // goes on.
    QCoro::Task<HttpResponse> sent = HttpRequestManager().Get(server.Url("/"));
    EXPECT_TRUE(Await(std::move(sent)).success);
    // One more turn carries out deferred deletions, which must not need the manager either.
    Step();
}

TEST(HttpRequestManager, TalksOnlyToServersThatATrustedAuthorityVouchesFor) {
    const Certificate certificate;
    const LocalServer server(
        [](const auto&, auto& response) { Answer(response, 200); },
        std::make_unique<httplib::SSLServer>(certificate.x509.get(), certificate.key.get()));

    const LogRecorder log;
    // Retrying is what brings the reason into the log, where the next check looks for it.
    EXPECT_FALSE(Await(HttpRequestManager().Get(server.Url("/", "https"), {.retry = true})).success);
    EXPECT_NE(log.lines.back().message.find("The certificate is self-signed"), std::string::npos)
        << log.lines.back().message;
    Trust(certificate);
    // Server and certificate are the same as before, so the trust given in between is what makes
    // the difference.
    const HttpResponse response = Await(HttpRequestManager().Get(server.Url("/", "https")));
    EXPECT_TRUE(response.success) << response.error;
}

TEST(HttpRequestManager, ChoosesHttp1WhereTheServerWouldRatherSpeakHttp2) {
    const Certificate certificate;
    Trust(certificate);
    auto proxy = std::make_unique<httplib::SSLServer>(certificate.x509.get(), certificate.key.get());
    SSL_CTX_set_alpn_select_cb(
        proxy->ssl_context(),
        [](SSL*, const unsigned char** chosen, unsigned char* length, const unsigned char* known,
           unsigned int knownLength, void*) {
            // In this format the length of a name goes before it: 2 for h2, 8 for http/1.1. The
            // terminating zero of the literal is no part of the list, hence the - 1 below.
            static constexpr unsigned char Offered[] = "\x02h2\x08http/1.1";
            // Picks the first name in the server's list that the client knows too. A client that
            // offered h2 would therefore get it, and could not talk to this server, which speaks
            // HTTP/1.
            const int outcome = SSL_select_next_proto(const_cast<unsigned char**>(chosen), length, Offered,
                                                      sizeof(Offered) - 1, known, knownLength);
            // Without a common name the handshake goes on as if nothing had been negotiated.
            return outcome == OPENSSL_NPN_NEGOTIATED ? SSL_TLSEXT_ERR_OK : SSL_TLSEXT_ERR_NOACK;
        },
        nullptr);
    const LocalServer server(
        [](const httplib::Request& request, httplib::Response& response) {
            if (request.path == "/old") response.set_redirect("/new", 308);
        },
        std::move(proxy));

    const HttpResponse response = Await(HttpRequestManager().Get(server.Url("/old", "https")));
    EXPECT_TRUE(response.success) << response.error;
    // The redirect and its target, over two connections, since LocalServer closes each after one
    // request.
    EXPECT_EQ(server.Requests().size(), 2);
}

TEST(HttpRequestManager, WritesNothingWhereARedirectOnlyReads) {
    const LocalServer server([](const httplib::Request& request, httplib::Response& response) {
        if (request.path == "/page") return Answer(response, 200, "We'll be back soon");
        // The path gives the status again, so "/302" is a redirect with 302, and all of them lead
        // to /page.
        Answer(response, std::stoi(request.path.substr(1)));
        response.set_header("Location", "/page");
    });
    HttpRequestManager requests;
    EXPECT_TRUE(Await(requests.Get(server.Url("/302"))).success);
    // After a 302 or 303 the new request is a GET without a body. The 200 from /page would then
    // look like a stored save although nothing was written, so the write has to fail.
    EXPECT_FALSE(Await(requests.Put(server.Url("/302"), "a save")).success);
    EXPECT_FALSE(Await(requests.PostBytes(server.Url("/303"), "a picture")).success);

    // A 307 keeps method and body, so the data does arrive at /page.
    EXPECT_TRUE(Await(requests.Put(server.Url("/307"), "a save")).success) << "the store has moved";
    EXPECT_EQ(server.Requests().back().method, "PUT");
    EXPECT_EQ(server.Requests().back().body, "a save");
}

TEST(HttpRequestManager, GivesUpOnASilentServerButNotOnASlowOneAfterARedirect) {
    const LocalServer server([](const httplib::Request& request, httplib::Response& response) {
        if (request.path == "/silent") return std::this_thread::sleep_for(1500ms);
        // Cuts off "/old", so "/old/slow" leads to "/slow".
        if (request.path != "/slow") return response.set_redirect(request.path.substr(4), 308);
        // Three bytes at 400 ms each take 1.2 seconds, longer than the silence of 1 second allowed
        // below, but no single gap comes near it. The 1.5 seconds of /silent exceed it in one
        // piece.
        response.set_content_provider(3, "text/plain", [](std::size_t, std::size_t, httplib::DataSink& sink) {
            std::this_thread::sleep_for(400ms);
            return sink.write("x", 1);
        });
    });
    HttpRequestManager requests({.silence = 1s});
    EXPECT_TRUE(Await(requests.Get(server.Url("/old/slow"))).success);
    EXPECT_FALSE(Await(requests.Get(server.Url("/old/silent"))).success);
    EXPECT_FALSE(requests.WasLastAnswered()) << "a redirect is no answer";
}

TEST(HttpRequestManager, NeverStandsStillWhenItGivesUpOnAServerThatHasJustGreeted) {
    const Certificate certificate;
    auto slow = std::make_unique<httplib::SSLServer>(certificate.x509.get(), certificate.key.get());
    // The callback runs during the handshake and holds it up for 20 ms.
    SSL_CTX_set_cert_cb(
        slow->ssl_context(),
        [](SSL*, void*) {
            std::this_thread::sleep_for(20ms);
            return 1;
        },
        nullptr);
    const LocalServer server([](const auto&, auto&) {}, std::move(slow));
    for (int round = 0; round < 30; ++round) {
        // Thirty rounds go three times through limits of 20 to 29 ms, so that giving up falls just
        // before, during or just after the end of the handshake.
        HttpRequestManager requests({.silence = 20ms + round % 10 * 1ms});
        const auto start = std::chrono::steady_clock::now();
        Await(requests.Get(server.Url("/", "https")));
        ASSERT_LT(std::chrono::steady_clock::now() - start, 4s);
    }
}

TEST(HttpRequestManager, ConnectsAnewAfterAServerThatNeverGreeted) {
    const Certificate certificate;
    Trust(certificate);
    // The number of handshakes that are still to hang. It is atomic because the server's threads
    // count it down, and declared before the server so that it outlives them.
    std::atomic_int hanging = 2;
    auto hung = std::make_unique<httplib::SSLServer>(certificate.x509.get(), certificate.key.get());
    SSL_CTX_set_cert_cb(
        hung->ssl_context(),
        [](SSL*, void* hanging) {
            // Compares the value before the decrement: 2 and 1 hang for 3 seconds, well past the
            // silence of 1 second, and from 0 on the handshake goes ahead.
            if ((*static_cast<std::atomic_int*>(hanging))-- > 0) std::this_thread::sleep_for(3s);
            return 1;
        },
        &hanging);
    const LocalServer server([](const auto&, auto& response) { Answer(response, 200); }, std::move(hung));
    HttpRequestManager requests({.silence = 1s});
    const auto ask = [&] { return requests.Get(server.Url("/", "https")); };
    const auto first = Follow(ask());
    // Sets the second request 300 ms behind the first, so it is still waiting when the first gives
    // up.
    for (const QDeadlineTimer pause(300); !pause.hasExpired();) Step();
    const auto second = Follow(ask());  // in a game there is always one that still waits
    while (!*first) Step();
    EXPECT_FALSE((*first)->success);
    // Must get a connection of its own, the third, instead of joining the second request in
    // waiting for a handshake that hangs.
    EXPECT_TRUE(Await(ask()).success);
    while (!*second) Step();
}

TEST(HttpRequestManager, WaitsOnceAfterAChangeOfNetworkHoweverManyConnectionsItHad) {
    // Post sends an empty body as GET and the other as POST, so both methods are tried.
    for (const std::string body : {"", "a save"}) {
        std::vector<QTcpSocket*> asking;
        std::size_t answeredTogether = 3;  // or one connection could serve two of the first requests
        // Lives in the test's own thread and so answers only while the event loop turns.
        QTcpServer server;                 // whose connections fall silent after one reply each
        QObject::connect(&server, &QTcpServer::newConnection, [&] {
            QTcpSocket* const socket = server.nextPendingConnection();
            // Each connection has its own isCut, which mutable lets the handler change from one
            // call to the next.
            QObject::connect(socket, &QTcpSocket::readyRead, [&, socket, isCut = false]() mutable {
                if (std::exchange(isCut, true)) return;
                asking.push_back(socket);
                if (asking.size() < answeredTogether) return;
                // From now on a new connection is answered at once, without waiting for two
                // others.
                answeredTogether = 1;
                for (QTcpSocket* each : std::exchange(asking, {}))
                    each->write("HTTP/1.1 204 No Content\r\n\r\n");
            });
        });
        ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
        HttpRequestManager requests({.silence = 300ms});
        const auto ask = [&] { return requests.Post(Text("http://127.0.0.1:", server.serverPort()), body); };

        const std::array first = {Follow(ask()), Follow(ask()), Follow(ask())};
        for (const auto& response : first) {
            while (!response->has_value()) QCoreApplication::processEvents();
            EXPECT_TRUE((*response)->success);
        }
        // Goes out on one of the three old connections, which takes the request and stays silent
        // until the 300 ms are over.
        EXPECT_FALSE(Await(ask()).success);
        // Two more silent connections may be left. Trying them one by one would fail again, so the
        // first failure has to rule out all of them.
        EXPECT_TRUE(Await(ask()).success);
    }
}

TEST(HttpRequestManager, ConnectsAnewWhereTheOldConnectionMayLeadNowhere) {
    SteppedClock clock;
    int connections = 0;
    QTcpServer server;  // keeps its connections
    QObject::connect(&server, &QTcpServer::newConnection, [&] {
        ++connections;
        QTcpSocket* const socket = server.nextPendingConnection();
        QObject::connect(socket, &QTcpSocket::readyRead, [socket] {
            // Takes a request to arrive in one piece. The Content-Length of 0 ends the reply while
            // the connection stays open for the next one.
            const bool isGood = socket->readAll().startsWith("GET /good");
            socket->write(Text("HTTP/1.1 ", isGood ? 200 : 502, "\r\nContent-Length: 0\r\n\r\n").c_str());
        });
    });
    ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
    HttpRequestManager requests;
    const auto ask = [&](const char* path) {
        return Await(requests.Get(Text("http://127.0.0.1:", server.serverPort(), path))).success;
    };
    // Opens the connection that the first case finds. Each case in turn ends with a good request
    // and so leaves an open connection to the next.
    ASSERT_TRUE(ask("/good"));

    struct Case {
        const char* name;
        std::function<void()> happens;
        int newConnections;
    };
    // Sixty idle seconds keep the connection and 61 do not. A 502 arrives over the connection and
    // so shows that it works, while a refusal, even from another port, makes the next request
    // connect anew.
    for (const Case& c : {
             Case{"a minute's pause", [&] { clock.Advance(60); }, 0},
             Case{"a longer one", [&] { clock.Advance(61); }, 1},
             Case{"a proxy without its server", [&] { EXPECT_FALSE(ask("/bad")); }, 0},
             Case{"a refused connection",
                  [&] { EXPECT_FALSE(Await(requests.Get("http://127.0.0.1:1/nobody")).success); }, 1},
         }) {
        SCOPED_TRACE(c.name);
        const int before = connections;
        c.happens();
        EXPECT_TRUE(ask("/good"));
        EXPECT_EQ(connections - before, c.newConnections);
    }
}
