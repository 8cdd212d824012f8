// Building and writing an archive.
#include <concepts>
#include <fstream>
#include <iterator>
#include <sstream>
#include <stdexcept>

#include "common/files/game_file.h"
#include "common/texts/text.h"
#include "content/archive/brick_file.h"

namespace Zedoza::Brickpack {

namespace {

// Writes the lowest byte first, as TableReader::Read expects: 300 as an int32 becomes 2C 01 00 00.
// The argument's type decides how many bytes are written, so callers cast sizes to the width that
// the format has.
void Append(std::string& to, std::signed_integral auto value) {
    for (std::size_t i = 0; i < sizeof(value); ++i) to += static_cast<char>(value >> (8 * i));
}

// The length as an int32, then the bytes. An empty block is four zero bytes, which ReadBlock turns
// back into an empty string.
void AppendBlock(std::string& to, const std::string& bytes) {
    Append(to, static_cast<std::int32_t>(bytes.size()));
    to += bytes;
}

}

void BrickFile::RequireMutable() const {
    if (!Mutable()) throw std::logic_error("File was immutable");
}

void BrickFile::AttachGlobalMeta(std::string globalMeta) {
    RequireMutable();
    globalMeta_ = std::move(globalMeta);
}

void BrickFile::AddEntry(std::int32_t id, std::string contents, const std::vector<std::string>& tags,
                         std::string metaData) {
    RequireMutable();
    // The one difference from SetEntry, which would quietly replace the entry.
    if (entryById_.contains(id)) throw std::logic_error(Text("Entry ", id, " already exists"));
    SetEntry(id, std::move(contents), tags, std::move(metaData));
}

void BrickFile::AddEntry(const BrickEntry& entry) {
    AddEntry(entry.id, entry.contents, entry.tags, entry.metaData);
}

void BrickFile::AddFile(const std::filesystem::path& path, std::int32_t id,
                        const std::vector<std::string>& tags, std::string metaData) {
    if (!std::filesystem::exists(path))
        throw std::runtime_error(Text("Provided file ", path.string(), " could not be found"));
    AddEntry(id, GameFile::ReadAllText(path), tags, std::move(metaData));
}

void BrickFile::SetEntry(std::int32_t id, std::string contents, const std::vector<std::string>& tags,
                         std::string metaData) {
    RequireMutable();
    // A new id gets the position that the next entry will have, so this must come before the
    // vectors grow. A known id keeps its old position, and nothing is added.
    const auto [place, isNew] = entryById_.try_emplace(id, entries_.size());
    if (isNew) {
        // Both vectors grow together: one position has to lead to an entry and to its contents.
        entries_.emplace_back();
        pendingContents_.emplace_back();
    }
    // The length is taken here, before the contents are moved away below. The offset stays 0 until
    // Build sets it. Tags that only the replaced entry had remain in the tag table.
    entries_[place->second] = {.id = id,
                               .tags = RemapTags(tags),
                               .meta = std::move(metaData),
                               .contentLength = static_cast<std::int32_t>(contents.size())};
    pendingContents_[place->second] = std::move(contents);
}

BrickBuildReport BrickFile::Write(const std::filesystem::path& filePath) {
    std::ostringstream archive;
    // The whole archive is built in memory first, so a Build that throws leaves the file on disk
    // as it was.
    const BrickBuildReport report = Build(archive);
    GameFile::WriteAllText(filePath, archive.view());
    return report;
}

BrickBuildReport BrickFile::Build(std::ostream& output) {
    RequireMutable();
    std::string tables;
    Append(tables, fileVersion_);
    AppendBlock(tables, globalMeta_);

    // A built archive numbers its tags as they come, so the order of the indices is that of first use.
    Append(tables, static_cast<std::int32_t>(tagIndexToTag_.size()));
    for (const auto& [index, tag] : tagIndexToTag_) {
        AppendBlock(tables, tag);
        Append(tables, index);
    }

    std::int64_t offset = 0;
    Append(tables, static_cast<std::int32_t>(entries_.size()));
    for (BrickEntryMeta& entry : entries_) {
        // Offsets are running sums: contents of 10, 5 and 7 bytes get 0, 10 and 15, and the
        // payload is 22 bytes long.
        entry.contentOffset = offset;
        offset += entry.contentLength;
        // The order and widths of these fields must match ReadEntryRecord.
        Append(tables, entry.id);
        Append(tables, entry.contentOffset);
        Append(tables, entry.contentLength);
        Append(tables, static_cast<std::int32_t>(entry.tags.size()));
        for (const std::int32_t tag : entry.tags) Append(tables, tag);
        AppendBlock(tables, entry.meta);
    }

    output << tables;
    // In the order of entries_, without gaps, which is what the offsets above assume.
    for (const std::string& contents : pendingContents_) output << contents;
    // A stream that failed stays failed, so one test after the last write covers them all.
    if (!output) throw std::runtime_error("Archive could not be written");
    return {.numEntries = static_cast<std::int32_t>(entries_.size()),
            .uniqueTags = std::ssize(tagIndexToTag_),
            .metaLength = std::ssize(tables),
            .payloadLength = offset};
}

}
