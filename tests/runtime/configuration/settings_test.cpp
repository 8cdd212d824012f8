#include "runtime/configuration/settings.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>

#include "common/files/game_file.h"

using namespace Zedoza;

TEST(Settings, ReadTheSameFromAnyEditorAndTellOfAMissingFile) {
    const QTemporaryDir folder;
    const std::string file = folder.filePath("settings.txt").toStdString();
    EXPECT_EQ(Settings::Load(file).unreadableFile, file);

    GameFile::WriteAllText(file, "\xEF\xBB\xBFsigning_text=one\r\nsave_cipher_salt=two\r\n");
    const Settings settings = Settings::Load(file);
    EXPECT_EQ(settings.signingText, "one");
    EXPECT_EQ(settings.saveCipherSalt, "two");
    EXPECT_EQ(settings.unreadableFile, "");
}
