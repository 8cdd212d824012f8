// Teams: who may found, join, change and leave one. Every change is pushed to those it concerns.

#include "sandbox/social/teams.h"

#include <algorithm>

#include "common/texts/text.h"
#include "runtime/game_constants.h"
#include "sandbox/chat/rooms.h"
#include "sandbox/core/router.h"
#include "sandbox/core/words.h"
#include "sandbox/social/help_requests.h"
#include "sandbox/social/profiles.h"
#include "sandbox/social/samples.h"

namespace Zedoza::Sandbox {

namespace {

// Teams and their members are kept in the database, with at most one team for a player and at most
// 25 players in a team by joining or approval. A request that needs a role passes through As,
// which finds the caller's team and checks the rank before the action runs. Enlist and Discharge
// do the adding and removing, and the handlers around them check who may do it and keep the chat
// room in step. Changes mostly end in Changed, which notifies the other members and answers with
// the caller's team as it now stands.
constexpr int Capacity = 25;
constexpr int MinNameLength = 4, MaxNameLength = 36;
constexpr std::int64_t RenameRestSeconds = HourSeconds;

// Roles are stored as integers, compared by size in As and KickPlayer and sorted in Forget. Their
// values must therefore keep rising with rank, and stored ones must keep their meaning.
Role RoleOf(Database& db, PlayerId player) {
    return Role(db.Number("SELECT Role FROM team_members WHERE PlayerId = ?", player));
}

void SetRole(Database& db, PlayerId player, Role role) {
    db.Run("UPDATE team_members SET Role = ? WHERE PlayerId = ?", int(role), player);
}

bool IsFull(Database& db, TeamId team) { return std::ssize(MembersOf(db, team)) >= Capacity; }

bool HasApplied(Database& db, TeamId team, PlayerId player) {
    return db.Number("SELECT count(*) FROM team_applications WHERE TeamId = ? AND PlayerId = ?", team,
                     player);
}

// Clients hold it in 32 bits.
std::int64_t TotalScore(Database& db, TeamId team) {
    // Here min with two arguments is the plain function, not the aggregate. 25 members with
    // 100,000,000 each make 2,500,000,000, which is sent as 2,147,483,647.
    return db.Number(R"(SELECT min(sum(ProgressionScore), 0x7fffffff)
                        FROM team_members JOIN profiles USING (PlayerId) WHERE TeamId = ?)",
                     team);
}

// The team must exist, as the row is used without a check for null. The suffix is added only on
// the way out, while the table holds the bare name. Applicants are listed in the order in which
// they applied, up to MaxStrangersListed.
Json DescribeTeam(Call& call, TeamId id) {
    Json team =
        call.db.Row("SELECT TeamId, TeamName, Emblem, MinLevel, JoinPolicy FROM teams WHERE TeamId = ?", id);
    team["TeamName"] = Words::Suffixed(team["TeamName"], id);
    Json roster = call.db.Rows(
        "SELECT PlayerId, Role, JoinedOn FROM team_members WHERE TeamId = ? ORDER BY JoinedOn, PlayerId", id);
    for (Json& member : roster) member["OutstandingRequests"] = OutstandingRequests(call, member["PlayerId"]);
    team.update(
        {{"AppId", Game::GameConstants::AppId},
         {"Language", "EN"},
         {"MaxCapacity", Capacity},
         {"NewbieGuild", false},
         {"TotalProgressionScore", TotalScore(call.db, id)},
         {"WeeklyRequestVolume", WeeklyHelps(call, id)},
         {"PendingRequests",
          call.db.Rows("SELECT PlayerId FROM team_applications WHERE TeamId = ? ORDER BY rowid LIMIT ?", id,
                       MaxStrangersListed)},
         {"Roster", roster}});
    return team;
}

// Keeps the order of the ids, and expects each to exist: callers first select them from the table.
// "IsAwaiting" depends on the caller, so a summary cannot be shared between players.
Json Summaries(Call& call, const std::vector<TeamId>& teams) {
    Json summaries = Json::array();
    for (const TeamId id : teams) {
        Json summary =
            call.db.Row(R"(SELECT TeamId, TeamName, Emblem AS TeamEmblem, JoinPolicy AS TeamJoinPolicy,
                                             MinLevel FROM teams WHERE TeamId = ?)",
                        id);
        summary["TeamName"] = Words::Suffixed(summary["TeamName"], id);
        summary.update({{"MemberCount", MembersOf(call.db, id).size()},
                        {"MemberCapacity", Capacity},
                        {"TeamLanguage", "EN"},
                        {"IsNewbie", false},
                        {"TotalProgressionScore", TotalScore(call.db, id)},
                        {"WeeklyRequestVolume", WeeklyHelps(call, id)},
                        {"IsAwaiting", HasApplied(call.db, id, call.caller)}});
        summaries.push_back(std::move(summary));
    }
    return summaries;
}

// A success without "NewTeam" tells the client that it has no team.
Json MyTeam(Call& call) {
    // Looked up anew each time, so handlers call this after their changes and the reply shows the
    // result.
    const TeamId team = TeamOf(call.db, call.caller);
    if (!team) return Success();
    return Success({{"NewTeam", DescribeTeam(call, team)},
                    {"ChatRoom", Rooms::FindMembership(call.db, call.caller, RoomOf(team))}});
}

void TellMembers(Call& call, TeamId team) {
    // The caller is skipped because the reply already brings the new state. Someone just removed
    // is no longer among the members and has to be told separately.
    for (const PlayerId member : MembersOf(call.db, team))
        if (member != call.caller) Rooms::PushUpdate(call, member, "Team");
}

Json Changed(Call& call, TeamId team) {
    TellMembers(call, team);
    // For one who has just left or merely applied, this finds no team, and the reply is the bare
    // success.
    return MyTeam(call);
}

// An officer's client that sees an applicant who has a team asks to drop him, again and again.
void WithdrawApplications(Call& call, PlayerId player, TeamId joined) {
    // The deletion itself returns the teams concerned. With applications to 3, 5 and 8 and a place
    // in 5, teams 3 and 8 are told. The joined team is left to the caller of Enlist.
    for (const TeamId team :
         call.db.Numbers("DELETE FROM team_applications WHERE PlayerId = ? RETURNING TeamId", player))
        if (team != joined) TellMembers(call, team);
}

// Removes the player from the tables only; the chat room is up to the caller. The last to go takes
// the team along.
void Discharge(Call& call, TeamId team, PlayerId player) {
    call.db.Run("DELETE FROM team_members WHERE PlayerId = ?", player);
    CloseHelpRequests(call, player);
    // The member's row is already gone, so an empty list means that nobody is left.
    if (!MembersOf(call.db, team).empty()) return;
    // Applications are not deleted by hand: the table declares ON DELETE CASCADE, which SQLite
    // applies only when foreign keys are enabled. Members refer to the team too, so their rows
    // must go first.
    call.db.Run("DELETE FROM teams WHERE TeamId = ?", team);
    call.db.Run("INSERT INTO dissolved_teams VALUES (?, ?)", team, call.now);
    Rooms::ForgetHistory(call.db, RoomOf(team));
}

TeamSettings ReadSettings(const Fields& body) {
    // Only a JoinPolicy of 1 asks for approval, and any other number makes the team open. The flag
    // is stored as 0 or 1, which Join reads back. A negative level becomes 0.
    return {.name = Words::AsName(body.String("TeamName")),
            .emblem = body.String("Emblem"),
            .minLevel = std::max(body.Number("MinLevel"), 0),
            .needsApproval = body.Number("JoinPolicy") == 1};
}

// Names of 4 and of 36 pass. Two teams may share a name, since the id in the suffix tells them
// apart.
std::optional<ErrorCode> CheckSettings(const TeamSettings& settings) {
    if (Words::Length(settings.name) < MinNameLength) return ErrorCode::TeamNameTooShort;
    if (Words::Length(settings.name) > MaxNameLength) return ErrorCode::TeamNameTooLong;
    if (Words::IsProfane(settings.name)) return ErrorCode::TeamNameProfane;
    if (!std::ranges::count(Samples::Emblems, settings.emblem)) return ErrorCode::UnknownEmblem;
    return std::nullopt;
}

// An action that takes at least this role in the caller's team.
auto As(Role role, Json (*action)(Call&, TeamId)) {
    // The team comes from the caller's own membership, never from the request, so an action can
    // rely on it. Role and action are captured by value because the handler outlives this call.
    return [=](Call& call) {
        const TeamId team = TeamOf(call.db, call.caller);
        if (!team) return Failure(ErrorCode::NotAMember);
        if (RoleOf(call.db, call.caller) < role) return Failure(ErrorCode::RoleTooLow);
        return action(call, team);
    };
}

Json Register(Call& call) {
    RecordProgressionScore(call);
    // The mark is lasting: from now on DescribeTeamMember adds the help state to the caller's own
    // profile. Registering again changes nothing.
    call.db.Run("INSERT OR IGNORE INTO team_registrations VALUES (?)", call.caller);
    Json reply = MyTeam(call);
    reply["TeamMemberState"] = HelpState(call);
    return reply;
}

Json Refresh(Call& call) {
    // Before the reply is made, so that it already shows what the bots gave.
    LetBotsHelp(call);
    return MyTeam(call);
}

Json Create(Call& call) {
    if (TeamOf(call.db, call.caller)) return Failure(ErrorCode::AlreadyInTeam);
    const TeamSettings settings = ReadSettings(call.body);
    if (const auto refusal = CheckSettings(settings)) return Failure(*refusal);
    RecordProgressionScore(call);
    // FoundTeam gives the id that Enlist needs. Everything that can be refused is checked above,
    // so no team is left without its leader by a refusal.
    Enlist(call, FoundTeam(call, settings), call.caller, Role::Admin);
    return MyTeam(call);
}

Json Join(Call& call) {
    const TeamId id = call.body.LongNumber("TeamId");
    const Json team = call.db.Row("SELECT MinLevel, JoinPolicy FROM teams WHERE TeamId = ?", id);
    if (team.is_null()) return Failure(ErrorCode::UnknownTeam);
    if (TeamOf(call.db, call.caller)) return Failure(ErrorCode::AlreadyInTeam);
    // Applies to applications as well: a full team takes none, even if it would have to approve
    // them.
    if (IsFull(call.db, id)) return Failure(ErrorCode::TeamFull);
    if (team["MinLevel"] > call.body.Number("Level")) return Failure(ErrorCode::LevelTooLow);

    RecordProgressionScore(call);
    // An open team takes the player at once, and another records an application. Run gives the
    // number of rows inserted, so 0 means that the same application is already waiting.
    if (team["JoinPolicy"] == 0) Enlist(call, id, call.caller, Role::Member);
    else if (!call.db.Run("INSERT OR IGNORE INTO team_applications VALUES (?, ?)", id, call.caller))
        return Failure(ErrorCode::ApprovalPending);
    // After an application the members are told too, as their list of applicants has grown.
    return Changed(call, id);
}

Json Leave(Call& call, TeamId team) {
    // A leader with company has to abdicate first. Alone, he may go, and Discharge dissolves the
    // team.
    if (RoleOf(call.db, call.caller) == Role::Admin && MembersOf(call.db, team).size() > 1)
        return Failure(ErrorCode::LeaderCannotLeave);
    Discharge(call, team, call.caller);
    Rooms::Release(call, call.caller, RoomOf(team));
    return Changed(call, team);
}

Json Edit(Call& call, TeamId team) {
    const TeamSettings settings = ReadSettings(call.body);
    if (const auto refusal = CheckSettings(settings)) return Failure(*refusal);
    const Json old = call.db.Row("SELECT TeamName, RenamedOn FROM teams WHERE TeamId = ?", team);
    // Both names are without suffix. Saving other settings under the same name is thus not a
    // renaming: it is allowed at any time and leaves RenamedOn alone.
    const bool isRenamed = old["TeamName"] != settings.name;
    // With an hour of 3600 seconds, a team renamed at 10000 is refused at 13599 and allowed at
    // 13600. FoundTeam stores 0, so a new team can be renamed at once.
    if (isRenamed && old["RenamedOn"] > call.now - RenameRestSeconds)
        return Failure(ErrorCode::TeamRenamedTooRecently);
    // FoldedName has to change together with TeamName, as Search looks only at the folded one.
    call.db.Run(R"(UPDATE teams SET TeamName = ?, FoldedName = ?, Emblem = ?, MinLevel = ?, JoinPolicy = ?,
                                    RenamedOn = iif(?, ?, RenamedOn) WHERE TeamId = ?)",
                settings.name, Words::Folded(settings.name), settings.emblem, settings.minLevel,
                settings.needsApproval, isRenamed, call.now, team);
    return Changed(call, team);
}

Json KickPlayer(Call& call, TeamId team) {
    const PlayerId member = call.body.LongNumber("PlayerId");
    if (TeamOf(call.db, member) != team) return Failure(ErrorCode::NotAMember);
    // An officer can remove members but no other officer, and a leader can remove both. Equal rank
    // is refused, so nobody can kick himself.
    if (RoleOf(call.db, member) >= RoleOf(call.db, call.caller)) return Failure(ErrorCode::RoleTooLow);
    Discharge(call, team, member);
    // TellMembers no longer reaches the one who was removed, hence this separate push.
    Rooms::PushUpdate(call, member, "Team");
    Rooms::Kick(call, member, RoomOf(team));
    return Changed(call, team);
}

// The old leader stays on as an officer.
Json Abdicate(Call& call, TeamId team) {
    const PlayerId heir = call.body.LongNumber("PlayerId");
    if (TeamOf(call.db, heir) != team) return Failure(ErrorCode::NotAMember);
    // This order matters when a leader names himself: he becomes officer and then leader again.
    // The other way round the team would end up without one.
    SetRole(call.db, call.caller, Role::Officer);
    SetRole(call.db, heir, Role::Admin);
    return Changed(call, team);
}

Json ApproveInvite(Call& call, TeamId team) {
    const PlayerId applicant = call.body.LongNumber("PlayerId");
    if (!HasApplied(call.db, team, applicant)) return Failure(ErrorCode::NotAMember);
    // Checked again, because the team may have filled up since the application. The applicant
    // cannot be in another team, since Enlist withdraws all applications.
    if (IsFull(call.db, team)) return Failure(ErrorCode::TeamFull);
    Enlist(call, team, applicant, Role::Member);
    return Changed(call, team);
}

Json IgnoreInvites(Call& call, TeamId team) {
    // The ids are passed as one JSON array, which json_each unfolds into rows. Only those who had
    // really applied come back, so others are not notified.
    const auto ignored = call.db.Numbers(
        R"(DELETE FROM team_applications WHERE TeamId = ? AND PlayerId IN (SELECT value FROM json_each(?))
           RETURNING PlayerId)",
        team, Json(call.body.Numbers("PlayerIds")));
    for (const PlayerId applicant : ignored) Rooms::PushUpdate(call, applicant, "Team");
    // With nothing removed, the members are not disturbed.
    return ignored.empty() ? MyTeam(call) : Changed(call, team);
}

Json Search(Call& call) {
    const auto found = call.db.Numbers(
        "SELECT TeamId FROM teams WHERE instr(FoldedName, ?) ORDER BY FoldedName LIMIT ? OFFSET ?",
        Words::Folded(Words::Trimmed(call.body.String("SearchTerm"))), PageSize(call),
        call.body.Number("Offset"));
    return Success({{"Results", Summaries(call, found)}});
}

// Those that the player can join, the youngest first.
Json Recommend(Call& call) {
    // Each joined row is a member, so count(*) is the size of the team, and a full one drops out.
    // Ids only rise, so the highest belongs to the youngest team.
    const auto found =
        call.db.Numbers(R"(SELECT TeamId FROM teams JOIN team_members USING (TeamId)
                                          WHERE MinLevel <= ? GROUP BY TeamId HAVING count(*) < ?
                                          ORDER BY TeamId DESC LIMIT ? OFFSET ?)",
                        call.body.Number("Level"), Capacity, PageSize(call), call.body.Number("Offset"));
    return Success({{"Results", Summaries(call, found)}});
}

Json GetSummaries(Call& call) {
    // Drops ids of teams that are gone, which Summaries could not describe. An id asked for twice
    // comes back once.
    const auto known =
        call.db.Numbers("SELECT TeamId FROM teams WHERE TeamId IN (SELECT value FROM json_each(?))",
                        Json(call.body.Numbers("TeamIds")));
    return Success({{"TeamSummaries", Summaries(call, known)}});
}

void AddToInit(Call& call, Json& reply) {
    reply["TeamConfiguration"] = {{"MaxGuildSizeDefault", Capacity},
                                  {"TeamRequestConfiguration", HelpLimits()}};
    reply["TeamEmblemOptions"] = Samples::Emblems;
    // Must precede MyTeam, whose answer goes into the reply.
    LetBotsHelp(call);
    if (const Json mine = MyTeam(call); mine.contains("NewTeam")) {
        reply["MyTeam"] = mine["NewTeam"];
        // Appends to the array that Init has put into the reply, so this can only run as an
        // extension of it.
        reply["Chat"]["Rooms"].push_back(mine["ChatRoom"]);
    }
}

// A leader's place goes to the next in rank and years.
void Forget(Call& call, Json&) {
    // No team has the id 0, so every team that had an application is told.
    WithdrawApplications(call, call.caller, 0);
    const TeamId team = TeamOf(call.db, call.caller);
    if (!team) return;
    Discharge(call, team, call.caller);
    Rooms::Release(call, call.caller, RoomOf(team));
    // The first row wins: of two officers who joined at 100 and 200, the former. If a leader is
    // still there, he comes first and keeps his role. If the team was dissolved, there is no
    // member to promote.
    const PlayerId senior = call.db.Number(
        "SELECT PlayerId FROM team_members WHERE TeamId = ? ORDER BY Role DESC, JoinedOn", team);
    SetRole(call.db, senior, Role::Admin);
    TellMembers(call, team);
}

}

TeamId FoundTeam(Call& call, const TeamSettings& settings) {
    // NULL lets SQLite choose the id, and the final 0 is RenamedOn. Settings are not checked here,
    // so callers with a player's input run CheckSettings first. The values follow the order of the
    // columns.
    return call.db.Number("INSERT INTO teams VALUES (NULL, ?, ?, ?, ?, ?, 0) RETURNING TeamId", settings.name,
                          Words::Folded(settings.name), settings.emblem, settings.minLevel,
                          settings.needsApproval);
}

// Expects a player without a team: PlayerId is the primary key of team_members, so a second
// membership cannot be inserted. Capacity, level and policy are for the caller to check.
void Enlist(Call& call, TeamId team, PlayerId player, Role role) {
    WithdrawApplications(call, player, team);
    call.db.Run("INSERT INTO team_members VALUES (?, ?, ?, ?)", player, team, int(role), call.now);
    Rooms::Admit(call, player, RoomOf(team), "Team");
}

TeamId TeamOf(Database& db, PlayerId player) {
    // Callers read 0 as no team, which no real team has as its id.
    return db.Number("SELECT TeamId FROM team_members WHERE PlayerId = ?", player);
}

std::vector<PlayerId> MembersOf(Database& db, TeamId team) {
    return db.Numbers("SELECT PlayerId FROM team_members WHERE TeamId = ?", team);
}

// Team 7 has the room "team-7". Every use of the room goes through here, so a changed form would
// cut teams off from their stored messages.
std::string RoomOf(TeamId team) { return Text("team-", team); }

void DescribeTeamMember(Call& call, PlayerId player, Json& profile) {
    const TeamId team = TeamOf(call.db, player);
    profile["GuildId"] = team;
    profile["GuildEmblem"] = call.db.String("SELECT Emblem FROM teams WHERE TeamId = ?", team);
    // The help state is shown to nobody but the player, and only after a "Register".
    if (player == call.caller &&
        call.db.Number("SELECT count(*) FROM team_registrations WHERE PlayerId = ?", player))
        profile["TeamMemberState"] = HelpState(call);
}

void AddTeams(Router& router) {
    // No id is given twice: clients and boards remember teams that are gone.
    router.Db().Define(R"(
        CREATE TABLE IF NOT EXISTS teams (
            TeamId INTEGER PRIMARY KEY AUTOINCREMENT, TeamName TEXT, FoldedName TEXT, Emblem TEXT,
            MinLevel INTEGER, JoinPolicy INTEGER, RenamedOn INTEGER);
        CREATE TABLE IF NOT EXISTS dissolved_teams (TeamId INTEGER PRIMARY KEY, DissolvedOn INTEGER);
        CREATE TABLE IF NOT EXISTS team_members (
            PlayerId INTEGER PRIMARY KEY, TeamId INTEGER REFERENCES teams, Role INTEGER, JoinedOn INTEGER);
        CREATE TABLE IF NOT EXISTS team_applications (
            TeamId INTEGER REFERENCES teams ON DELETE CASCADE, PlayerId INTEGER, PRIMARY KEY (TeamId, PlayerId));
        CREATE TABLE IF NOT EXISTS team_registrations (PlayerId INTEGER PRIMARY KEY))");
    router.Add("/Social/Team", Access::Signed,
               {{"Register", Register},
                {"Refresh", Refresh},
                {"Search", Search},
                {"Recommend", Recommend},
                {"GetSummaries", GetSummaries},
                {"Create", Create, Once},
                {"Join", Join, Once},
                {"Leave", As(Role::Member, Leave), Once},
                {"ApproveInvite", As(Role::Officer, ApproveInvite), Once},
                {"IgnoreInvites", As(Role::Officer, IgnoreInvites)},
                {"KickPlayer", As(Role::Officer, KickPlayer), Once},
                {"Edit", As(Role::Admin, Edit)},
                {"Abdicate", As(Role::Admin, Abdicate), Once}});
    // Both routes belong to other code. Extending them lets teams add to the first reply and clean
    // up when an account is deleted.
    router.Extend("/Social/Init", AddToInit);
    router.Extend("/Identity/DeleteAccount", Forget);
}

}
