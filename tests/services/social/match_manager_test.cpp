#include "services/social/matches/match_manager.h"

#include "services/social/scripted_service_test.h"

namespace Zedoza::Services::Social {
namespace {

class MatchService : public ScriptedServiceTest {
protected:
    MatchService() { Start(Welcome({{"MatchState", State(Record())}})); }

    MatchManager& Matches() const { return *social->Matches(); }

    // The match "m", which waits for a second player unless the changes say otherwise.
    static Json Record(const Json& changes = Json::object()) {
        const Json url = {{"Action", "Get"}, {"FullUrl", "u"}, {"BlobName", "b"}, {"ExpiresOn", 1}};
        Json record = ParseJson(R"({"UniqueId": "m", "Players": [7], "CreatedBy": 7, "Status": "Init",
            "FormatRules": {}, "ChatRoomConfiguration":
                {"RoomId": "r", "MaxHistory": 0, "Signature": "s", "RoomType": "GameRoom", "Language": "EN"}})");
        record["ReadStorageURL"] = record["WriteStorageURL"] = url;
        record.update(changes);
        return record;
    }
    static Json State(const Json& record) { return {{"MatchData", {{"m", record}}}}; }
    static std::shared_ptr<Match> Read(const Json& record) { return Match::Parse(record, {}, 7); }

    // Another reply brings that match, if any, while the refresh is under way.
    void Refresh(const Json& state, const std::shared_ptr<Match>& meanwhile = nullptr) {
        Say("Match", Json{{"Successful", true}, {"MatchState", state}}.dump());
        bool isDone = false;
        const Subscription done = Matches().OnMatchDataRefreshed.Subscribe([&] { isDone = true; });
        TaskExtensions::WrapErrors(Matches().RefreshMatches(true));
        Matches().CacheMatch(meanwhile);
        WaitUntil([&] { return isDone; });
    }
};

TEST_F(MatchService, OnlyAnOvertakenRefreshYieldsToALaterStage) {
    const Json running = Record({{"Status", "InProgress"}});
    const std::pair<Json, Json> stages[] = {
        {Record(), running},
        {Record(), Record({{"Players", {7, 8}}})},
        {Record(), Record({{"DepositedStakes", {{"7", 10}}}})},
        {Record(), Record({{"LastMoveOn", 5}})},
        {Record(), Record({{"TurnCount", 1}})},  // within one second
        {running, Record({{"Status", "Complete"}})},
    };
    for (const auto& [earlier, later] : stages) {
        SCOPED_TRACE(later.dump());
        const auto ahead = Read(later), behind = Read(earlier);
        Refresh(State(earlier), ahead);
        EXPECT_EQ(Matches().GetMatch("m"), ahead);
        Refresh(State(earlier));  // asked afterwards, it is the service's last word
        EXPECT_NE(Matches().GetMatch("m"), ahead);
        Refresh(State(later), behind);
        EXPECT_NE(Matches().GetMatch("m"), behind);
    }

    Refresh(Json::object(), Read(Record({{"UniqueId", "new"}})));
    EXPECT_FALSE(Matches().GetMatch("m"));
    EXPECT_TRUE(Matches().GetMatch("new"));
}

// The sandbox forgives a missing key or one of another kind; the real service need not.
TEST_F(MatchService, SendsEveryKeyInItsPlaceAndOfItsKind) {
    httplib::Request last;
    const auto sent = [&](MatchManager::Reply reply) {  // the body after the common keys
        Await(std::move(reply));
        for (const httplib::Request& request : server.Requests())
            if (request.has_param("MatchAction")) last = request;
        constexpr std::string_view LastCommon = R"("Language":"DE")";
        return last.body.substr(last.body.find(LastCommon) + LastCommon.size());
    };
    Match match = *Read(Record());
    match.deserializedGameState.emplace().set_match_id("m");
    match.serializedGameState = SerializeGameState(*match.deserializedGameState);
    const MatchTurn turn{.move = {.push = {.title = "Zoë"}},
                         .botAnswer = {{.turnDelay = 9, .newGameState = *match.deserializedGameState}},
                         .expiryNotifications = {{{.delay = 60, .copy = "Over", .isFinal = true}}}};

    EXPECT_EQ(sent(Matches().PassTurn(match, turn)),
              R"(,"MatchId":"m","TurnMeta":"","TurnDescription":"","PushNotifText":"",)"
              R"("PushNotifTitle":"Zo\u00eb","BotTurnData":"{\"matchId\":\"m\"}","BotTurnDelay":9,)"
              R"("BotNewMoveDescription":"","BotNextMovePNTitle":"","BotNextMovePNBody":"",)"
              R"("BotNextMoveCompleted":false,"IsBotTurn":false,"BotMatchCompletedText":"",)"
              R"("BotChatMessagePendingText":"","BotChatMessageSendDelay":0,)"
              R"("SerializedGameState":"\"{\\\"matchId\\\":\\\"m\\\"}\"",)"
              R"("ExpiryMessages":[{"Delay":60,"Copy":"Over","Final":true,"Title":""}],)"
              R"("NotYourTurnIsSuccess":true})");
    EXPECT_TRUE(last.target.starts_with("/SocialCompressed?Action=Match&MatchAction=PassTurn&__cb="));
    EXPECT_EQ(sent(Matches().ExtendMatch("m", 5, "why", std::nullopt)),
              R"(,"MatchId":"m","ExtendBy":5,"ExtendReason":"why"})");
    EXPECT_EQ(sent(Matches().ExtendMatch("m", 5, "why", ExpiryNotifications(std::in_place))),
              R"(,"MatchId":"m","ExtendBy":5,"ExtendReason":"why","ExpiryMessages":[]})");
    EXPECT_EQ(
        sent(Matches().ActivateBotMatch("b", "q", "Hi")),
        R"(,"ScoreName":null,"GameMeta":"","QueueName":"q","PendingBotMatchId":"b","BotGreeting":"Hi"})");
    EXPECT_EQ(sent(Matches().ClearRecentMatches()), "}");
}

}
}
