#pragma once

#include <cstdint>
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>
#include <ostream>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Zedoza::Brickpack {

// What the archive's tables tell of an entry. Tags and metadata are empty where there are none.
struct BrickEntryMeta {
    std::int32_t id = 0;
    std::vector<std::int32_t> tags;  // indices in the archive's tag table
    std::string meta;
    std::int32_t contentLength = 0;  // bytes
    std::int64_t contentOffset = 0;  // bytes from the first byte of the payload
};

struct BrickEntry {
    std::int32_t id = 0;
    std::string contents;
    std::vector<std::string> tags;
    std::string metaData;
    std::int64_t contentOffset = 0;
    std::int32_t contentLength = 0;
};

struct BrickBuildReport {
    std::int32_t numEntries = 0;
    std::int64_t uniqueTags = 0;
    std::int64_t metaLength = 0;     // bytes of header and tables
    std::int64_t payloadLength = 0;  // bytes
};

// One file of numbered entries with tags and opaque metadata. An archive is either read from its file, entry
// by entry as they are asked for, or built in memory and written at once. Faults throw.
//
// The file, in little-endian integers: version, global metadata, tag table, entry table, payload.
// Each table begins with its count, each text and block with its length.
class BrickFile {
public:
    BrickFile() = default;  // empty, for building
    explicit BrickFile(const std::filesystem::path& filePath);

    bool Mutable() const { return filePath_.empty(); }
    // Waits for a second form of archive.
    std::int32_t FileVersion() const { return fileVersion_; }
    const std::string& GlobalMeta() const { return globalMeta_; }

    const std::vector<BrickEntryMeta>& Entries() const { return entries_; }  // in file order
    std::optional<BrickEntry> Get(std::int32_t id);
    // Waits for tools that read an archive, like the next.
    std::vector<BrickEntry> GetByTag(std::string_view tag);
    // In file order; they live as long as the archive.
    const std::vector<const BrickEntryMeta*>& GetMetaByTag(std::string_view tag);
    BrickEntry GetFromMeta(const BrickEntryMeta& meta);
    std::string Describe() const;

    void AttachGlobalMeta(std::string globalMeta);
    void AddEntry(std::int32_t id, std::string contents, const std::vector<std::string>& tags = {},
                  std::string metaData = {});
    void AddEntry(const BrickEntry& entry);
    // Waits for tools that pack files.
    void AddFile(const std::filesystem::path& path, std::int32_t id,
                 const std::vector<std::string>& tags = {}, std::string metaData = {});
    // Adds the entry or replaces it in its place.
    void SetEntry(std::int32_t id, std::string contents, const std::vector<std::string>& tags = {},
                  std::string metaData = {});
    // The tag's index; a new tag gets the next one.
    std::int32_t RemapTag(std::string_view tag);
    std::vector<std::int32_t> RemapTags(const std::vector<std::string>& tags);

    BrickBuildReport Write(const std::filesystem::path& filePath);
    BrickBuildReport Build(std::ostream& output);

private:
    void RequireMutable() const;

    std::int32_t fileVersion_ = 1;
    std::string globalMeta_;
    std::vector<BrickEntryMeta> entries_;
    std::unordered_map<std::int32_t, std::size_t> entryById_;  // positions in entries_
    std::map<std::string, std::int32_t, std::less<>> tagToTagIndex_;
    std::map<std::int32_t, std::string> tagIndexToTag_;

    // Of an archive that is read.
    std::filesystem::path filePath_;
    std::ifstream file_;
    std::int64_t indexOffset_ = 0;  // of the payload in the file
    std::int64_t payloadLength_ = 0;
    std::unordered_map<std::int32_t, std::vector<const BrickEntryMeta*>> tagLookup_;

    // Of an archive that is built: the contents, in the order of entries_.
    std::vector<std::string> pendingContents_;
};

}
