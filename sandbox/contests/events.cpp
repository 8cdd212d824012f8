// Three weekly events. Two are always running; the third rests for an evening between its rounds.
//
// Twenty minutes' play wins some twenty new waves, at ten points each. That reaches the hunt's first prize;
// an hour or two in a week reach the last one, and win the race.

#include <algorithm>

#include "common/texts/text.h"
#include "sandbox/contests/standings.h"
#include "sandbox/core/router.h"
#include "sandbox/social/samples.h"
#include "sandbox/social/teams.h"

namespace Zedoza::Sandbox {

namespace {

// Decides who is ranked against whom and how prizes are won. Team ranks teams by the sum of their
// players' points, Global ranks single players, and Solo pays for reaching scores, whatever the
// rank.
enum class Scope { Team, Solo, Global };

struct Series {
    Scope scope;
    const char* templateName;
    const char* textKey;  // with "_name", "_short" and "_rules"
    const char* look;     // of its layouts
    const char* action;   // that scores
    Weekly calendar;
    int firstWave = 0;  // so that a new player doesn't meet all at once
    int bestBotScore;   // at the end
    std::vector<Prize> prizes;
    const char* scoreIcon = "";  // none: the game's own
    // Taken off the end of each round; the next one still starts by the calendar.
    int pauseHours = 0;
};

constexpr const char* Gem = "Art/Icons/Gem";
// Places count from 0 here: 50 gems for the first, 25 for the second and third, 10 for the fourth
// to tenth.
const std::vector<Prize> TopTen = {{0, 0, 50, Gem}, {1, 2, 25, Gem}, {3, 9, 10, Gem}};

// A step has no range of places, so the score stands at both ends: Step(100, 5) begins with 100,
// 100, 5. ClaimThresholdRewards compares with the last of them.
Prize Step(int score, int gems) { return {score, score, gems, Gem, true}; }

// A series' position here is part of its events' ids, which are stored with the entries. Moving or
// removing one would turn old entries into those of another series, so add new ones at the end,
// and no more than ten in all.
const Series AllSeries[] = {
    {.scope = Scope::Team,
     .templateName = "SandboxTeamTotal",
     .textKey = "sandbox_event",
     .look = "Lantern",
     .action = "TeamEventTotal",
     .calendar = {.firstDay = 0},
     .bestBotScore = 200,
     .prizes = TopTen,
     .scoreIcon = "UI/Events/ScoreIcons/Lantern"},
    {.scope = Scope::Solo,
     .templateName = "SandboxSolo",
     .textKey = "sandbox_solo",
     .look = "Acorn",
     .action = "CompleteLevel",
     .calendar = {.firstDay = 2},
     .bestBotScore = 800,
     .prizes = {Step(100, 5), Step(300, 10), Step(1000, 25)},
     .scoreIcon = "UI/Events/ScoreIcons/Acorn"},
    {.scope = Scope::Global,
     .templateName = "SandboxGlobal",
     .textKey = "sandbox_global",
     .look = "Firefly",
     .action = "CompleteLevel",
     .calendar = {.firstDay = 4},
     .firstWave = 31,
     .bestBotScore = 800,
     .prizes = TopTen,
     .pauseHours = 6},
};

constexpr const char* ScoreName = "Points";

// One round of a series. The last digit of its id tells the series.
struct Event {
    // Ten times the round, plus the position in AllSeries: round 2950 of the third series is
    // 29502.
    std::int64_t id;

    // The position comes from the address, so the series must be an element of AllSeries itself
    // and not a copy.
    static Event Of(const Series& series, std::int64_t round) { return {round * 10 + (&series - AllSeries)}; }

    // To be asked of any id that comes from outside, because Kind() indexes the array without a
    // check. With three series 29502 exists and 29503 doesn't; ids below 10 would be round 0 or
    // less.
    bool Exists() const { return id >= 10 && id % 10 < std::ssize(AllSeries); }
    const Series& Kind() const { return AllSeries[id % 10]; }
    std::int64_t Round() const { return id / 10; }
    std::int64_t Start() const { return Kind().calendar.StartOf(Round()); }
    // Six hours of pause end the round 21,600 seconds before the calendar does.
    std::int64_t End() const { return Kind().calendar.EndOf(Round()) - Kind().pauseHours * 3600; }
    // The end itself no longer belongs to the event, so at each moment after the start it is
    // either running or over.
    bool IsRunning(std::int64_t now) const { return Start() <= now && !IsOver(now); }
    bool IsOver(std::int64_t now) const { return End() <= now; }
};

Json DescribeScope(Scope scope) {
    switch (scope) {
        case Scope::Team: return {{"Global", {{"Type", "TeamEventTotal"}}}};
        case Scope::Solo: return {{"Solo", Json::object()}};
        case Scope::Global: return {{"Global", Json::object()}};
    }
}

Json RequireWave(int wave) {
    return Json::array({{{"requirementType", "WaveReachedRequirement"},
                         {"checkType", "GreaterThanOrEqualTo"},
                         {"checkAmount", wave}}});
}

// The rulesets go out as JSON texts within the JSON, hence dump().
Json Describe(Event event) {
    const Series& series = event.Kind();
    const Json scoring = {{"Actions", Json::array({series.action})}};
    Json registration = scoring;
    // Stands in the ruleset for registration alone; the one for scoring stays a copy without it.
    if (series.firstWave) registration["Requirements"] = RequireWave(series.firstWave);
    Json configuration = {{"Registration", {{"Ruleset", registration.dump()}}},
                          {"Scope", DescribeScope(series.scope)},
                          {"Scoring", {{"PrimaryScoreName", ScoreName}, {"Ruleset", scoring.dump()}}},
                          {"Presentation",
                           {{"FullNameKey", Text(series.textKey, "_name")},
                            {"ShortNameKey", Text(series.textKey, "_short")},
                            {"RulesShortKey", Text(series.textKey, "_rules")},
                            {"SplashPrefab", Text("UI/Events/", series.look, "Splash")},
                            {"HudIconPrefab", Text("UI/Events/", series.look, "Hud")},
                            {"ScoreIconPrefab", series.scoreIcon}}},
                          {"RewardStructure", DescribePrizes(series.prizes)}};
    if (series.scope == Scope::Team) configuration["TeamConfig"]["HasInterTeamLeaderboard"] = true;
    return {{"UniqueId", event.id},
            {"StartsOn", event.Start()},
            {"EndsOn", event.End()},
            {"TemplateName", series.templateName},
            {"Configuration", configuration}};
}

// The caller's; null if it does not take part.
Json EntryOf(Call& call, Event event) {
    return call.db.Row("SELECT * FROM event_entries WHERE EventId = ? AND PlayerId = ?", event.id,
                       call.caller);
}

// Points stay with the team for which a player has last scored.
TeamId TeamIn(Call& call, Event event) {
    // While the event runs, this is the team the player is in now. Once it is over, the team in
    // the entry counts, so that changing teams afterwards alters neither the board nor the prize.
    // Without an entry it is the present team in both cases.
    const Json entry = EntryOf(call, event);
    return event.IsOver(call.now) && !entry.is_null() ? TeamId(entry["TeamId"])
                                                      : TeamOf(call.db, call.caller);
}

std::int64_t BotScore(Call& call, Event event, PlayerId bot) {
    // Time stops at the event's end, so bots' scores are final from then on, as those of players
    // are.
    const double share = event.Kind().calendar.SharePassed(event.Round(), std::min(call.now, event.End()));
    return Samples::Score(bot, event.id, share, event.Kind().bestBotScore);
}

// In a team event these are the caller's team.
Standings Players(Call& call, Event event) {
    // Combines stored entries with bots, whose scores are not stored but computed at each call.
    // Outside team events it takes every entry and all bots; in a team event the caller, those who
    // scored for the team, and the bots among its members.
    const bool isForAll = event.Kind().scope != Scope::Team;
    const TeamId team = TeamIn(call, event);
    Standings standings;
    // A player without a team has team 0, and so may have entries. nullif turns it into NULL,
    // which equals nothing, so that teamless players don't see each other as a team.
    standings.AddRows(call.db.Rows(R"(SELECT PlayerId, Score FROM event_entries
                                      WHERE EventId = ?1 AND (?2 OR PlayerId = ?3 OR TeamId = nullif(?4, 0))
                                      ORDER BY ScoredOn, rowid)",
                                   event.id, isForAll, call.caller, team));
    for (const PlayerId bot : isForAll ? Samples::Bots() : MembersOf(call.db, team))
        if (Samples::IsBot(bot)) standings.Add(bot, BotScore(call, event, bot));
    return standings;
}

// A team that was dissolved after the end keeps its place.
Standings Teams(Call& call, Event event) {
    // Adds up the entries by the team they hold. Entries without a team drop out, as do those of
    // teams dissolved before the end.
    std::map<TeamId, std::int64_t> totals;
    for (const Json& entry : call.db.Rows(R"(SELECT TeamId, Score FROM event_entries WHERE EventId = ?
                                             AND TeamId IN (SELECT TeamId FROM teams UNION
                                                 SELECT TeamId FROM dissolved_teams WHERE DissolvedOn >= ?))",
                                          event.id, event.End()))
        totals[entry["TeamId"]] += std::int64_t(entry["Score"]);
    // Bots have no entries, so their points go to the team they are in now.
    for (const PlayerId bot : Samples::Bots())
        if (const TeamId team = TeamOf(call.db, bot)) totals[team] += BotScore(call, event, bot);
    Standings standings;
    for (const auto& [team, total] : totals) standings.Add(team, total);
    return standings;
}

Json PlayerBoard(Call& call, Event event) { return Players(call, event).Describe(event.id, call.caller); }

Json TeamBoard(Call& call, Event event) { return Teams(call, event).Describe(event.id, TeamIn(call, event)); }

// An ended event stays with the player until they join another one, a week or more after its claim: a game
// that didn't hear the answer, or was stopped before it paid the prize, asks again at its next start.
Json Participant(Call& call) {
    // An unclaimed event makes the sum NULL, which ifnull turns into TRUE, so it stays. A claimed
    // one stays while the player's latest registration is less than a week after the claim: with a
    // registration three days later it is still listed, with one eight days later it is gone.
    Json states = call.db.Rows(R"(SELECT EventId, RegisteredOn, HighestThresholdClaimed, Score AS Scores
                                  FROM event_entries
                                  WHERE PlayerId = ?1 AND ifnull(ClaimedOn + ?2 > (
                                      SELECT max(RegisteredOn) FROM event_entries WHERE PlayerId = ?1), TRUE)
                                  ORDER BY EventId)",
                               call.caller, WeekSeconds);
    // Clients expect scores by name, so the bare number is wrapped.
    for (Json& state : states) state["Scores"] = {{ScoreName, state["Scores"]}};
    const bool isRegistered =
        call.db.Number("SELECT count(*) FROM event_players WHERE PlayerId = ?", call.caller);
    return {{"PlayerId", call.caller},
            {"ParticipantId", call.caller},
            {"Registered", isRegistered},
            {"ActiveEventState", states}};
}

// An action on the event that the request names.
auto OnEvent(Json (*action)(Call&, Event)) {
    // Makes a handler for the router out of an action. It refuses ids of no event, so the actions
    // may use Kind() without asking again.
    return [=](Call& call) {
        const Event event{call.body.Number("EventId")};
        return event.Exists() ? action(call, event) : Failure(ErrorCode::Refused);
    };
}

Json GlobalRegister(Call& call) {
    call.db.Run("INSERT OR IGNORE INTO event_players VALUES (?)", call.caller);
    return Success();
}

// Registering twice is harmless to the score: the first entry stays as it is. ScoredOn starts as
// the time of registration, so that entries without points have an order too.
Json EventRegister(Call& call, Event event) {
    if (event.IsRunning(call.now))
        call.db.Run(R"(INSERT OR IGNORE INTO event_entries (EventId, PlayerId, TeamId, RegisteredOn, ScoredOn)
                       VALUES (?1, ?2, ?3, ?4, ?4))",
                    event.id, call.caller, TeamOf(call.db, call.caller), call.now);
    // Built after the insertion, so that the board already shows the player.
    Json reply = event.IsRunning(call.now) ? Success({{"UpdatedLeaderboard", PlayerBoard(call, event)}})
                                           : Failure(ErrorCode::Refused);
    // Sent with a refusal too, so that the client can correct what it believes.
    reply["UpdatedState"] = Participant(call);
    return reply;
}

// Needs an entry and a running event; a negative amount is refused, so scores never sink.
Json IncrementScore(Call& call, Event event) {
    const std::int32_t amount = call.body.Number("Amount");
    if (!event.IsRunning(call.now) || EntryOf(call, event).is_null() || amount < 0 ||
        call.body.String("ScoreName") != ScoreName)
        return Failure(ErrorCode::Refused);
    // When the token isn't accepted, the score stays as it is but the caller still hears of
    // success. The sum stops at 2,147,483,647, the most a signed 32-bit number holds. The entry
    // has one team for its whole score: after 80 points for one team, 10 more for another give
    // that one all 90. A player without a team leaves the former team in place.
    if (SpendToken(call))
        call.db.Run(R"(UPDATE event_entries SET Score = min(Score + ?, 0x7fffffff), ScoredOn = ?,
                                                TeamId = ifnull(nullif(?, 0), TeamId)
                       WHERE EventId = ? AND PlayerId = ?)",
                    amount, call.now, TeamOf(call.db, call.caller), event.id, call.caller);
    return Success();
}

Json RefreshEventLeaderboard(Call& call, Event event) {
    Json reply = Success({{"UpdatedLeaderboard", PlayerBoard(call, event)}});
    if (event.Kind().scope == Scope::Team) reply["UpdatedTeamLeaderboard"] = TeamBoard(call, event);
    return reply;
}

// A repeated claim gets the same answer: the game pays each event once.
Json ClaimRewards(Call& call, Event event) {
    const Json entry = EntryOf(call, event);
    // Refused before the end, when ranks can still change, and for those who did not take part.
    Json reply = event.IsOver(call.now) && !entry.is_null() ? Success() : Failure(ErrorCode::Refused);
    reply["FullConfiguration"] = Describe(event);
    if (IsFailure(reply)) return reply;

    const Series& series = event.Kind();
    // In a team event each player gets the place of the team in their entry, not their own within
    // it.
    const int rank = series.scope == Scope::Team ? Teams(call, event).PositionOf(entry["TeamId"])
                                                 : Players(call, event).PositionOf(call.caller);
    reply["Rank"] = rank;
    // Solo events pay by steps, through ClaimThresholdRewards. Elsewhere a prize takes at least
    // one point, so joining a strong team is not enough.
    if (series.scope != Scope::Solo && entry["Score"] > 0)
        if (const Json prize = PrizeFor(series.prizes, rank); !prize.is_null()) reply["PrizeTier"] = prize;
    // The first claim's time stays, because Participant counts the week from it; a repeated claim
    // must not extend it.
    call.db.Run(
        "UPDATE event_entries SET ClaimedOn = ifnull(ClaimedOn, ?) WHERE EventId = ? AND PlayerId = ?",
        call.now, event.id, call.caller);
    return reply;
}

// Steps count from 1. A repeated claim gets the same answer.
Json ClaimThresholdRewards(Call& call, Event event) {
    // Step 2 of the solo event is steps[1], with 300 points. At 250 points the update finds no
    // row, and the claim is refused.
    const std::vector<Prize>& steps = event.Kind().prizes;
    const int step = call.body.Number("ThresholdClaimed");
    // The range is checked before the query is built, since steps[step - 1] would otherwise reach
    // outside the vector. max keeps the highest step when a lower one is claimed late: after step
    // 3, a claim of step 2 succeeds and leaves 3.
    const bool isClaimed =
        event.Kind().scope == Scope::Solo && step >= 1 && step <= std::ssize(steps) &&
        call.db.Run(R"(UPDATE event_entries SET HighestThresholdClaimed = max(HighestThresholdClaimed, ?1)
                       WHERE EventId = ?2 AND PlayerId = ?3 AND Score >= ?4)",
                    step, event.id, call.caller, steps[step - 1].last);
    return isClaimed ? Success() : Failure(ErrorCode::Refused);
}

// What a player has won for a team stays with the team.
void Forget(Call& call, Json&) {
    // The ids are read before the first row is deleted. The scope follows from the id, which SQL
    // can't tell, hence a loop and not one statement.
    for (const std::int64_t id :
         call.db.Numbers("SELECT EventId FROM event_entries WHERE PlayerId = ?", call.caller))
        if (Event{id}.Kind().scope != Scope::Team)
            call.db.Run("DELETE FROM event_entries WHERE EventId = ? AND PlayerId = ?", id, call.caller);
}

// Clients read the catalog once, so it holds the coming rounds too.
void AddToInit(Call& call, Json& reply) {
    const Json participant = Participant(call);
    Json events = Json::array(), playerBoards = Json::array(), teamBoards = Json::array();
    for (const Json& state : participant["ActiveEventState"]) {
        const Event event{state["EventId"]};
        // Just the ended ones: running ones come from the loop below, and would otherwise be in
        // the catalog twice.
        if (event.IsOver(call.now)) events.push_back(Describe(event));
        playerBoards.push_back(PlayerBoard(call, event));
        if (event.Kind().scope == Scope::Team) teamBoards.push_back(TeamBoard(call, event));
    }
    // The present round and the next one of each series. During a pause the present round is over
    // already, so just the next is listed.
    for (const int ahead : {0, 1})
        for (const Series& series : AllSeries)
            if (const Event event = Event::Of(series, series.calendar.RoundAt(call.now) + ahead);
                event.Round() > 0 && !event.IsOver(call.now))
                events.push_back(Describe(event));
    reply["EventInit"] = {{"MyEventState", participant},
                          {"Catalog", {{"ActiveEvents", events}}},
                          {"Leaderboards", playerBoards},
                          {"TeamLeaderboards", teamBoards}};
}

}

// Creates the tables and registers the actions. OnEvent wraps those that name an event;
// GlobalRegister needs none. Init and account deletion belong to other parts of the server, and
// are extended here with what concerns events.
void AddEvents(Router& router) {
    DefineSpentTokens(router.Db());
    router.Db().Define(R"(
        CREATE TABLE IF NOT EXISTS event_players (PlayerId INTEGER PRIMARY KEY);
        CREATE TABLE IF NOT EXISTS event_entries (
            EventId INTEGER, PlayerId INTEGER, TeamId INTEGER, RegisteredOn INTEGER, Score INTEGER DEFAULT 0,
            ScoredOn INTEGER, HighestThresholdClaimed INTEGER DEFAULT 0, ClaimedOn INTEGER,
            PRIMARY KEY (EventId, PlayerId)))");
    router.Add("/Social/Event", Access::Signed,
               {{"GlobalRegister", GlobalRegister},
                {"EventRegister", OnEvent(EventRegister)},
                {"IncrementScore", OnEvent(IncrementScore)},
                {"RefreshEventLeaderboard", OnEvent(RefreshEventLeaderboard)},
                {"ClaimRewards", OnEvent(ClaimRewards)},
                {"ClaimThresholdRewards", OnEvent(ClaimThresholdRewards), Once}});
    router.Extend("/Social/Init", AddToInit);
    router.Extend("/Identity/DeleteAccount", Forget);
}

}
