#pragma once

#include <QTemporaryDir>
#include <gtest/gtest.h>

#include "play/played_game.h"
#include "play/quiet_adverts.h"
#include "runtime/configuration/settings.h"
#include "runtime/game_constants.h"
#include "ui/error_watch.h"

namespace Zedoza::Game {

// The fixture of every screen: the whole game on a new device, with a backend of its own. A test says what
// is special about the start, if anything, and then begins with Open() or Given(...):
//
//     SetBackend({.remoteConfig = ...});
//     Given([](Player& player) { player.ProgressWaves(20); });
//     Tap("settingsButton");
//     Picture("Settings");
//
// Screen has the eyes and fingers, PlayedGame the waits and clocks, ErrorWatch the errors that are meant.
class GameTest : public testing::Test, public ErrorWatch, private QTemporaryDir, public PlayedGame {
protected:
    GameTest() : PlayedGame(path().toStdString(), Closed{}) {
        AllowError(EverydayError);
        AllowError("Requested a local notification in the past");  // for a reward that was left lying
        for (const char* words : EverydayAdErrors) AllowError(words);
    }

    static void UseDeveloperBuild() { GameConstants::SetDeveloperBuild(true); }
    static void UseSocialOffline() { Settings::Current().isSocialOffline = true; }
};

}
