/*
 * Checks that the tour of stops opens each dialog a player can meet. The expected names come from
 * the layouts on disk, less those that the devtools sources mention. Each stop is then prepared,
 * opened, stepped, drawn and struck off before the tour goes back to the battle, and whatever is
 * left at the end was never opened.
 */
#include "play/screen_tour.h"

#include <QDirIterator>
#include <set>

#include "play/game_test.h"
#include "runtime/resources.h"

namespace Zedoza::Game {

// The layouts of dialogs, but for those that the developers' tools open.
static std::set<std::string> ListPlayersDialogs() {
    const QDir assets(ResourceRoot());
    QByteArray tools;
    for (QDirIterator sources(assets.filePath("../src/devtools"), {"*.cpp"}, QDir::Files,
                              QDirIterator::Subdirectories);
         sources.hasNext();)
        if (QFile source(sources.next()); source.open(QFile::ReadOnly)) tools += source.readAll();

    std::set<std::string> dialogs;
    for (QDirIterator layouts(assets.path(), {"*Dialog*.qml"}, QDir::Files, QDirIterator::Subdirectories);
         layouts.hasNext();) {
        // Cutting the four characters of ".qml" turns UI/Dialogs/AlertDialog.qml into
        // UI/Dialogs/AlertDialog, the form that NameOf must give for erase to match.
        const QString path = assets.relativeFilePath(layouts.next()).chopped(4);
        if (!path.startsWith("UI/Widgets") && !tools.contains(path.toUtf8()))
            dialogs.insert(path.toStdString());
    }
    return dialogs;
}

using ScreenTourTest = GameTest;

TEST_F(ScreenTourTest, OpensEveryDialogThatAPlayerCanMeet) {
    AllowError("Offering account");
    std::set<std::string> unseen = ListPlayersDialogs();
    // Without this, a wrong asset folder would give an empty list and the test would pass with
    // nothing checked.
    ASSERT_TRUE(unseen.contains("UI/Dialogs/AlertDialog"));
    ScreenTour tour(*this);
    for (const ScreenTour::Stop& stop : tour.Stops()) {
        stop.prepare();
        stop.open();
        Step();
        Window().grabWindow();  // drawn with names that players have typed
        unseen.erase(tour.NameOf(stop));
        tour.GoBack();
    }
    // Comparing with an empty set, rather than asking for empty(), makes a failure print the names
    // of the missing dialogs.
    EXPECT_EQ(unseen, std::set<std::string>());
}

}
