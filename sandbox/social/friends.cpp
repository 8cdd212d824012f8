// Following, and the social network: on this machine all who have logged in to it are each other's friends.

#include "sandbox/social/friends.h"

#include "sandbox/core/accounts.h"
#include "sandbox/core/router.h"
#include "sandbox/social/profiles.h"

namespace Zedoza::Sandbox {

namespace {

// Null when the player has no login; the callers here test for that.
Json LoginOf(Database& db, PlayerId player) {
    return db.Row("SELECT FacebookId, FirstName, LastName FROM social_logins WHERE PlayerId = ?", player);
}

Json Friends(Call& call) {
    Json friends = Json::array();
    // Friendship needs a login on both sides, so a caller without one gets an empty list.
    if (LoginOf(call.db, call.caller).is_null()) return friends;
    for (const PlayerId each :
         call.db.Numbers("SELECT PlayerId FROM social_logins WHERE PlayerId != ? LIMIT ?", call.caller,
                         MaxStrangersListed))
        friends.push_back(Profile(call, each));
    return friends;
}

// A login that another player holds moves over once that is confirmed. A limited login cannot ask.
Json Connect(Call& call) {
    // The two kinds of login arrive under different names but are verified and stored alike. The
    // kind matters again only when another player holds the account.
    const bool isLimited = call.body.Has("FacebookLimited");
    const Fields login = call.body.Object(isLimited ? "FacebookLimited" : "Facebook");
    const std::int64_t user = Accounts::VerifiedSocialNetworkUser(login);
    // Zero stands for a login that could not be verified.
    if (!user) return Failure(ErrorCode::Refused);
    // The same account may connect again, which refreshes the stored names. A second account is
    // refused as long as the first is connected.
    if (const Json own = LoginOf(call.db, call.caller); !own.is_null() && own["FacebookId"] != user)
        return Failure(ErrorCode::AlreadyConnected);

    const PlayerId holder = call.db.Number("SELECT PlayerId FROM social_logins WHERE FacebookId = ?", user);
    // Nothing has been written yet. If player 7 holds the account and player 9 connects, 9 first
    // gets the profile of 7 to decide on; the same call with "Confirm" then goes on to the
    // REPLACE. A limited login goes there at once.
    if (holder && holder != call.caller && !isLimited && !login.Flag("Confirm"))
        return Success({{"RequiresConfirm", true}, {"ExistingProfile", Profile(call, holder)}});

    // PlayerId and FacebookId are both unique, and REPLACE removes the rows that conflict with
    // either. So one statement overwrites the caller's old row and takes the account from its
    // former holder, where a plain INSERT would fail.
    call.db.Run("REPLACE INTO social_logins VALUES (?, ?, ?, ?)", call.caller, user,
                login.String("FirstName"), login.String("LastName"));
    return Success({{"RequiresConfirm", false},
                    {"NewProfile", Profile(call, call.caller)},
                    {"FBMe", LoginOf(call.db, call.caller)},
                    {"NewFriends", Friends(call)}});
}

Json UpdateFollowing(Call& call) {
    const PlayerId followed = call.body.LongNumber("FollowingPid");
    // Unfollowing does not ask whether the other player still exists, so that a stale entry can be
    // removed. Without such an entry it changes nothing and succeeds as well.
    if (!call.body.Flag("IsFollowing"))
        call.db.Run("DELETE FROM follows WHERE Follower = ? AND Followed = ?", call.caller, followed);
    else if (followed != call.caller && IsLivingPlayer(call.db, followed))
        call.db.Run("INSERT OR IGNORE INTO follows VALUES (?, ?)", call.caller, followed);
    else return Failure(ErrorCode::UnknownPlayer);
    return Success({{"CurrentPlayer", Profile(call, call.caller)}});
}

void Forget(Call& call, Json&) {
    call.db.Run("DELETE FROM social_logins WHERE PlayerId = ?", call.caller);
    // Removes both directions, so that the deleted player stays in nobody's list of followed
    // players or followers.
    call.db.Run("DELETE FROM follows WHERE ? IN (Follower, Followed)", call.caller);
}

}

void DescribeFriendships(Call& call, PlayerId player, Json& profile) {
    // A higher rowid means a later follow, so the newest come first and the limit cuts off the
    // oldest. Following somebody again is ignored by the table and does not move them up.
    profile["FollowingPlayerIds"] =
        call.db.Numbers("SELECT Followed FROM follows WHERE Follower = ? ORDER BY rowid DESC LIMIT ?", player,
                        MaxStrangersListed);
    profile["FollowerPlayerIds"] =
        call.db.Numbers("SELECT Follower FROM follows WHERE Followed = ? ORDER BY rowid DESC LIMIT ?", player,
                        MaxStrangersListed);
    if (player != call.caller) return;
    // The field is added only when there is a login; otherwise the profile goes without it.
    if (const Json login = LoginOf(call.db, player); !login.is_null())
        profile["SocialNetworkSettings"]["FacebookSettings"] = login;
}

void AddFriends(Router& router) {
    router.Db().Define(R"(
        CREATE TABLE IF NOT EXISTS social_logins (
            PlayerId INTEGER PRIMARY KEY, FacebookId INTEGER UNIQUE, FirstName TEXT, LastName TEXT);
        CREATE TABLE IF NOT EXISTS follows (Follower INTEGER, Followed INTEGER, PRIMARY KEY (Follower, Followed)))");
    router.Add("/Social", Access::Signed, {{"SocialNetwork", Connect}, {"UpdateFollowing", UpdateFollowing}});
    // Puts the friends in the reply under "Friends", built by the same function that fills
    // "NewFriends" after a login.
    router.Extend("/Social/Init", [](Call& call, Json& reply) { reply["Friends"] = Friends(call); });
    router.Extend("/Identity/DeleteAccount", Forget);
}

}
