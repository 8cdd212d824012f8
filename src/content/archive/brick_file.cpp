/*
 * Reads an archive: the constructor walks the version, global metadata, tag table and entry table
 * once, compares announced counts and lengths with the bytes that are left, and leaves the payload
 * in the open file. Whatever follows the last table is payload, so an entry's offset is added to
 * indexOffset_. Get and GetByTag both end in GetFromMeta, which fetches one entry's bytes on
 * demand, or takes them from pendingContents_ while an archive is being built. Reads share one
 * stream and move its position, so they can't run side by side on the same BrickFile.
 */
#include "content/archive/brick_file.h"

#include <algorithm>
#include <concepts>
#include <stdexcept>

#include "common/texts/text.h"

namespace Zedoza::Brickpack {

namespace {

// Reads an archive's tables. What they announce is compared with the bytes that are left before it is
// believed.
class TableReader {
public:
    TableReader(std::ifstream& file, std::int64_t length) : file_(file), length_(length) {}

    std::int64_t Position() const { return position_; }

    template <std::signed_integral Integer>
    Integer Read() {
        const std::string bytes = ReadBytes(sizeof(Integer));
        std::uint64_t value = 0;
        // Lowest byte first, whatever the machine's own order: 2C 01 00 00 gives 0x2C + (0x01 <<
        // 8) = 300. The cast to unsigned char keeps a byte of 80 or more from spreading its sign
        // into the higher ones.
        for (std::size_t i = 0; i < sizeof(Integer); ++i)
            value |= std::uint64_t{static_cast<unsigned char>(bytes[i])} << (8 * i);
        return static_cast<Integer>(value);
    }

    std::string ReadBytes(std::int64_t count) {
        // Checked before the string is made, so a damaged length throws here instead of asking for
        // gigabytes.
        RequireLeft(count, 1);
        std::string bytes(count, '\0');
        if (!file_.read(bytes.data(), count)) throw std::runtime_error("Archive could not be read");
        position_ += count;
        return bytes;
    }

    // An absent block has length 0.
    std::string ReadBlock() { return ReadBytes(std::max(Read<std::int32_t>(), 0)); }

    // How many records follow, each of at least that many bytes.
    std::int32_t ReadCount(std::int64_t recordLength) {
        const auto count = Read<std::int32_t>();
        RequireLeft(count, recordLength);
        return count;
    }

private:
    void RequireLeft(std::int64_t count, std::int64_t recordLength) const {
        // Dividing can't overflow, as multiplying the count could. With 100 bytes left and records
        // of 24, 100 / 24 = 4, so a count of 4 passes and 5 throws.
        if (count < 0 || count > (length_ - position_) / recordLength)
            throw std::runtime_error(Text("Archive is damaged at byte ", position_));
    }

    std::ifstream& file_;
    std::int64_t length_;
    std::int64_t position_ = 0;
};

// An empty tag: 4 bytes of length and 4 of index.
constexpr std::int64_t ShortestTagRecord = 8;     // bytes
// An entry without tags and metadata: id 4, offset 8, length 4, tag count 4, metadata length 4.
constexpr std::int64_t ShortestEntryRecord = 24;  // bytes

BrickEntryMeta ReadEntryRecord(TableReader& reader) {
    BrickEntryMeta entry;
    entry.id = reader.Read<std::int32_t>();
    entry.contentOffset = reader.Read<std::int64_t>();
    entry.contentLength = reader.Read<std::int32_t>();
    if (entry.contentOffset < 0 || entry.contentLength < 0)
        throw std::runtime_error(Text("Archive entry ", entry.id, " lies outside the payload"));
    entry.tags.resize(reader.ReadCount(sizeof(std::int32_t)));
    for (std::int32_t& tag : entry.tags) tag = reader.Read<std::int32_t>();
    entry.meta = reader.ReadBlock();
    return entry;
}

}

BrickFile::BrickFile(const std::filesystem::path& filePath) : filePath_(filePath) {
    if (!std::filesystem::exists(filePath)) throw std::runtime_error(filePath.string() + "did not exist");
    file_.open(filePath, std::ios::binary);
    const auto length = static_cast<std::int64_t>(std::filesystem::file_size(filePath));
    TableReader reader(file_, length);

    fileVersion_ = reader.Read<std::int32_t>();
    globalMeta_ = reader.ReadBlock();
    for (auto left = reader.ReadCount(ShortestTagRecord); left > 0; --left) {
        const std::string tag = reader.ReadBytes(reader.Read<std::int32_t>());
        const auto index = reader.Read<std::int32_t>();
        tagToTagIndex_[tag] = index;
        tagIndexToTag_[index] = tag;
    }

    // Sized once and not grown afterwards, since adding entries needs a mutable archive:
    // tagLookup_ keeps pointers into this vector.
    entries_.resize(reader.ReadCount(ShortestEntryRecord));
    for (BrickEntryMeta& entry : entries_) {
        entry = ReadEntryRecord(reader);
        entryById_[entry.id] = &entry - entries_.data();
        for (const std::int32_t tag : entry.tags) tagLookup_[tag].push_back(&entry);
    }
    indexOffset_ = reader.Position();
    payloadLength_ = length - indexOffset_;
}

std::optional<BrickEntry> BrickFile::Get(std::int32_t id) {
    const auto found = entryById_.find(id);
    if (found == entryById_.end()) return {};
    return GetFromMeta(entries_[found->second]);
}

std::vector<BrickEntry> BrickFile::GetByTag(std::string_view tag) {
    std::vector<BrickEntry> entries;
    for (const BrickEntryMeta* meta : GetMetaByTag(tag)) entries.push_back(GetFromMeta(*meta));
    return entries;
}

// RemapTag gives an unknown tag an index, so even a lookup can enlarge the tag tables. tagLookup_
// is filled only by the reading constructor, so an archive under construction answers the empty
// list.
const std::vector<const BrickEntryMeta*>& BrickFile::GetMetaByTag(std::string_view tag) {
    static const std::vector<const BrickEntryMeta*> none;
    const auto found = tagLookup_.find(RemapTag(tag));
    return found == tagLookup_.end() ? none : found->second;
}

BrickEntry BrickFile::GetFromMeta(const BrickEntryMeta& meta) {
    BrickEntry entry{.id = meta.id,
                     .metaData = meta.meta,
                     .contentOffset = meta.contentOffset,
                     .contentLength = meta.contentLength};
    for (const std::int32_t tag : meta.tags) entry.tags.push_back(tagIndexToTag_[tag]);
    if (Mutable()) {
        // Contents are found by the entry's position, not its id; at throws for an id that this
        // archive doesn't hold.
        entry.contents = pendingContents_[entryById_.at(meta.id)];
        return entry;
    }

    // A range past the end of the file answers the bytes that exist.
    const auto begin = std::min(meta.contentOffset, payloadLength_);
    // With a payload of 100 bytes, offset 90 and length 20 give 10 bytes; offset 120 gives begin
    // 100 and no bytes.
    entry.contents.resize(std::min<std::int64_t>(meta.contentLength, payloadLength_ - begin));
    // An earlier read that failed leaves the stream in its failed state, in which seekg and read
    // would fail for later entries too.
    file_.clear();
    file_.seekg(indexOffset_ + begin);
    if (!file_.read(entry.contents.data(), std::ssize(entry.contents)))
        throw std::runtime_error(Text("Archive entry ", meta.id, " could not be read"));
    return entry;
}

std::string BrickFile::Describe() const {
    return Text(
        "Brick File - Version ", fileVersion_, '\n',
        Mutable() ? "" : Text("Loaded from file ", filePath_.string(), '\n'),
        globalMeta_.empty() ? "No global metadata" : Text("Global Meta Data Length ", globalMeta_.size()),
        '\n', "Total Entries ", entryById_.size(), '\n', "Unique Tags ", tagToTagIndex_.size(), '\n',
        "Index offset ", indexOffset_, '\n');
}

std::int32_t BrickFile::RemapTag(std::string_view tag) {
    const auto known = tagToTagIndex_.find(tag);
    if (known != tagToTagIndex_.end()) return known->second;
    // Counts from 1: the third new tag of a built archive gets 3.
    const auto index = static_cast<std::int32_t>(tagToTagIndex_.size()) + 1;
    tagToTagIndex_.emplace(tag, index);
    tagIndexToTag_.emplace(index, tag);
    return index;
}

std::vector<std::int32_t> BrickFile::RemapTags(const std::vector<std::string>& tags) {
    std::vector<std::int32_t> indices;
    for (const std::string& tag : tags) indices.push_back(RemapTag(tag));
    return indices;
}

}
