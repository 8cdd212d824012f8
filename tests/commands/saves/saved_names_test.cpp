/*
 * Compares what players' saves and receipts can contain with the list in saved_names.txt and fails
 * on a difference either way. Names walks the schema from the player's record and the paid
 * commands and writes one line per declaration, and AddListedNames adds names that a source file
 * holds as quoted text. Both lists are read at run time, so the project tree has to lie around the
 * resources.
 */
#include <algorithm>
#include <google/protobuf/descriptor.h>
#include <gtest/gtest.h>
#include <set>
#include <sstream>

#include "commands/pipeline/command_table.h"
#include "common/files/game_file.h"
#include "common/texts/text.h"
#include "runtime/resources.h"
#include "schema/commands/player_command.pb.h"
#include "schema/player/player.pb.h"

using namespace Zedoza;

namespace {

using google::protobuf::Descriptor;
using google::protobuf::EnumDescriptor;
using google::protobuf::FieldDescriptor;

// All that a record can hold, as its schema declares it.
class Names {
public:
    void Add(const Descriptor& record) {
        // Notes the type before going into its fields, so that types that contain themselves come
        // to an end. Types of other packages are not entered, though a field that uses one still
        // gets its line.
        if (record.file()->package() != "schema" || !known_.insert(record.full_name()).second) return;
        for (int i = 0; i < record.field_count(); ++i) Add(*record.field(i));
    }
    void Add(const FieldDescriptor& field) {
        AddLine(*field.containing_type(), field);
        // For a map the value type is followed and not the generated entry type, since the map's
        // own line already names key and value.
        const FieldDescriptor& value = field.is_map() ? *field.message_type()->map_value() : field;
        if (value.message_type()) Add(*value.message_type());
        if (value.enum_type()) Add(*value.enum_type());
    }

    std::set<std::string> lines;

private:
    void Add(const EnumDescriptor& members) {
        for (int i = 0; i < members.value_count(); ++i) AddLine(members, *members.value(i));
    }
    void AddLine(const auto& owner, const auto& declared) {
        // Without indent and semicolon the declaration carries type, name and number, so a change
        // to one of them makes another line.
        const std::string declaration = declared.DebugString();
        const std::size_t start = declaration.find_first_not_of(' ');
        lines.insert(Text(owner.name(), ": ", declaration.substr(start, declaration.find(';') - start)));
    }

    std::set<std::string> known_;
};

std::istringstream ReadProjectFile(std::string_view file) {
    return std::istringstream(GameFile::ReadAllText(ResourceRoot() / ".." / file));
}

// The flags, counters and times, by which lint_saved_names.py holds the sources.
void AddListedNames(std::set<std::string>& lines) {
    std::istringstream list = ReadProjectFile("src/player/saved_names.h");
    std::string kind;
    for (std::string line; std::getline(list, line);) {
        // The kind begins after the ten characters of "namespace " and holds until the next such
        // line. Quoted text before the first one is skipped.
        if (line.starts_with("namespace Saved")) kind = line.substr(10, line.find(' ', 10) - 10);
        const std::size_t start = line.find('"');
        if (!kind.empty() && start != line.npos)
            lines.insert(Text(kind, ": ", line.substr(start + 1, line.find('"', start + 1) - start - 1)));
    }
}

}

// Players' saves are JSON, so what is renamed or gets another type is lost to all of them. Their receipts are
// bytes, which know the payments by their numbers.
TEST(SavedNames, StayForEver) {
    Names names;
    names.Add(*schema::Player::descriptor());
    for (const Game::CommandType& command : Game::AllCommands())
        if (command.isPaid)
            names.Add(*schema::PlayerCommand::descriptor()->FindFieldByNumber(command.commandCase));
    AddListedNames(names.lines);

    std::istringstream text = ReadProjectFile("tests/commands/saves/saved_names.txt");
    std::set<std::string> kept;
    // Each line counts as a name, so the list has no room for blank lines or remarks.
    for (std::string line; std::getline(text, line);) kept.insert(line);

    // A changed declaration fails in both loops, as its old line is missing and its new one
    // unknown.
    for (const std::string& line : kept)
        EXPECT_TRUE(names.lines.contains(line)) << "Saves hold it, so give it back: " << line;
    for (const std::string& line : names.lines)
        EXPECT_TRUE(kept.contains(line)) << "New in saves, so add it to saved_names.txt: " << line;
}
