/*
 * Appends each call as a line of subject and JSON, and answers All and Count by reading that same
 * file back, not from memory. Write opens the file late, through BeginFile, which also starts it
 * anew once lines_ reaches MaxLines.
 */
#include "platform/sdk_journal.h"

#include <algorithm>
#include <iterator>
#include <nlohmann/json.hpp>

#include "runtime/application.h"

namespace Zedoza::Game {

void SdkJournal::Write(std::string_view subject) { Write(subject, Json::object()); }

void SdkJournal::Write(std::string_view subject, const Json& details) {
    if (path_.empty() || lines_ == MaxLines) BeginFile();
    ++lines_;
    // The flush of std::endl lets All see the line through its own stream. With replace, text that
    // isn't valid UTF-8 is altered where dump would otherwise throw.
    file_ << subject << ' ' << details.dump(-1, ' ', false, Json::error_handler_t::replace) << std::endl;
}

static std::size_t CountLines(const std::filesystem::path& path) {
    std::ifstream file(path);
    return std::count(std::istreambuf_iterator(file), {}, '\n');
}

// A folder that can't be written costs the file and nothing else.
void SdkJournal::BeginFile() {
    // path_ stays empty here, so the next Write tries again.
    if (Application::DataFolder().empty()) return;
    const auto folder = Application::DataFolder() / "Outbox";
    std::error_code ignored;
    std::filesystem::create_directory(folder, ignored);
    const bool isFirst = path_.empty();
    path_ = folder / (name_ + ".log");
    // Only the first opening of a run counts old lines; a later one comes from a full file and
    // empties it.
    lines_ = isFirst && keepsEarlierRuns_ ? CountLines(path_) : 0;
    if (lines_ >= MaxLines) lines_ = 0;
    file_ = std::ofstream(path_, lines_ == 0 ? std::ios::trunc : std::ios::app);
}

std::vector<Json> SdkJournal::All(std::string_view subject) const {
    std::vector<Json> found;
    // The space keeps the subject "buy" from matching lines of "buyer".
    const std::string beginning = std::string(subject) + ' ';
    std::ifstream file(path_);
    for (std::string line; std::getline(file, line);)
        if (line.starts_with(beginning)) found.push_back(ParseJson(line.substr(beginning.size())));
    return found;
}

std::size_t SdkJournal::Count(std::string_view subject) const { return All(subject).size(); }

}
