/*
 * Drives the chat client over a real TLS socket while the test plays the server: it takes the
 * client's frames from a queue in the order they came and sends scripted answers. Timeouts and
 * reconnections follow the game's clock, which Pass moves, so long waits cost no real time. Take
 * expects the very next frame to have a given type, so any frame the client shouldn't have sent
 * makes a later Take fail. Settle ends an exchange by making sure that both sides have caught up.
 */
#include <QPointer>
#include <QWebSocket>
#include <QWebSocketServer>
#include <deque>

#include "common/texts/qt_text.h"
#include "runtime/device/device_preferences.h"
#include "runtime/network/trusted_authority.h"
#include "sandbox/chat/socket_server.h"
#include "sandbox/core/certificates.h"
#include "schema/content/localization.pb.h"
#include "services/social/chat/chat_manager.h"
#include "services/social/scripted_service_test.h"

using namespace Zedoza;
using namespace Zedoza::Services::Social;

// The test is the chat server, at the other end of a real socket.
class Chat : public ScriptedServiceTest {
protected:
    Chat() {
        DevicePreferences::Open({});
        chatServer.setSslConfiguration(Tls());
        // Has to listen before Begin, which puts the port into the address given to the client.
        chatServer.listen(QHostAddress::LocalHost);
        QObject::connect(&chatServer, &QWebSocketServer::newConnection, [this] {
            socket = chatServer.nextPendingConnection();
            // Qt leaves a pending connection to its caller, so the server is made its parent and
            // destroys it. After a reconnection, socket is the newest connection, while the frames
            // of all connections go into the same queue.
            socket->setParent(&chatServer);
            QObject::connect(socket, &QWebSocket::textMessageReceived, [this](const QString& frame) {
                frames.push_back(ParseJson(frame.toStdString()));
            });
        });
        Begin();
    }

    // One for all tests, since a program can't take back its trust.
    static QSslConfiguration Tls() {
        // Static, so the certificate files stay on disk until the program ends.
        static const QTemporaryDir folder;
        static const QSslConfiguration tls = [] {
            const auto certificates = Sandbox::PrepareCertificates(folder.path().toStdString());
            TrustAuthority(certificates.authority.string());
            return Sandbox::ServerTls(certificates.server);
        }();
        return tls;
    }

    // A further call within a test acts as the next run of the game, with the same server and
    // device.
    void Begin(const char* scheme = "wss") {
        Start(Welcome({{"Chat",
                        {{"ChatUrl", Text(scheme, "://127.0.0.1:", chatServer.serverPort(), "/")},
                         {"Enabled", true},
                         {"Rooms", Json::array({membership})}}}}));
    }

    ChatManager& Client() const { return *social->Chat(); }
    std::shared_ptr<ChatRoom> Room() const { return Client().GetFirstRoomByType(ChatRoomType::Team); }

    void BreakTheLine() {
        // Aborting skips the closing handshake, so the client sees a broken line and not an
        // orderly end.
        socket->abort();
        WaitUntil([&] { return !Client().IsConnected(); });
    }

    // One frame of the game, that much later.
    void Pass(double seconds) {
        game.clock.Advance(seconds);
        AdvanceFrame();
        Game::UpdateManager::Update();
    }

    // Removes the oldest frame even if its type is wrong, and reports that as a failure without
    // ending the test.
    Json Take(const char* commandType) {
        WaitUntil([&] { return !frames.empty(); });
        Json frame = frames.front();
        frames.pop_front();
        EXPECT_EQ(frame["CommandType"], commandType);
        return frame;
    }

    static Json PayloadOf(const Json& frame) { return ParseJson(frame["Payload"].get<std::string>()); }

    // The payload is JSON text inside the JSON frame. An answer repeats the RequestId of its
    // request so that the client can match the two; news that nobody asked for has an empty one.
    static Json Frame(const char* messageType, const std::string& payload, const Json& request = {}) {
        return {{"RequestId", request.is_null() ? "" : request["RequestId"]},
                {"MessageType", messageType},
                {"Payload", payload}};
    }
    void Send(const char* messageType, const Json& payload, const Json& request = {}) {
        socket->sendTextMessage(ToQt(Frame(messageType, payload.dump(), request).dump()));
    }

    // Until the client has read all that was sent.
    void Settle() {
        // Frames keep their order on the socket, so once this request is answered, everything sent
        // before it has been read. Take also demands that the request is the next frame in the
        // queue, which proves that the client has sent nothing else meanwhile.
        const auto answer = Follow(Client().DoPresenceSubscribe({}));
        Send("PresenceResponse", {{"OnlineUsers", Json::array()}, {"OfflineUsers", Json::array()}},
             Take("RegisterForPresence"));
        WaitUntil([&] { return answer->has_value(); });
    }

    // The id is also the text, so Texts() shows at once which messages are there and in what
    // order.
    static Json Message(const char* id) {
        return {{"UniqueId", id},   {"MessageType", "UserMessage"},
                {"SentBy", 8},      {"SentOn", 100},
                {"RoomId", "owls"}, {"Language", "EN"},
                {"Text", id}};
    }
    static Json Joined(const std::vector<Json>& history) {
        return {{"Successful", true},
                {"RoomId", "owls"},
                {"RoomType", "Team"},
                {"OtherPlayers", Json::array({{{"PlayerId", 8}}})},
                {"History", history}};
    }
    void LetIn(const std::vector<Json>& history = {}) {
        Send("RoomJoinResult", Joined(history), Take("JoinRoom"));
        Settle();
    }

    std::string Texts() const {
        std::string texts;
        for (const ChatMessage& message : Room()->LoadedMessages()) texts += message.text;
        return texts;
    }

    const Json membership = {{"RoomId", "owls"},
                             {"MaxHistory", 50},
                             {"Signature", "roomsecret"},
                             {"RoomType", "Team"},
                             {"Language", "EN"}};
    std::deque<Json> frames;
    QPointer<QWebSocket> socket;
    // Declared last and therefore destroyed first, together with its sockets, while the members
    // used by their handlers still exist.
    QWebSocketServer chatServer{"", QWebSocketServer::SecureMode};
};

TEST_F(Chat, ShowsEachMessageOnceWheneverItComes) {
    const Json join = Take("JoinRoom");
    EXPECT_EQ(socket->requestUrl().toString(QUrl::RemoveScheme | QUrl::RemoveAuthority),
              "/ws?token=gamesecret");
    Send("NewMessage", Message("b"));
    Send("NewMessage", Message("c"));
    // The history overlaps with what came before it: "b" is in both, and "a" belongs in front. "c"
    // is then sent again and must not show twice.
    Send("RoomJoinResult", Joined({Message("a"), Message("b")}), join);
    Send("NewMessage", Message("c"));
    Send("NewMessage", Message("d"));
    Settle();
    EXPECT_EQ(Texts(), "abcd");

    const auto oldRoom = Room();
    BreakTheLine();
    // Written while the line is down, so both have to wait, in order, until the room is joined
    // again.
    Room()->SendUserMessage("first ü");
    Room()->SendUserMessage("second");
    Pass(0.01);
    const Json secondJoin = Take("JoinRoom");
    Send("NewMessage", Message("e"));  // the history won't have it
    Send("RoomJoinResult", Joined({Message("c"), Message("d")}), secondJoin);
    EXPECT_EQ(PayloadOf(Take("PostUserMessage"))["Text"], "first ü");
    EXPECT_EQ(PayloadOf(Take("PostUserMessage"))["Text"], "second");
    Settle();
    EXPECT_NE(Room(), oldRoom);
    // The new room starts from the new history, so "a" and "b" are gone. The two posts don't show
    // either, as the server hasn't sent them back.
    EXPECT_EQ(Texts(), "cde");
    EXPECT_TRUE(HasLogged("Socket was closed unexpectedly 1006"));
    // The token "gamesecret" and the signature "roomsecret" both contain this word, so one search
    // covers both.
    EXPECT_FALSE(HasLogged("secret"));
}

TEST_F(Chat, PingsEveryNinetySecondsAndGivesARequestTen) {
    LetIn();
    Pass(0.5);
    const Json ping = Take("Ping");
    Pass(0.25);
    Send("Pong", {{"CCU", 12}}, ping);
    // Runs a frame without moving the clock, so the latency stays at 0.25 seconds.
    Pass(0);
    Settle();
    EXPECT_EQ(Client().LastCCUCount(), 12);
    EXPECT_EQ(Client().LastLatencyReading(), FromSeconds(0.25));

    // Counted from LetIn, the first ping left at 0.5. This leads to 89.75, just before the next
    // one is due at 90.5, so the presence request goes out first.
    Pass(89);
    const auto presence = Follow(Client().DoPresenceSubscribe({8}));
    Take("RegisterForPresence");
    Pass(1);
    Take("Ping");
    Pass(8.5);
    // The request is now 9.5 seconds old; half a second later it reaches ten and ends without a
    // result. The ping, sent a second after it, runs out a second later.
    EXPECT_FALSE(presence->has_value());
    Pass(0.5);
    ASSERT_TRUE(presence->has_value());
    EXPECT_FALSE(presence->value());
    Pass(1);
    EXPECT_TRUE(HasLogged("Ping timed out after 10000 ms"));
}

TEST_F(Chat, WhatIsWrittenOnASilentLineArrivesOverTheNextOne) {
    LetIn();
    Pass(0.5);
    Send("Pong", {{"CCU", 1}}, Take("Ping"));
    Settle();
    Room()->SendUserMessage("lost");
    Room()->SendUserMessage("arrived");
    const Json lost = PayloadOf(Take("PostUserMessage")), arrived = PayloadOf(Take("PostUserMessage"));
    // With two posts still unconfirmed the client pings again after half a second instead of
    // ninety.
    Pass(0.5);
    Take("Ping");  // and no pong
    Pass(10);
    const auto message = [](const Json& post) {
        return Message(post["UniqueId"].get_ref<const std::string&>().c_str());
    };
    // The history of the new connection contains "arrived", so only "lost" is posted again. Its
    // payload is unchanged, UniqueId included, so a message that did get through could still be
    // recognised.
    Send("RoomJoinResult", Joined({message(arrived)}), Take("JoinRoom"));
    EXPECT_EQ(PayloadOf(Take("PostUserMessage")), lost);
    Send("NewMessage", message(lost));
    Settle();

    BreakTheLine();
    Pass(10.1);
    LetIn();  // and has nothing left to post
}

TEST_F(Chat, GivesUpOnASilentHostSoonButTheNextTimeWaitsForItsSecondAddress) {
    // The second round shows that a successful connection makes the client impatient again, as it
    // was at first.
    for (int round = 0; round < 2; ++round) {
        LetIn();
        BreakTheLine();
        chatServer.pauseAccepting();  // the system still takes the connection, but nobody shakes hands
        Pass(10.1);
        EXPECT_EQ(Client().SocketStatus(), "Connecting");
        Pass(10.1);
        EXPECT_EQ(Client().SocketStatus(), "Disconnected");
        Pass(30);
        // The attempt must survive these 31 seconds, because LetIn follows without another Pass.
        Pass(31);  // Qt would ask the second one by now
        chatServer.resumeAccepting();
    }
    LetIn();
}

TEST_F(Chat, WhatIsWrittenInVainIsPostedByTheNextRun) {
    LetIn();
    BreakTheLine();
    Room()->SendUserMessage("ü, later");
    // The new run has to find the unsent message on the device. Once the server sends it back it
    // counts as delivered, and the run after that posts nothing.
    Begin();
    Send("RoomJoinResult", Joined({}), Take("JoinRoom"));
    const Json post = PayloadOf(Take("PostUserMessage"));
    EXPECT_EQ(post["Text"], "ü, later");
    Send("NewMessage", Message(post["UniqueId"].get_ref<const std::string&>().c_str()));
    Settle();
    Begin();
    LetIn();  // and has nothing left to post
}

TEST_F(Chat, ARoomIsJoinedAnewUntilThisConnectionIsLetIn) {
    LetIn({Message("a")});
    const auto granted = ChatRoomMembership::Parse(membership);
    BreakTheLine();
    Client().LeaveChatRoom("owls");
    Client().JoinRoomIfRequired(*granted);  // back in the team, with the line still down
    Pass(0.1);
    // Leaving and joining while the line was down must lead to a single join. This one is refused,
    // so no room may be left over from the earlier connection.
    Send("RoomJoinResult", {{"Successful", false}, {"RoomId", "owls"}, {"RoomType", "Team"}},
         Take("JoinRoom"));
    Settle();
    EXPECT_FALSE(Room());

    Client().JoinRoomIfRequired(*granted);
    const Json join = Take("JoinRoom");
    // Longer than the ten seconds a request may take, so the client has given up on the join when
    // the answer comes. The answer still has to open the room.
    Pass(11);
    Take("Ping");
    Send("RoomJoinResult", Joined({Message("a"), Message("b")}), join);  // later than anybody waits
    Settle();
    ASSERT_TRUE(Room());
    EXPECT_EQ(Texts(), "ab");
    Client().JoinRoomIfRequired(*granted);
    Settle();  // with no join before it
}

TEST_F(Chat, TellsOfARenewedConnectionOnceItsRoomsAreJoined) {
    int renewals = 0;
    const auto renewed = Client().OnConnectionRenewed.Subscribe([&] {
        ++renewals;
        // The room is already joined when the event is raised, so this must not send another join.
        Client().JoinRoomIfRequired(*ChatRoomMembership::Parse(membership));  // as news of the team ask
    });
    LetIn();
    EXPECT_EQ(renewals, 0);
    BreakTheLine();
    Pass(0.1);
    LetIn();
    EXPECT_EQ(renewals, 1);
    Settle();  // with no second join before it
}

TEST_F(Chat, TriesAFailingServerMoreAndMoreSeldom) {
    LetIn();
    // The system chose this port. The client only knows the address with it, so the server has to
    // come back on the same one.
    const quint16 port = chatServer.serverPort();
    // An orderly close, which must not be logged as unexpected, unlike the failed attempt further
    // down.
    socket->close();
    chatServer.pauseAccepting();
    const auto waitForTheEnd = [&] { WaitUntil([&] { return Client().SocketStatus() == "Disconnected"; }); };
    waitForTheEnd();
    EXPECT_FALSE(HasLogged("unexpectedly"));

    chatServer.close();
    Pass(1);
    waitForTheEnd();
    EXPECT_TRUE(HasLogged("unexpectedly 1006"));
    ASSERT_TRUE(chatServer.listen(QHostAddress::LocalHost, port));
    // After repeated failures the wait is longer than 20 seconds, but an attempt must come by 30.
    Pass(20);
    EXPECT_EQ(Client().SocketStatus(), "Disconnected");
    Pass(10);  // some devices wait longer than others
    LetIn({Message("a")});
    EXPECT_EQ(Texts(), "a");
}

TEST_F(Chat, TellsOfPresenceOnlyWhenItChangesAndForgetsARoomAfterAKick) {
    LetIn();
    std::string heard;
    const auto outside = Client().OnPresenceChanged.Subscribe(
        [&](std::int64_t id, bool isOnline) { heard += Text(id, isOnline ? " on, " : " off, "); });
    const auto inside = Room()->OnPresenceChanged.Subscribe([&](const TeamPresenceUpdate& update) {
        heard += Text(update.playerId, update.hasJoined ? " in, " : " out, ");
    });
    const auto left = Client().OnChatRoomLeft.Subscribe([&](const auto& room) { heard += room->RoomId(); });

    // Each state is sent twice, and only the first of each pair is told. An empty RoomId goes to
    // the client's own event, "owls" to the room's, and "larks", which was never joined, to
    // neither.
    for (const char* room : {"", "owls", "larks"})
        for (const bool hasJoined : {false, false, true, true})
            Send("PresenceUpdate", {{"PlayerId", 8}, {"Joined", hasJoined}, {"RoomId", room}});
    Send("KickedFromRoom", {{"RoomId", "owls"}});
    // The kick has already ended the membership, so this second notice must not report the room as
    // left again.
    Send("LeaveRoomResult", {{"RoomId", "owls"}});
    Settle();
    EXPECT_EQ(heard, "8 off, 8 on, 8 out, 8 in, owls");

    BreakTheLine();
    Pass(1);
    Settle();  // with no join before it
}

TEST_F(Chat, TellsItsTokenOnlyToASecureServer) {
    // Without TLS the token in the address could be read on the way, so chat stays off altogether.
    Begin("ws");
    EXPECT_FALSE(Client().Enabled());
    EXPECT_TRUE(HasLogged("its address is not secure"));
}

TEST_F(Chat, TranslatesACannedMessageForItsReader) {
    LetIn();
    schema::LocalizationBlob blob;
    blob.mutable_key()->set_key("thanks");
    Room()->SendLocalizedTypedUserMessage(blob, ChatMessageSubType::PurchaseExtraTeamEventScores);
    const Json sent = ParseJson(Take("PostUserLocalizedTypedMessage")["Payload"].get<std::string>());

    // The first message shows its localized key and not the text "danke". The blob of the second
    // can't be read, so its plain text "!" is shown instead.
    for (const auto& [id, locBlob] :
         {std::pair<const char*, Json>{"danke", sent["LocBlob"]}, {"!", R"({"key": 5})"}}) {
        Json message = Message(id);
        message.update({{"MessageType", "UserLocalizedTypedMessage"},
                        {"MessageSubType", sent["MessageSubType"]},
                        {"LocBlob", locBlob}});
        Send("NewMessage", message);
    }
    Settle();
    EXPECT_EQ(Texts(), "thanks!");
    EXPECT_EQ(Room()->LoadedMessages()[0].messageSubType, ChatMessageSubType::PurchaseExtraTeamEventScores);
}

TEST_F(Chat, GoesOnAfterFramesThatAreCutMistypedOrScrambled) {
    LetIn();
    Json canned = Message("b");
    canned.update(
        {{"MessageType", "6"}, {"MessageSubType", "None"}, {"LocBlob", R"({"key":{"sheet":99,"key":"k"}})"}});
    Json update = Message("c");
    update.update({{"MessageType", "DataUpdate"}, {"Subject", "TeamRequest"}, {"GameMetaData", "{}"}});
    const std::pair<const char*, Json> payloads[] = {
        {"NewMessage", Message("a")},
        {"NewMessage", canned},
        {"NewMessage", update},
        {"RoomJoinResult", Joined({Message("a"), canned})},
        {"PresenceUpdate", {{"PlayerId", 8}, {"Joined", true}, {"RoomId", "owls"}}},
        {"PresenceResponse", {{"OnlineUsers", {8, 9}}, {"OfflineUsers", {9, 10}}}},
        {"KickedFromRoom", {{"RoomId", "larks"}}},
    };
    // A fixed seed makes each run send the same damaged frames, so a failure can be repeated.
    std::mt19937 dice(13);
    for (int round = 0; round < 2000; ++round) {
        const auto& [type, payload] = payloads[round % std::size(payloads)];
        const std::string frame =
            dice() % 3 == 0
                ? Spoil(Frame(type, payload.dump()), dice)
                : Frame(type, Spoil(payload, dice)).dump(-1, ' ', false, Json::error_handler_t::replace);
        // Sent as binary because a text message goes through QString, which would alter invalid
        // UTF-8.
        socket->sendBinaryMessage(QByteArray::fromStdString(frame));
    }
    // Nested this deeply, the brackets would exhaust the stack of a parser that recurses without a
    // limit.
    socket->sendTextMessage(QString(100'000, '['));
    Send("NewMessage", Message("the end"));
    Settle();
    // Damaged messages may have got through with odd texts, so only the end is compared.
    EXPECT_TRUE(Texts().ends_with("the end"));
    EXPECT_FALSE(HasLogged("Caught error"));

    // One character over the limit ends the connection instead of being skipped like the frames
    // before, and the client must then come back by itself.
    socket->sendTextMessage(QString(MaxJsonBytes + 1, ' '));
    WaitUntil([&] { return Client().SocketStatus() == "Disconnected"; });
    Pass(1);
    LetIn();
}
