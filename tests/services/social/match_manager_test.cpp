/*
 * Runs the match client against the scripted service and checks two sides of it: how its cache
 * takes in replies that arrive late, and the exact text of the requests it sends. The fixture
 * starts the client with one match in its state. The first test holds back a reply while the cache
 * changes, then releases it and looks at what is left. The second compares request bodies as text,
 * so the order of keys, their kinds and their escaping all count.
 */
#include "services/social/matches/match_manager.h"

#include "services/social/scripted_service_test.h"

namespace Zedoza::Services::Social {
namespace {

class MatchService : public ScriptedServiceTest {
protected:
    MatchService() { Start(Welcome({{"MatchState", State(Record())}})); }

    // Looked up on each call, because Start replaces the social manager that owns this client.
    MatchManager& Matches() const { return *social->Matches(); }

    // The match "m", which waits for a second player unless the changes say otherwise.
    static Json Record(const Json& changes = Json::object()) {
        // One address serves for both reading and writing, as the record needs the two keys but
        // the tests do not tell them apart.
        const Json url = {{"Action", "Get"}, {"FullUrl", "u"}, {"BlobName", "b"}, {"ExpiresOn", 1}};
        Json record = ParseJson(R"({"UniqueId": "m", "Players": [7], "CreatedBy": 7, "Status": "Init",
            "FormatRules": {}, "ChatRoomConfiguration":
                {"RoomId": "r", "MaxHistory": 0, "Signature": "s", "RoomType": "GameRoom", "Language": "EN"}})");
        record["ReadStorageURL"] = record["WriteStorageURL"] = url;
        // Replaces whole top-level keys, so a nested object given as a change must be complete.
        record.update(changes);
        return record;
    }
    // The key stays "m" whatever UniqueId the record has, so a match with another id needs its
    // state written out by hand.
    static Json State(const Json& record) { return {{"MatchData", {{"m", record}}}}; }
    // Parses a record for player 7 directly, without a request to the service.
    static std::shared_ptr<Match> Read(const Json& record) { return Match::Parse(record, {}, 7); }
};

TEST_F(MatchService, ARefreshThatWasOvertakenIsAskedForAnew) {
    const auto answer = [](const Json& state) {
        return Json{{"Successful", true}, {"MatchState", state}}.dump();
    };
    // This reply must be set before the refresh is sent: the server picks its answer first and
    // holds it afterwards, so the later Say affects only the next request.
    Say("Match", answer(State(Record())));
    HoldReplyTo("Match");
    bool isDone = false;
    const Subscription done = Matches().OnMatchDataRefreshed.Subscribe([&] { isDone = true; });
    // Not awaited, since the reply is held and the test has to go on and change the cache
    // meanwhile.
    TaskExtensions::WrapErrors(Matches().RefreshMatches(true));
    WaitUntilHeld();
    Matches().CacheMatch(Read(Record({{"UniqueId", "new"}})));  // another reply brings it meanwhile
    Say("Match", answer({{"MatchData", {{"new", Record({{"UniqueId", "new"}, {"TurnCount", 1}})}}}}));
    Release();
    WaitUntil([&] { return isDone; });
    // The held reply contained "m" and the second one does not, so a missing "m" shows that the
    // overtaken answer was dropped. A turn count of 1 likewise comes only from the second answer,
    // as the match cached by hand has none.
    EXPECT_FALSE(Matches().GetMatch("m"));
    ASSERT_TRUE(Matches().GetMatch("new"));
    EXPECT_EQ(Matches().GetMatch("new")->turnCount, 1);
}

// The sandbox forgives a missing key or one of another kind; the real service need not.
TEST_F(MatchService, SendsEveryKeyInItsPlaceAndOfItsKind) {
    httplib::Request last;
    // The request is made when the argument is evaluated, and awaiting it ensures that the server
    // has recorded it. The last request with a MatchAction is kept outside the lambda, so that its
    // target can be checked too.
    const auto sent = [&](MatchManager::Reply reply) {  // the body after the common keys
        Await(std::move(reply));
        for (const httplib::Request& request : server.Requests())
            if (request.has_param("MatchAction")) last = request;
        constexpr std::string_view LastCommon = R"("Language":"DE")";
        return last.body.substr(last.body.find(LastCommon) + LastCommon.size());
    };
    Match match = *Read(Record());
    match.deserializedGameState.emplace().set_match_id("m");
    // Serialized from the same state that is set above, so that the two forms in the match agree.
    match.serializedGameState = SerializeGameState(*match.deserializedGameState);
    const MatchTurn turn{.move = {.push = {.title = "Zoë"}},
                         .botAnswer = {{.turnDelay = 9, .newGameState = *match.deserializedGameState}},
                         .expiryNotifications = {{{.delay = 60, .copy = "Over", .isFinal = true}}}};

    // The bot's state is JSON in a string, while SerializedGameState is encoded once more and so
    // carries a second layer of quotes. The ë is sent as an escape, which keeps the body plain
    // ASCII.
    EXPECT_EQ(sent(Matches().PassTurn(match, turn)),
              R"(,"MatchId":"m","TurnMeta":"","TurnDescription":"","PushNotifText":"",)"
              R"("PushNotifTitle":"Zo\u00eb","BotTurnData":"{\"matchId\":\"m\"}","BotTurnDelay":9,)"
              R"("BotNewMoveDescription":"","BotNextMovePNTitle":"","BotNextMovePNBody":"",)"
              R"("BotNextMoveCompleted":false,"IsBotTurn":false,"BotMatchCompletedText":"",)"
              R"("BotChatMessagePendingText":"","BotChatMessageSendDelay":0,)"
              R"("SerializedGameState":"\"{\\\"matchId\\\":\\\"m\\\"}\"",)"
              R"("ExpiryMessages":[{"Delay":60,"Copy":"Over","Final":true,"Title":""}],)"
              R"("NotYourTurnIsSuccess":true})");
    // The comparison stops at "__cb=", so the value of that parameter is left open.
    EXPECT_TRUE(last.target.starts_with("/SocialCompressed?Action=Match&MatchAction=PassTurn&__cb="));
    // With no notifications the key is left out altogether, while the empty list in the next call
    // is sent as [].
    EXPECT_EQ(sent(Matches().ExtendMatch("m", 5, "why", std::nullopt)),
              R"(,"MatchId":"m","ExtendBy":5,"ExtendReason":"why"})");
    EXPECT_EQ(sent(Matches().ExtendMatch("m", 5, "why", ExpiryNotifications(std::in_place))),
              R"(,"MatchId":"m","ExtendBy":5,"ExtendReason":"why","ExpiryMessages":[]})");
    EXPECT_EQ(
        sent(Matches().ActivateBotMatch("b", "q", "Hi")),
        R"(,"ScoreName":null,"GameMeta":"","QueueName":"q","PendingBotMatchId":"b","BotGreeting":"Hi"})");
    // This action has no keys of its own, so the body closes right after the common ones.
    EXPECT_EQ(sent(Matches().ClearRecentMatches()), "}");
}

}
}
