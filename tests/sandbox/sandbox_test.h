/*
 * Gives each test a new server over a temporary folder, with a small content archive and a clock
 * that the test sets.
 */
#pragma once

#include <QTemporaryDir>
#include <filesystem>
#include <gtest/gtest.h>
#include <optional>

#include "common/files/game_file.h"
#include "sandbox/peer.h"
#include "sandbox/server.h"

namespace Zedoza::Sandbox {

// A real server whose clock stands until the test moves it.
class SandboxTest : public testing::Test {
protected:
    SandboxTest() {
        std::filesystem::create_directories(content / "Data");
        GameFile::WriteAllText(content / "Data/GameData.bin", "first archive");
        Start();
    }

    void Start() {
        // The old server must be gone before another one opens the same state folder.
        server.reset();
        server.emplace(state, content);
        Pass(std::chrono::seconds(0));
    }

    // A negative time turns the clock back, and zero just hands the current time to a new server.
    void Pass(std::chrono::seconds time) { server->SetTime(DateTime::FromUnixSeconds(now += time.count())); }

    // Declared first, so it exists before the paths are taken from it and is deleted only after
    // the server has stopped.
    const QTemporaryDir folder;
    const std::filesystem::path state = folder.filePath("state").toStdString();
    const std::filesystem::path content = folder.filePath("content").toStdString();
    std::int64_t now = 4'102'473'600;  // Friday, 1 January 2100, 08:00: after any machine's own date
    std::optional<Server> server;
};

#define EXPECT_HAS(object, ...) EXPECT_PRED2(Has, object, (Json{__VA_ARGS__}))

}
