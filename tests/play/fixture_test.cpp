/*
 * Tests the fixture itself: that it taps and reads only what a player could reach, that it fails
 * for mistakes in layouts, sounds and texts, and that its backend shares configuration and clock
 * with the game. The first two put small layouts of their own on the running game's screen. Where
 * a failure is the right result, gtest's own check for failures catches it.
 */
#include <gtest/gtest-spi.h>

#include "content/configuration/remote_configuration_manager.h"
#include "play/game_test.h"
#include "player/player.h"
#include "presentation/asset_manager.h"
#include "presentation/sound_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/configuration/environment.h"
#include "runtime/service_locator.h"
#include "runtime/texts/loc.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/ui_manager.h"

// Hundreds of tests believe what the fixture tells them.
namespace Zedoza::Game {

namespace {

using namespace std::chrono_literals;

// A list far longer than its window, with rows of 150, 190 and 230 in turn, so that a row's place
// can't be had from one fixed height. Rows are reused, and "astray" lies far down the page.
constexpr auto Roster = R"(
import QtQuick
import Zedoza.Game
Item {
    id: roster
    property string chosen
    Text { objectName: "chosen"; text: roster.chosen }
    TextInput { objectName: "field"; y: 200; width: 600; height: 150; text: "old"; maximumLength: 6 }
    GameButton { objectName: "astray"; y: 3000; width: 100; height: 100 }
    ListView {
        objectName: "list"
        y: 400; width: 1000; height: 1000; clip: true; reuseItems: true
        model: 300
        delegate: Item {
            required property int index
            width: 1000; height: 150 + index % 3 * 40
            Text { text: "Owl " + parent.index + "." }
            GameButton { objectName: "choose"; x: 800; width: 150; height: 150; onClicked: roster.chosen = parent.index }
        }
    }
})";

void Place(const QByteArray& layout) {
    // The name is the same each time, so a later call gives it a new layout before it is added.
    ServiceLocator::AssetManager->SetLayout("Placed", layout);
    ServiceLocator::UI->AddHUDElement("Placed");
}

}

TEST_F(GameTest, ReachesWhatAFingerReaches) {
    Open();
    Place(Roster);
    Tap("choose");
    EXPECT_EQ(Read("chosen"), "0");
    // The rows before it take 83 * 570 + 150 = 47460, while the list shows 1000, so the fixture
    // must scroll before it can tap.
    Tap("choose", Row("list", 250));
    EXPECT_EQ(Read("chosen"), "250");
    EXPECT_FALSE(Shows("Owl 0."));
    Tap("choose", RowWith("list", "Owl 17."));
    EXPECT_EQ(Read("chosen"), "17");
    // Replaces "old" and stops at six characters. The umlaut counts as one of them, though it
    // takes two bytes.
    Type("field", "Dächse! ");
    EXPECT_EQ(Read("field"), "Dächse");
    EXPECT_THROW(Tap("astray"), std::runtime_error);

    // Both are open at once, and names and taps must go to the upper one. What lies beneath, the
    // list and the settings button, is out of reach.
    const auto lower = AlertDialog::Display("Lower", "", "First");
    const auto upper = AlertDialog::Display("Upper", "", "Second");
    EXPECT_EQ(Read("okButton"), "Second");
    EXPECT_FALSE(IsOnScreen("list"));
    EXPECT_THROW(Tap("settingsButton"), std::runtime_error);
    TapText("Second");
    EXPECT_TRUE(upper.isReady() && !lower.isReady());
    EXPECT_EQ(TopDialog(), "AlertDialog");
    // Closes the lower one, the last that is left.
    PressBack();
    EXPECT_EQ(TopDialog(), "");
}

TEST_F(GameTest, FailsForWhatIsMisspeltOrMissing) {
    Open();
    const auto watch = [this](const std::function<void()>& mistake) {
        // Must outlive the Step, since a faulty binding or a missing picture may be reported only
        // when a frame is made. What it has seen becomes a failure when it goes out of scope.
        const ErrorWatch errors;
        mistake();
        Step();
    };
    const auto place = [&](QByteArray item) {
        watch([&] { Place("import QtQuick\nimport UI.Kit\n" + item); });
    };
    // Each of these passes only if exactly one failure is raised and its text holds the second
    // argument.
    EXPECT_NONFATAL_FAILURE(place("Text { id: label; text: label.bodyy }"), "undefined");
    EXPECT_NONFATAL_FAILURE(place("Picture { art: 'Icons/Nothing' }"), "Icons/Nothing");
    EXPECT_NONFATAL_FAILURE(watch([] { ServiceLocator::Sound->PlayClip("Silence"); }), "Silence");
    EXPECT_NONFATAL_FAILURE(watch([] { Loc::alize("no_such_key"); }), "no_such_key");
    // The watch ends with the statement, and an expected error that hasn't come by then is a
    // failure too.
    EXPECT_NONFATAL_FAILURE(ErrorWatch().ExpectError("never said"), "never said");

    const auto allowAll = [] {
        ErrorWatch errors;
        // An empty text allows every ordinary message, so the first warning passes. The second
        // comes from a QML file and must fail all the same.
        errors.AllowError("");
        qWarning("The backend is down");
        qWarning("file:///Shop.qml:3: TypeError");
    };
    EXPECT_NONFATAL_FAILURE(allowAll(), "Shop.qml");
}

TEST_F(GameTest, GetsConfigurationAndExperimentsFromItsBackend) {
    // The backend says 5 for the price, and the experiment, with its single treatment, changes
    // that to 1. The other key isn't part of the experiment and keeps its 4.
    SetBackend({.remoteConfig = R"({"app_open_ads": {"intVal": 4}, "price": {"intVal": 5}})",
                .experiments = R"({"1": {
                    "instanceId": 1, "experimentName": "sale", "hashRate": 100, "endTime": 4000000000,
                    "treatmentsRaw": "[{\"Weight\": 1, \"RemoteConfigChanges\": [{\"RemoteConfigKey\": \"price\", \"NewValue\": \"1\"}]}]",
                    "requirementsRaw": "[]"}})"});
    Open();
    EXPECT_EQ(ActivePlayer().GetExperimentVariant("app_open_ads", 0), 4);
    EXPECT_EQ(ServiceLocator::RemoteConfiguration->GetInt("price", 0), 1);
}

TEST_F(GameTest, StartsFromAGivenPlayerAndKeepsOneTimeWithTheBackend) {
    UseDeveloperBuild();
    // The build is chosen first, because Given starts the game.
    Given([](Player& player) { player.ProgressWaves(4); });
    EXPECT_FALSE(Environment::Current->IsProduction());
    EXPECT_GE(ActivePlayer().CurWaveNumber(), 4);
    Picture("Battle");

    const DateTime start = GameTime::Now();
    // If the backend kept a time of its own, the restart would undo the three days. So the
    // difference must still be 72 * 3600 = 259200 seconds, give or take five.
    PassTime(72h);
    Restart();  // asks the backend for the time
    EXPECT_NEAR(ToSeconds(GameTime::Now() - start), 72 * 3600, 5);
}

}
