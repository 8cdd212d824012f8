/*
 * Checks that a journal counts earlier runs only when told to keep them, and that it starts over
 * once full. Each start() opens the same file, writes one line and counts.
 */
#include "platform/sdk_journal.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "runtime/application.h"

using namespace Zedoza;
using namespace Zedoza::Game;

TEST(SdkJournal, KeepsACrashUntilSomebodyCanReadIt) {
    const QTemporaryDir folder;
    Application::SetDataFolder(folder.path().toStdString());
    const auto start = [](bool keepsEarlierRuns) {
        SdkJournal journal("journal", keepsEarlierRuns);
        journal.Write("start");
        return journal.Count("start");
    };
    EXPECT_EQ(start(true), 1u);
    EXPECT_EQ(start(true), 2u);
    EXPECT_EQ(start(false), 1u);

    SdkJournal full("journal", true);
    // One line is there already, so MaxLines - 1 more fill the file.
    for (std::size_t line = 1; line < SdkJournal::MaxLines; ++line) full.Write("start");
    EXPECT_EQ(start(true), 1u) << "a full file begins anew";
    Application::SetDataFolder({});
}
