/*
 * Checks a binary archive that keeps contents under number ids, with tags and metadata in tables
 * in front of a joined payload. SampleArchive builds the archive that the tests start from, and
 * Bytes turns it into the text that they compare, cut or overwrite. The positions in the damage
 * test count bytes of the layout that the first test spells out, so a change to the format or the
 * sample moves them too.
 */
#include "content/archive/brick_file.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>
#include <sstream>

#include "common/files/game_file.h"

namespace Zedoza::Brickpack {

namespace {

using std::string_literals::operator""s;

BrickFile SampleArchive() {
    BrickFile archive;
    archive.AttachGlobalMeta("index");
    archive.AddEntry(7, "seven", {"A"});
    archive.AddEntry(3, "Three", {"B", "A"}, "meta");
    return archive;
}

std::string Bytes(BrickFile archive) {
    std::ostringstream bytes;
    archive.Build(bytes);
    return bytes.str();
}

}

TEST(BrickFile, WritesTheStatedBytes) {
    // Numbers are little-endian and four bytes wide, except an entry's offset, which takes eight.
    // Entries keep the order of adding, so 7 stands before 3, and tags are numbered from 1 as they
    // first appear. The s at the end makes a std::string that keeps the zero bytes.
    EXPECT_EQ(Bytes(SampleArchive()),
              "\1\0\0\0"       // version
              "\5\0\0\0index"  // global metadata
              "\2\0\0\0"       // tags, each with its index
              "\1\0\0\0A\1\0\0\0"
              "\1\0\0\0B\2\0\0\0"
              "\2\0\0\0"  // entries: id, offset, length, tags, metadata
              "\7\0\0\0\0\0\0\0\0\0\0\0\5\0\0\0\1\0\0\0\1\0\0\0\0\0\0\0"
              "\3\0\0\0\5\0\0\0\0\0\0\0\5\0\0\0\2\0\0\0\2\0\0\0\1\0\0\0\4\0\0\0meta"
              "sevenThree"s);
}

TEST(BrickFile, ReadsBackWhatItWrote) {
    const QTemporaryDir folder;
    const std::string path = folder.filePath("content.bin").toStdString();
    const BrickBuildReport report = SampleArchive().Write(path);
    EXPECT_EQ(report.numEntries, 2);
    EXPECT_EQ(report.metaLength + report.payloadLength, std::ssize(GameFile::ReadAllText(path)));

    BrickFile archive(path);
    EXPECT_EQ(archive.GlobalMeta(), "index");
    const auto entry = archive.Get(3);
    ASSERT_TRUE(entry);
    EXPECT_EQ(entry->contents, "Three");
    EXPECT_EQ(entry->metaData, "meta");
    EXPECT_EQ(entry->tags, (std::vector<std::string>{"B", "A"}));
    EXPECT_FALSE(archive.Get(4));

    const auto tagged = archive.GetByTag("A");
    ASSERT_EQ(tagged.size(), 2);
    EXPECT_EQ(tagged[0].contents, "seven");
    EXPECT_TRUE(archive.GetByTag("C").empty());
    // An archive opened from a file takes no new entries.
    EXPECT_THROW(archive.AddEntry(9, ""), std::logic_error);
}

TEST(BrickFile, ReplacesAnEntryInItsPlaceAndRefusesASecondOne) {
    BrickFile archive = SampleArchive();
    EXPECT_THROW(archive.AddEntry(7, "again"), std::logic_error);
    archive.SetEntry(7, "SEVEN!");
    EXPECT_TRUE(Bytes(std::move(archive)).ends_with("SEVEN!Three"));
}

TEST(BrickFile, RefusesDamagedTables) {
    const QTemporaryDir folder;
    const std::string path = folder.filePath("content.bin").toStdString();
    const std::string whole = Bytes(SampleArchive());
    const std::size_t payload = whole.size() - "sevenThree"s.size();

    GameFile::WriteAllText(path, whole);
    // Runs from 102 bytes down to 0; comparing before the decrement ends the loop before the body
    // could see a wrapped unsigned length. It has to go down, since resize_file fills a longer
    // file with zeros.
    for (std::size_t length = payload; length-- > 0;) {
        std::filesystem::resize_file(path, length);
        EXPECT_THROW(BrickFile{path}, std::runtime_error) << "cut to " << length << " bytes";
    }

    // Little-endian 2147483647 and the lowest negative number, the extremes of a signed 32-bit
    // count.
    const std::string huge = "\xff\xff\xff\x7f", negative = "\0\0\0\x80"s;
    struct Case {
        const char* name;
        std::size_t position;
        std::string count;
    };
    // Position 47 is the upper half of the first entry's eight-byte offset, 43 to 50, so writing
    // there makes the whole offset negative. 51 is its length, 55 its tag count and 63 its
    // metadata length.
    for (const Case& c : {
             Case{"endless global metadata", 4, huge},
             Case{"endless tags", 13, huge},
             Case{"endless tag text", 17, huge},
             Case{"endless entries", 35, huge},
             Case{"contents in front of the payload", 47, negative},
             Case{"contents of a negative length", 51, negative},
             Case{"endless tags of an entry", 55, huge},
             Case{"negative tags of an entry", 55, negative},
             Case{"endless metadata of an entry", 63, huge},
         }) {
        GameFile::WriteAllText(path, std::string(whole).replace(c.position, 4, c.count));
        EXPECT_THROW(BrickFile{path}, std::runtime_error) << c.name;
    }
}

TEST(BrickFile, AnswersTheContentsThatExist) {
    const QTemporaryDir folder;
    const std::string path = folder.filePath("content.bin").toStdString();
    const std::string whole = Bytes(SampleArchive());
    // Three of the ten payload bytes stay. The tables are whole, so the archive opens and Get
    // returns what is left: part of the first contents and nothing of the second.
    GameFile::WriteAllText(path, whole.substr(0, whole.size() - 7));

    BrickFile archive(path);
    EXPECT_EQ(archive.Get(7)->contents, "sev");
    EXPECT_EQ(archive.Get(3)->contents, "");
}

}
