/*
 * Checks that the settings file is read whatever editor saved it, and that each mistake in it is
 * told in the log.
 */
#include "runtime/configuration/settings.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>

#include "common/files/game_file.h"
#include "runtime/logging/log_recorder.h"

using namespace Zedoza;

TEST(Settings, ReadTheSameFromAnyEditorAndTellOfAMissingFile) {
    const QTemporaryDir folder;
    const std::string file = folder.filePath("settings.txt").toStdString();
    EXPECT_EQ(Settings::Load(file).unreadableFile, file);

    // The byte order mark and the carriage returns must not end up in a name or a value, or the
    // first key would not be recognised.
    GameFile::WriteAllText(file, "\xEF\xBB\xBFsigning_text=one\r\nsave_cipher_salt=two\r\n");
    const Settings settings = Settings::Load(file);
    EXPECT_EQ(settings.signingText, "one");
    EXPECT_EQ(settings.saveCipherSalt, "two");
    EXPECT_EQ(settings.unreadableFile, "");
}

TEST(Settings, TakeNoSlipWithoutAWord) {
    const QTemporaryDir folder;
    const std::string file = folder.filePath("settings.txt").toStdString();
    // Spaces around names and values, blank lines and notes pass silently, and "True" may have a
    // capital. The later "maybe" is reported and leaves the earlier true in force.
    GameFile::WriteAllText(file,
                           " backend_host = game.example.org:443 \n\n # a note\nsocial_offline=True\n"
                           "social_offline=maybe\nbackend_hots=other.example.org\nsecret\n");
    // Has to be in place before Load, which reports while it reads.
    const LogRecorder log;
    const Settings settings = Settings::Load(file);
    EXPECT_EQ(settings.backendHost, "game.example.org:443");
    EXPECT_TRUE(settings.isSocialOffline);
    std::string told;
    for (const LogRecorder::Line& line : log.lines) told += line.message + "\n";
    // The last message does not repeat the line itself, so its text stays out of the log.
    EXPECT_EQ(told,
              "No such setting, or no such value for it: social_offline\n"
              "No such setting, or no such value for it: backend_hots\n"
              "A line of the settings has no \"=\"\n");
}
