// The start of a social session, and what players show of themselves. Each other family adds its own share to
// the reply to "Init".

#include "sandbox/social/profiles.h"

#include <algorithm>

#include "sandbox/contests/leagues.h"
#include "sandbox/core/router.h"
#include "sandbox/core/words.h"
#include "sandbox/social/friends.h"
#include "sandbox/social/future_dates.h"
#include "sandbox/social/samples.h"
#include "sandbox/social/teams.h"

namespace Zedoza::Sandbox {

namespace {

// Player profiles live in the profiles table, and the handlers here read or change the caller's
// row, then mostly answer with the profile read back through Profile. A trigger makes the row with
// each new game account, so the handlers only update it. Names pass through CheckName, and avatars
// through IsAvatar. Profile also gathers what the friends, teams and leagues code adds for a
// player, and the lookups by id and by name go through Profiles. AddProfiles defines the tables
// and binds the handlers to their routes.
constexpr int MinNameLength = 3, MaxNameLength = 30;
constexpr int RenamesPerDay = 5;
constexpr std::size_t MaxMetaBytes = 1 << 10;

// Handlers call it after their writes, since the profile is read afresh from the database.
Json CurrentPlayer(Call& call) { return Success({{"CurrentPlayer", Profile(call, call.caller)}}); }

// Needs an existing row, as it only updates. It also moves LastSeenTimestamp, so whoever wants the
// earlier value must read it first.
void RecordMeta(Call& call) {
    call.db.Run(
        "UPDATE profiles SET ClientTrustedMeta = ?, Level = ?, LastSeenTimestamp = ? WHERE PlayerId = ?",
        call.body.String("ClientMeta", MaxMetaBytes), call.body.Number("Level"), call.now, call.caller);
}

Json Init(Call& call) {
    ForgetFutureDates(call);
    // Read before RecordMeta, which sets LastSeenTimestamp to now. The column starts at 0, so only
    // a profile never seen before counts as new; in the other order nobody would.
    const bool isNew =
        call.db.Number("SELECT LastSeenTimestamp = 0 FROM profiles WHERE PlayerId = ?", call.caller);
    RecordMeta(call);
    call.db.Run("UPDATE profiles SET Language = ?, Platform = ?, AppVersion = ? WHERE PlayerId = ?",
                call.body.String("Language", MaxLabelBytes), call.body.String("Platform", MaxLabelBytes),
                call.body.String("AppVersion", MaxLabelBytes), call.caller);
    // "Rooms" must be an array from the start: the teams code extends this reply and appends the
    // room of the caller's team to it.
    return Success(
        {{"CurrentPlayer", Profile(call, call.caller)},
         {"IsNew", isNew},
         {"Bots", Samples::Bots()},
         {"AvatarOptions", Samples::Avatars},
         {"Chat", {{"ChatUrl", call.site.chatAddress}, {"Enabled", true}, {"Rooms", Json::array()}}}});
}

Json UpdateMeta(Call& call) {
    RecordMeta(call);
    RecordProgressionScore(call);
    return Success();
}

Json ResolveProfiles(Call& call) {
    const std::vector<PlayerId> players = call.body.Numbers("PlayerIds");
    // Each profile costs several queries, so a longer list is refused outright and not cut short.
    if (players.size() > MaxProfilesAtOnce) return Failure(ErrorCode::UnreadableRequest);
    return Success({{"Results", Profiles(call, players)}});
}

Json FindPlayer(Call& call) {
    const std::string term =
        Words::Folded(Words::Trimmed(call.body.Object("QueryArgs").String("SearchTerm")));
    // With instr, unlike LIKE, a % or _ in the term is an ordinary character. Deleted players have
    // no FoldedName, and instr gives NULL for them.
    const auto found =
        call.db.Numbers(R"(SELECT PlayerId FROM profiles WHERE instr(FoldedName, ?) AND NOT IsDeleted
                                          ORDER BY FoldedName LIMIT ? OFFSET ?)",
                        term, PageSize(call), call.body.Number("Offset"));
    return Success({{"SearchResults", Profiles(call, found)}});
}

// Never an address: the clients of all who see the profile would fetch it.
bool IsAvatar(const std::string& avatar) {
    // So "Avatar:Owl" passes and a bare "Owl" does not. The first value is the one that
    // UpdateProfilePicture stores.
    return avatar == "profile_picture" || std::ranges::any_of(Samples::Avatars, [&](const std::string& name) {
               return avatar == "Avatar:" + name;
           });
}

// Both bounds are inclusive: names of 3 and of 30 pass. It covers only the form of a name; whether
// it is taken is for Rename to find out.
std::optional<ErrorCode> CheckName(const std::string& name) {
    if (Words::Length(name) < MinNameLength) return ErrorCode::ScreenNameTooShort;
    if (Words::Length(name) > MaxNameLength) return ErrorCode::ScreenNameTooLong;
    if (Words::IsProfane(name)) return ErrorCode::ScreenNameProfane;
    return std::nullopt;
}

// Gives nothing when the name is accepted or unchanged, otherwise the reason for refusal. Every
// check comes before the new name is written, so a refused name neither changes the profile nor
// counts towards the day's limit.
std::optional<ErrorCode> Rename(Call& call, const std::string& name) {
    // Who only changes the avatar sends the name as it is shown, without its suffix.
    const std::string old = call.db.String("SELECT ScreenName FROM profiles WHERE PlayerId = ?", call.caller);
    // For "Keeper#123" both "Keeper#123" and "Keeper" count as unchanged. Without a '#', rfind
    // gives npos and substr the whole name. Returning here spares an avatar change from the daily
    // limit.
    if (name == old || name == old.substr(0, old.rfind('#'))) return std::nullopt;

    if (const auto refusal = CheckName(name)) return refusal;
    const std::string folded = Words::Folded(name);
    // Compares folded names, which Rename stores without the suffix. A first name is folded with
    // its number, as "keeper#123", so it does not block "Keeper". The caller's own row is left
    // out, so that one can change just the capitals of one's name.
    if (call.db.Number("SELECT count(*) FROM profiles WHERE FoldedName = ? AND PlayerId != ?", folded,
                       call.caller))
        return ErrorCode::ScreenNameTaken;
    // Clears outdated renames of all players, so the count below covers a sliding day and the
    // table stays small. With five left for the caller, the sixth is refused until the oldest has
    // aged out.
    call.db.Run("DELETE FROM renames WHERE RenamedOn <= ?", call.now - DaySeconds);
    if (call.db.Number("SELECT count(*) FROM renames WHERE PlayerId = ?", call.caller) >= RenamesPerDay)
        return ErrorCode::ScreenNameTooFrequent;

    call.db.Run("INSERT INTO renames VALUES (?, ?)", call.caller, call.now);
    call.db.Run(
        "UPDATE profiles SET ScreenName = ?, FoldedName = ?, HasCustomScreenName = TRUE WHERE PlayerId = ?",
        Words::Suffixed(name, call.caller), folded, call.caller);
    return std::nullopt;
}

Json UpdateScreenName(Call& call) {
    // The name goes first, and a refusal there leaves the avatar as it was. An empty avatar means
    // that it stays.
    if (const auto refusal = Rename(call, Words::AsName(call.body.String("NewScreenName"))))
        return Failure(*refusal);
    if (const std::string avatar = call.body.String("AvatarUrl"); !avatar.empty()) {
        if (!IsAvatar(avatar)) return Failure(ErrorCode::Refused);
        call.db.Run("UPDATE profiles SET AvatarUrl = ? WHERE PlayerId = ?", avatar, call.caller);
    }
    return CurrentPlayer(call);
}

Json UpdatePrivateProfile(Call& call) {
    const std::string name = Words::AsName(call.body.String("PrivateName"));
    const std::string avatar = call.body.String("PrivateAvatarUrl");
    if (const auto refusal = CheckName(name)) return Failure(*refusal);
    if (!avatar.empty() && !IsAvatar(avatar)) return Failure(ErrorCode::Refused);
    // Private names need not be unique and carry no suffix or daily limit. An empty avatar becomes
    // NULL through nullif, and ifnull then keeps the stored one.
    call.db.Run(
        R"(UPDATE profiles SET PrivateName = ?, PrivateAvatarUrl = ifnull(nullif(?, ''), PrivateAvatarUrl)
                   WHERE PlayerId = ?)",
        name, avatar, call.caller);
    return CurrentPlayer(call);
}

// Clients keep a picture under its time, so no two have the same.
Json UpdateProfilePicture(Call& call) {
    // Two pictures at time 1000 get 1000 and 1001, and the time never runs backwards even if the
    // clock does.
    call.db.Run(R"(UPDATE profiles SET AvatarUrl = 'profile_picture',
                   ProfilePictureTimestamp = max(?, ProfilePictureTimestamp + 1) WHERE PlayerId = ?)",
                call.now, call.caller);
    // The reports were about the picture now replaced.
    call.db.Run("DELETE FROM picture_reports WHERE PlayerId = ?", call.caller);
    return CurrentPlayer(call);
}

Json ReportProfilePicture(Call& call) {
    const PlayerId reported = call.body.LongNumber("PlayerId");
    if (!IsLivingPlayer(call.db, reported)) return Failure(ErrorCode::UnknownPlayer);
    // The primary key pairs the reported player with the reporter, so a repeated report is ignored
    // and ProfilePictureReports counts people, not requests.
    call.db.Run("INSERT OR IGNORE INTO picture_reports VALUES (?, ?)", reported, call.caller);
    return Success();
}

// Of the three requests under this name only the registration leaves a trace: there is no push service here.
Json Notifications(Call& call) {
    // One token is kept for each player and device: a new one replaces the old. The device id
    // lands in the column IDFA.
    if (const std::string token = call.body.Object("Register").String("Token"); !token.empty())
        call.db.Run("REPLACE INTO device_tokens VALUES (?, ?, ?, ?)", call.caller,
                    call.body.String("DeviceId"), call.body.String("Platform"), token);
    return Success();
}

// Old messages and boards still name the player.
void Forget(Call& call, Json&) {
    // REPLACE drops the old row and inserts one with just these four columns, so all others fall
    // back to their defaults. FoldedName becomes NULL, which hides the player from the search and
    // frees the name for others.
    call.db.Run(R"(REPLACE INTO profiles (PlayerId, AppId, ScreenName, IsDeleted)
                   SELECT PlayerId, AppId, 'Deleted', TRUE FROM profiles WHERE PlayerId = ?)",
                call.caller);
    call.db.Run("DELETE FROM device_tokens WHERE PlayerId = ?", call.caller);
}

}

Json Profile(Call& call, PlayerId player) {
    Json profile = call.db.Row(R"(
        SELECT PlayerId, AppId, ScreenName, HasCustomScreenName, AvatarUrl, ClientTrustedMeta, Level,
               ProgressionScore, Country, Language, LastSeenTimestamp, IsDeleted, ProfilePictureTimestamp,
               (SELECT count(*) FROM picture_reports WHERE PlayerId = ?1) AS ProfilePictureReports
        FROM profiles WHERE PlayerId = ?1)",
                               player);
    // Must come before the additions below, which would turn the null into an object and make an
    // unknown player look real.
    if (profile.is_null()) return profile;
    // Private name, platform and device tokens go to the player alone. Whatever others must not
    // see belongs in this branch.
    if (player == call.caller) {
        profile.update(call.db.Row(
            "SELECT PrivateName, PrivateAvatarUrl, Platform, AppVersion FROM profiles WHERE PlayerId = ?",
            player));
        profile["DeviceTokens"] =
            call.db.Rows("SELECT Platform, IDFA, Token FROM device_tokens WHERE PlayerId = ?", player);
    }
    DescribeFriendships(call, player, profile);
    DescribeTeamMember(call, player, profile);
    DescribeLeaguePlayer(call, player, profile);
    return profile;
}

Json Profiles(Call& call, const std::vector<PlayerId>& players) {
    Json profiles = Json::object();
    // Unknown ids are left out, and an id given twice ends up under one key, so the result can be
    // shorter than the list.
    for (const PlayerId player : players)
        if (Json profile = Profile(call, player); !profile.is_null())
            profiles[std::to_string(player)] = std::move(profile);
    return profiles;
}

bool IsLivingPlayer(Database& db, PlayerId player) {
    return db.Number("SELECT NOT IsDeleted FROM profiles WHERE PlayerId = ?", player);
}

void RecordProgressionScore(Call& call) {
    // A negative score is stored as 0. The score may fall, since it is not compared with the old
    // one.
    call.db.Run("UPDATE profiles SET ProgressionScore = max(?, 0) WHERE PlayerId = ?",
                call.body.Number("ProgressionScore"), call.caller);
}

// The lower bound matters: SQLite takes a negative LIMIT as no limit at all. A count of -1 becomes
// 0, and 500 becomes 100.
int PageSize(const Call& call) { return std::clamp(call.body.Number("Count"), 0, 100); }

void AddProfiles(Router& router) {
    // The defaults also serve Forget, which relies on them to blank a deleted profile, and Init,
    // which takes a LastSeenTimestamp of 0 as never seen.
    router.Db().Define(R"(
        CREATE TABLE IF NOT EXISTS profiles (
            PlayerId INTEGER PRIMARY KEY, AppId INTEGER, ScreenName TEXT, FoldedName TEXT,
            HasCustomScreenName BOOLEAN DEFAULT FALSE, AvatarUrl TEXT DEFAULT 'Avatar:Anon',
            PrivateName TEXT DEFAULT '', PrivateAvatarUrl TEXT DEFAULT '', ClientTrustedMeta TEXT DEFAULT '{}',
            Level INTEGER DEFAULT 1, ProgressionScore INTEGER DEFAULT 0, Country TEXT DEFAULT 'US',
            Language TEXT DEFAULT 'en-US', Platform TEXT DEFAULT '', AppVersion TEXT DEFAULT '',
            LastSeenTimestamp INTEGER DEFAULT 0, ProfilePictureTimestamp INTEGER DEFAULT 0,
            IsDeleted BOOLEAN DEFAULT FALSE);
        CREATE TRIGGER IF NOT EXISTS first_profile AFTER INSERT ON game_accounts BEGIN
            INSERT INTO profiles (PlayerId, AppId, ScreenName, FoldedName) VALUES
                (new.GameAccountId, new.AppId, 'Keeper#' || new.GameAccountId, 'keeper#' || new.GameAccountId);
        END;
        CREATE TABLE IF NOT EXISTS renames (PlayerId INTEGER, RenamedOn INTEGER);
        CREATE TABLE IF NOT EXISTS picture_reports (
            PlayerId INTEGER, ReportedBy INTEGER, PRIMARY KEY (PlayerId, ReportedBy));
        CREATE TABLE IF NOT EXISTS device_tokens (
            PlayerId INTEGER, IDFA TEXT, Platform TEXT, Token TEXT, PRIMARY KEY (PlayerId, IDFA)))");
    router.AddAlias("/Social", "/SocialCompressed");
    router.Add("/Social", Access::Signed,
               {{"Init", Init},
                {"UpdateMeta", UpdateMeta},
                {"ResolveProfiles", ResolveProfiles},
                {"UpdateScreenName", UpdateScreenName},
                {"UpdatePrivateProfile", UpdatePrivateProfile},
                {"UpdateProfilePicture", UpdateProfilePicture},
                {"Notifications", Notifications},
                {"ClaimInstallAttribution", CurrentPlayer}});  // nobody installs by invitation here
    router.Add("/Social/Search", Access::Signed, {{"FindPlayer", FindPlayer}});
    router.Add("/Social/PlayerReporting", Access::Signed, {{"ProfilePicture", ReportProfilePicture}});
    router.Extend("/Identity/DeleteAccount", Forget);
}

}
