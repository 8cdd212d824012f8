/*
 * Checks the log file of the day: which lines enter it, how it is bounded and how its tail is
 * uploaded. LogSpooler is shared by the process, so the fixture sets its level, points it at a
 * fresh folder and clears it before each test. Lines carry the stepped clock's time. GrabLogs
 * returns at most 1000 pieces split at line ends, the last of them empty because the file ends
 * with a line end.
 */
#include "runtime/diagnostics/log_spooler.h"

#include <QTemporaryDir>
#include <fstream>
#include <gtest/gtest.h>

#include "common/files/game_file.h"
#include "runtime/clock/stepped_clock.h"
#include "runtime/device/device_preferences.h"
#include "runtime/diagnostics/engine_log.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/network/local_server.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/await.h"

using namespace Zedoza;
using namespace Zedoza::Game;
using Lines = std::vector<std::string>;

namespace {

struct LogSpoolerTest : testing::Test {
    LogSpoolerTest() {
        LogSpooler::SetMaxLogLevel(LogLevel::Error);
        LogSpooler::Init(folder);
        LogSpooler::ClearLogs();
    }

    SteppedClock clock;
    const QTemporaryDir temporary;  // tests run side by side
    // Needs the temporary folder above it, which must be created first.
    const std::filesystem::path folder = temporary.path().toStdString();
};

}

TEST_F(LogSpoolerTest, KeepsTheDaysLinesFromTheChosenLevelOn) {
    LogSpooler::Log(LogLevel::Warn, "too low");
    LogSpooler::Log(LogLevel::Error, "one");
    LogSpooler::SetMaxLogLevel(LogLevel::Info);
    LogSpooler::Log(LogLevel::Warn, "two");
    // A second Init on the same day keeps the lines already in the file, as after a restart.
    LogSpooler::Init(folder);
    EXPECT_EQ(LogSpooler::GrabLogs(), (Lines{"\xEF\xBB\xBFThu, 01 Jan 2026 00:00:00 GMT - Error - one",
                                             "Thu, 01 Jan 2026 00:00:00 GMT - Warn - two", ""}));

    // 86'400 seconds are exactly one day. Init then drops the old lines, and only the byte order
    // mark is left.
    clock.Advance(86'400);
    LogSpooler::Init(folder);
    EXPECT_EQ(LogSpooler::GrabLogs(), Lines{"\xEF\xBB\xBF"}) << "a new day begins a new file";
}

TEST_F(LogSpoolerTest, HasEachLineOnDiskAtOnceUntilItIsCleared) {
    const auto file = folder / "RecentLogs.txt";
    LogSpooler::Log(LogLevel::Error, "ours");
    {
        const EngineLog engineLog;
        qInfo("chatter");
        // A warning of the engine is kept as an error. Its address loses everything from the "?"
        // on, so no signature reaches the file, and the place in the source follows on a line of
        // its own. The qInfo line before it leaves no trace.
        QMessageLogger("Layout.qml", 3, "").warning("Cannot open https://host/a.png?sig=secret now");
    }
    EXPECT_TRUE(GameFile::ReadAllText(file).ends_with(
        "ours\nThu, 01 Jan 2026 00:00:00 GMT - Error - Cannot open https://host/a.png now\nLayout.qml:3\n"));

    LogSpooler::ClearLogs();
    EXPECT_EQ(GameFile::ReadAllText(file), "\xEF\xBB\xBF");
}

TEST_F(LogSpoolerTest, GrowsNoFurtherWhenEveryFrameComplains) {
    const std::string text(10'000, 'x');
    // 4000 lines of 10 KB make about 40 MB, yet the file must stay within 17 MB. It still has to
    // hold the 999 latest lines, 3001 to 3999.
    for (int i = 0; i < 4000; ++i) LogSpooler::Log(LogLevel::Error, std::to_string(i) + text);
    EXPECT_LE(std::filesystem::file_size(folder / "RecentLogs.txt"), 17u << 20);
    const Lines lines = LogSpooler::GrabLogs();
    ASSERT_EQ(lines.size(), 1000u);
    EXPECT_TRUE(lines.front().ends_with("3001" + text));
}

TEST_F(LogSpoolerTest, UploadsTheLatestLines) {
    const std::string text(100, 'x');
    for (int i = 0; i < 1500; ++i) LogSpooler::Log(LogLevel::Error, std::to_string(i) + text);
    const Lines lines = LogSpooler::GrabLogs();
    ASSERT_EQ(lines.size(), 1000u);
    EXPECT_TRUE(lines.front().ends_with("501" + text));
    EXPECT_EQ(lines.back(), "");

    // The store takes the first two addresses only.
    const LocalServer server(
        [](const auto& request, auto& response) { response.status = request.path < "/3" ? 200 : 403; });
    ServiceLocator::Requests = std::make_shared<HttpRequestManager>();
    EXPECT_FALSE(Await(LogSpooler::UploadLogs())) << "before the player is known";
    // RequestUrl stays set after the test, so what it uses must not be local to it.
    static int addresses;
    static std::string host;
    // Set anew because a static would keep its count if the test were repeated in one process.
    addresses = 0;
    host = server.Url("/");
    LogSpooler::RequestUrl = [](std::string blobId) -> QCoro::Task<LogSpooler::SignedUrl> {
        co_return Services::Storage::StorageUrl{.action = Services::Storage::SignedUrlAction::Post,
                                                .fullUrl = Text(host, ++addresses, "/", blobId)};
    };
    // Loading the link takes address 1 and the upload asks for a new one, 2, which is then the
    // file's address. Later uploads start from 3 and are refused with 403.
    EXPECT_TRUE(Await(LogSpooler::LoadStorageLink("report")));
    EXPECT_TRUE(Await(LogSpooler::UploadLogs()));
    EXPECT_EQ(LogSpooler::GetLogFileUrl(), server.Url("/2/report"));
    // Copied now, because the next upload adds requests of its own behind this one.
    const std::string body = server.Requests().back().body;

    // The refused upload needs the clock to move before it gives up, so the test follows it and
    // steps the event loop itself.
    const auto isTaken = Follow(LogSpooler::UploadLogs());
    for (; !*isTaken; Step()) clock.Advance(0.2);
    EXPECT_FALSE(**isTaken);
    ServiceLocator::Requests = nullptr;
    EXPECT_EQ(std::ranges::count(body, '\n'), 999);
    EXPECT_TRUE(body.ends_with("1499" + text + "\n"));
}
