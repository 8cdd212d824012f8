// Plays the authored game from the first wave through a prestige and prints what became of every wave.
//   evening [SEED [steady|beginner|idle [WAVE OF THE PRESTIGE]]]
#include "simulation/evening.h"

#include <QCoreApplication>
#include <cstdio>
#include <map>

#include "content/game_content.h"
#include "runtime/logging/logger.h"

using namespace Zedoza;
using namespace Zedoza::Game;

constexpr int WavesAfterPrestige = 10;

// The time is the total so far, not the bout's own: 125 seconds print as 2:05. The path is a
// fraction in the bout and a percentage here.
static void Print(const Bout& bout, int secondsPlayed) {
    std::printf("%4d %-4s  %3d:%02d  %-23s  %8.0f  %5d  %4.0f s  %3.0f %%  %s\n", bout.wave,
                bout.isBoss ? "boss" : "", secondsPlayed / 60, secondsPlayed % 60, bout.towers.c_str(),
                bout.coins, bout.moves, bout.longestWatch, 100 * bout.furthest, bout.isWon ? "won" : "LOST");
}

// Returns 0 when both parts are played through, 1 when the player gives up in either, and 2 for an
// unknown style.
int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    Logger::SetMinimumLevel(LogLevel::Error);
    const std::map<QString, Evening::Style> styles{{"steady", Evening::Style::Steady},
                                                   {"beginner", Evening::Style::Beginner},
                                                   {"idle", Evening::Style::Idle}};
    // Missing arguments take the defaults given here. A seed or wave that isn't a number becomes
    // 0.
    const QStringList arguments = application.arguments();
    const int seed = arguments.value(1, "1").toInt();
    const auto style = styles.find(arguments.value(2, "steady"));
    const int lastWave = arguments.value(3, "80").toInt();
    if (style == styles.end()) {
        std::puts("evening [SEED [steady|beginner|idle [WAVE OF THE PRESTIGE]]]");
        return 2;
    }

    const GameContent content;
    Evening evening(content.templates, Evening::NewSave(content.templates, seed), style->second);
    double seconds = 0;
    // Adds up fractions and cuts them only for printing, so the error doesn't grow: two bouts of
    // 30.6 s show 0:30 and 1:01. The sum runs on through the prestige.
    const auto print = [&](const Bout& bout) { Print(bout, static_cast<int>(seconds += bout.seconds)); };
    std::puts("wave         time  placed towers               coins  moves  watches   path  outcome");
    if (!evening.PlayThrough(lastWave, print)) {
        std::puts("The player gives up.");
        return 1;
    }
    // Asked before Prestige() changes the save that the number is worked out from.
    std::printf("Prestige. Scrolls won: %d\n", evening.ActivePlayer().CalcPrestigeScrolls());
    evening.Prestige();
    return evening.PlayThrough(WavesAfterPrestige, print) ? 0 : 1;
}
