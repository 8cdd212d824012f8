#include "sandbox/social/samples.h"

#include <algorithm>
#include <numeric>
#include <random>

#include "runtime/game_constants.h"
#include "sandbox/chat/rooms.h"
#include "sandbox/core/router.h"
#include "sandbox/core/words.h"
#include "sandbox/social/teams.h"

namespace Zedoza::Sandbox {

namespace {

constexpr PlayerId FirstBot = 101;  // far below the ids of game accounts

// From the most advanced down.
constexpr const char* BotNames[] = {
    "Old Bramble", "Maple",  "Thistledown", "Juniper", "Barnaby", "Hazel",  "Quill",    "Mossback",
    "Wren",        "Tansy",  "Pipkin",      "Sorrel",  "Fennel",  "Nettle", "Clover",   "Burdock",
    "Dewdrop",     "Cobnut", "Minnow",      "Teasel",  "Yarrow",  "Sedge",  "Bilberry", "Puddle"};

struct SampleTeam {
    const char* name;
    const char* emblem;
    int size;
    const char* welcome;
};

// They take the bots in turn. All are open to all: no bot would approve a request, and no play raises
// the level that a team can ask for.
constexpr SampleTeam Teams[] = {
    {"Elder Oaks", "Oak", 5, "We have held this hollow since the first lantern. Welcome."},
    {"Moonlit Watch", "Moon", 5, "Ask for coins whenever you need them. Somebody is always awake."},
    {"Lantern Keepers", "Lantern", 6, "Come in, the kettle is on! Ask for coins if you run short."},
    {"Mushroom Circle", "Mushroom", 4, "New here? Merge early, and keep your best tower by the bend."},
};

void SettleBots(Call& call) {
    for (int index = 0; const char* name : BotNames) {
        call.db.Run(
            R"(INSERT INTO profiles (PlayerId, AppId, ScreenName, FoldedName, HasCustomScreenName, AvatarUrl,
                                             Country)
                       VALUES (?, ?, ?, ?, TRUE, ?, 'BOT'))",
            FirstBot + index, Game::GameConstants::AppId, name, Words::Folded(name),
            "Avatar:" + Samples::Avatars[1 + index % (Samples::Avatars.size() - 1)]);
        if (index % 6 == 5)
            call.db.Run("INSERT INTO social_logins VALUES (?1, -?1, ?2, '')", FirstBot + index, name);
        ++index;
    }
}

// From 1 to 48, which a player can overtake: a score is a player's level, and there are 60. The other level
// is one that no play raises, so the bots show none either.
void RankBots(Call& call) {
    call.db.Run(
        R"(UPDATE profiles SET Level = 0, ProgressionScore = (?1 - PlayerId) * (24 + ?1 - PlayerId) / 24
                   WHERE Country = 'BOT')",
        FirstBot + std::ssize(BotNames));
}

void SettleTeams(Call& call) {
    for (PlayerId bot = FirstBot; const SampleTeam& sample : Teams) {
        const TeamId team = FoundTeam(call, {sample.name, sample.emblem});
        Rooms::Write(call, RoomOf(team), bot, sample.welcome);
        for (int seat = 0; seat < sample.size; ++seat)
            Enlist(call, team, bot++, seat == 0 ? Role::Admin : seat == 1 ? Role::Officer : Role::Member);
    }
}

}

std::vector<PlayerId> Samples::Bots() {
    std::vector<PlayerId> bots(std::size(BotNames));
    std::iota(bots.begin(), bots.end(), FirstBot);
    return bots;
}

bool Samples::IsBot(PlayerId player) {
    return player >= FirstBot && player < FirstBot + std::ssize(BotNames);
}

std::int64_t Samples::Score(PlayerId bot, std::int64_t contest, double share, int best) {
    // Each contest ranks them anew, but so that those with the same face stay apart: they lie eight names
    // from each other, and a step of the ranks is an odd number of names.
    constexpr std::int64_t Steps[] = {5, 7, 11, 13}, Count = std::size(BotNames);
    std::mt19937 luck(contest * 1000 + bot);
    const std::int64_t rank = ((bot - FirstBot) * Steps[contest % 4] + contest / 4) % Count;
    const double zeal = (double(rank) + double(luck()) / std::mt19937::max()) / Count;
    const double progress = 0.1 + 0.9 * std::clamp(share, 0.0, 1.0);
    return 1 + std::int64_t(zeal * progress * (best - 1));
}

void AddSamples(Router& router) {
    router.Run([](Call& call) {
        if (!call.db.Number("SELECT count(*) FROM profiles WHERE PlayerId = ?", FirstBot)) {
            SettleBots(call);
            SettleTeams(call);
        }
        RankBots(call);  // also those whom an earlier game settled
    });
    // Each was last seen some hours ago, whenever one looks.
    router.Extend("/Social/Init", [](Call& call, Json&) {
        call.db.Run(
            "UPDATE profiles SET LastSeenTimestamp = ? - (PlayerId % 7 + 1) * ? WHERE Country = 'BOT'",
            call.now, HourSeconds);
    });
}

}
