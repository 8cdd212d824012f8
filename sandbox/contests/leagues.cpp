// Leagues. A season lasts a week; all players of one tier and season are a group, with some bots. A group is
// settled when one of its players first shows up after the end.

#include "sandbox/contests/leagues.h"

#include <algorithm>

#include "sandbox/contests/standings.h"
#include "sandbox/core/router.h"
#include "sandbox/social/profiles.h"
#include "sandbox/social/samples.h"

namespace Zedoza::Sandbox {

namespace {

struct Tier {
    const char* id;
    const char* tint;
    int promoted, demoted;
    int bestBotScore;
    int gems;  // for the third place; the second and the first get two and four times as many
};

// Twenty minutes' play earns some 200 points. That is enough to leave the lowest tier; each further one takes
// about as much again.
constexpr Tier Tiers[] = {
    {"Beginner1", "#8FBF6A", 5, 0, 200, 5}, {"Beginner2", "#5FB8A5", 5, 3, 400, 8},
    {"Rookie1", "#6FA8E8", 4, 3, 600, 12},  {"Pro1", "#B48AE8", 3, 4, 800, 16},
    {"Genius", "#F08A5D", 2, 4, 1000, 20},  {"Champion", "#FFC94A", 0, 5, 1200, 30},
};
constexpr int TopTier = std::size(Tiers) - 1;

struct ScoringAction {
    const char* name;
    int points;
    const char* icon;
    bool isHidden;  // from the list of ways to earn points
};
// Playing on pays best, but whoever has to repeat a wave scores, too. Only developers can start a match, so
// players aren't told of it.
constexpr ScoringAction Actions[] = {{"FinishLevel", 10, "Wave", false},
                                     {"RepeatLevel", 3, "WaveAgain", false},
                                     {"CompleteLeagueTutorial", 10, "Tutorial", false},
                                     {"WinMatch", 20, "Match", true}};

constexpr Weekly Seasons;
constexpr int GroupSize = 20, UsualBots = 15;  // with fewer, clients draw no line of promotion
constexpr int ShownSeasons = 4;

struct Group {
    int tier;
    std::int64_t season;

    std::int64_t Id() const { return season * 100 + tier; }
};

std::vector<Prize> PrizesOf(const Tier& tier) {
    return {{0, 0, 4 * tier.gems, "Gold"}, {1, 1, 2 * tier.gems, "Silver"}, {2, 2, tier.gems, "Bronze"}};
}

Json Configuration() {
    Json tiers = Json::array(), actions = Json::array();
    for (const Tier& tier : Tiers)
        tiers.push_back({{"Id", tier.id},
                         {"PromotionCount", tier.promoted},
                         {"StayCount", GroupSize - tier.promoted - tier.demoted},
                         {"DemotionCount", tier.demoted},
                         {"BonusRewardPercentage", double(tier.gems) / Tiers[0].gems - 1},
                         {"TintColor", tier.tint},
                         {"Rewards", DescribePrizes(PrizesOf(tier))}});
    for (const auto& [name, points, icon, isHidden] : Actions)
        actions.push_back({{"ScoringName", name},
                           {"ScoringAmount", points},
                           {"IconName", icon},
                           {"HideInActionList", isHidden}});
    return {{"Enabled", true},
            {"RecurSeconds", WeekSeconds},
            {"RecurBaseTime", Seasons.StartOf(1)},
            {"Tiers", tiers},
            {"Actions", actions}};
}

std::optional<Group> GroupOf(Database& db, PlayerId player) {
    const Json row = db.Row("SELECT Tier, Season FROM league_players WHERE PlayerId = ?", player);
    if (row.is_null()) return std::nullopt;
    return Group{row["Tier"], row["Season"]};
}

Json PlayersOf(Database& db, Group group) {
    return db.Rows(
        "SELECT PlayerId, Points FROM league_players WHERE Tier = ? AND Season = ? ORDER BY ScoredOn",
        group.tier, group.season);
}

// Where players can be demoted the group is always full, as the places that go down are its last.
Standings StandingsOf(Call& call, Group group) {
    const Tier& tier = Tiers[group.tier];
    const bool isFull =
        tier.demoted > 0 || call.db.Number("SELECT count(*) FROM full_groups WHERE Id = ?", group.Id());
    Standings standings;
    standings.AddRows(PlayersOf(call.db, group));
    const int size = isFull ? GroupSize : std::min(GroupSize, standings.Size() + UsualBots);
    const double share = Seasons.SharePassed(group.season, call.now);
    for (const PlayerId bot : Samples::Bots())
        if (standings.Size() < size)
            standings.Add(bot, Samples::Score(bot, group.Id(), share, tier.bestBotScore));
    return standings;
}

// The first that a player hasn't had the end of: each pays once, and a clock that was ahead has ended some
// before their time. Who comes back on a season's last day begins with the next one.
std::int64_t NextSeason(Call& call, PlayerId player) {
    std::int64_t season = Seasons.RoundAt(call.now + DaySeconds);
    while (call.db.Number("SELECT count(*) FROM league_results WHERE PlayerId = ? AND Season = ?", player,
                          season))
        ++season;
    return season;
}

// Who has no points wins nothing.
void EndSeason(Call& call, Group group) {
    const Tier& tier = Tiers[group.tier];
    const Standings standings = StandingsOf(call, group);
    for (const Json& row : PlayersOf(call.db, group)) {
        const PlayerId player = row["PlayerId"];
        const int position = standings.PositionOf(player);
        const bool hasScored = row["Points"] > 0;
        const bool isPromoted = hasScored && position < tier.promoted;
        const bool isDemoted = position >= standings.Size() - tier.demoted;
        const int nextTier = group.tier + isPromoted - isDemoted;
        const Json result = {{"Season", group.season},
                             {"Position", position + 1},
                             {"RewardTier", hasScored ? PrizeFor(PrizesOf(tier), position) : Json()},
                             {"FinalLeaderboard", standings.Describe(group.Id(), player)},
                             {"CompletedLeague", tier.id},
                             {"NewLeague", Tiers[nextTier].id},
                             {"DidPromote", isPromoted},
                             {"DidDemote", isDemoted}};
        call.db.Run("INSERT INTO league_results VALUES (?, ?, ?, FALSE)", player, group.season, result);
        call.db.Run("UPDATE league_players SET Tier = ?, Season = ?, Points = 0 WHERE PlayerId = ?", nextTier,
                    NextSeason(call, player), player);
    }
}

// The caller's, once its last season is settled. From one that a clock ahead has led to, the player comes
// back with all points.
std::optional<Group> CurrentGroup(Call& call) {
    const std::optional<Group> group = GroupOf(call.db, call.caller);
    if (!group) return group;
    if (group->season < Seasons.RoundAt(call.now)) EndSeason(call, *group);
    else if (call.now >= Seasons.StartOf(1))  // else it is now that the clock is wrong
        call.db.Run("UPDATE league_players SET Season = min(Season, ?) WHERE PlayerId = ?",
                    NextSeason(call, call.caller), call.caller);
    return GroupOf(call.db, call.caller);
}

Json Board(Call& call, Group group) { return StandingsOf(call, group).Describe(group.Id(), call.caller); }

// Clients cannot read a reply without the profile, not even a refusal.
Json WithPlayer(Call& call, Json reply) {
    reply["Player"] = Profile(call, call.caller);
    return reply;
}

auto InGroup(Json (*action)(Call&, Group)) {
    return [=](Call& call) {
        const std::optional<Group> group = CurrentGroup(call);
        return WithPlayer(call, group ? action(call, *group) : Failure(ErrorCode::Refused));
    };
}

Json Register(Call& call) {
    call.db.Run("INSERT OR IGNORE INTO league_players VALUES (?, 0, ?, 0, ?)", call.caller,
                Seasons.RoundAt(call.now), call.now);
    return WithPlayer(call, Success());
}

Json IncrementScore(Call& call, Group) {
    const std::int32_t amount = call.body.Number("Amount");
    if (amount < 0) return Failure(ErrorCode::Refused);
    if (SpendToken(call))
        call.db.Run(
            "UPDATE league_players SET Points = min(Points + ?, 0x7fffffff), ScoredOn = ? WHERE PlayerId = ?",
            amount, call.now, call.caller);
    return Success();
}

Json Refresh(Call& call, Group group) { return Success({{"Leaderboard", Board(call, group)}}); }

Json ClaimRewards(Call& call, Group) {
    const bool isKnown =
        call.db.Run("UPDATE league_results SET Claimed = TRUE WHERE PlayerId = ? AND Season = ?", call.caller,
                    call.body.Number("Season"));
    return isKnown ? Success() : Failure(ErrorCode::Refused);
}

// The developers' buttons: in a sandbox every player is a developer. A group that is ended early goes on in
// the next season's name.
Json AdminAction(Call& call, Group group) {
    const std::string action = call.body.String("AdminActionType");
    const auto move = [&](int steps) {
        call.db.Run("UPDATE league_players SET Tier = ? WHERE PlayerId = ?",
                    std::clamp(group.tier + steps, 0, TopTier), call.caller);
    };
    if (action == "FillLeagueWithBots")
        call.db.Run("INSERT OR IGNORE INTO full_groups VALUES (?)", group.Id());
    else if (action == "SimulateEnd") EndSeason(call, group);
    else if (action == "AddLeagueTier") move(1);
    else if (action == "SubLeagueTier") move(-1);
    else return Failure(ErrorCode::UnreadableRequest);
    return Success();
}

void AddToInit(Call& call, Json& reply) {
    reply["League"] = Configuration();
    if (const std::optional<Group> group = CurrentGroup(call))
        reply["LeagueLeaderboard"] = Board(call, *group);
}

void Forget(Call& call, Json&) { call.db.Run("DELETE FROM league_players WHERE PlayerId = ?", call.caller); }

}

void DescribeLeaguePlayer(Call& call, PlayerId player, Json& profile) {
    const std::optional<Group> group = player == call.caller ? CurrentGroup(call) : GroupOf(call.db, player);
    if (!group) return;
    profile["CurrentLeague"] = Tiers[group->tier].id;
    profile["LeagueSeason"] = group->season;
    profile["LeaguePoints"] = call.db.Number("SELECT Points FROM league_players WHERE PlayerId = ?", player);
    if (player != call.caller) return;

    Json results = Json::array();
    for (const Json& row : call.db.Rows(R"(SELECT Result, Claimed FROM league_results
                                           WHERE PlayerId = ? AND (NOT Claimed OR Season >= ?) ORDER BY Season)",
                                        player, group->season - ShownSeasons))
        results.emplace_back(row["Result"])["Claimed"] = row["Claimed"];
    profile["LeagueRewards"] = std::move(results);
}

void AddLeagues(Router& router) {
    DefineSpentTokens(router.Db());
    router.Db().Define(R"(
        CREATE TABLE IF NOT EXISTS league_players (
            PlayerId INTEGER PRIMARY KEY, Tier INTEGER, Season INTEGER, Points INTEGER, ScoredOn INTEGER);
        CREATE TABLE IF NOT EXISTS league_results (
            PlayerId INTEGER, Season INTEGER, Result JSON_TEXT, Claimed BOOLEAN, PRIMARY KEY (PlayerId, Season));
        CREATE TABLE IF NOT EXISTS full_groups (Id INTEGER PRIMARY KEY))");
    router.Add("/Social/League", Access::Signed,
               {{"Register", Register},
                {"IncrementScore", InGroup(IncrementScore)},
                {"Refresh", InGroup(Refresh)},
                {"ClaimRewards", InGroup(ClaimRewards)},
                {"AdminAction", InGroup(AdminAction), Once}});
    router.Extend("/Social/Init", AddToInit);
    router.Extend("/Identity/DeleteAccount", Forget);
}

}
