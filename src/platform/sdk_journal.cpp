#include "platform/sdk_journal.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "runtime/application.h"

namespace Zedoza::Game {

void SdkJournal::Write(std::string_view subject) { Write(subject, Json::object()); }

void SdkJournal::Write(std::string_view subject, const Json& details) {
    latest_.push_back({std::string(subject), details.dump(-1, ' ', false, Json::error_handler_t::replace)});
    if (written_++ % MaxLines == 0) BeginFile();
    file_ << subject << ' ' << latest_.back().details << std::endl;
    if (latest_.size() > MaxLines) latest_.pop_front();
}

// A folder that can't be written costs the file and nothing else.
void SdkJournal::BeginFile() {
    if (Application::DataFolder().empty()) return;
    const auto folder = Application::DataFolder() / "Outbox";
    std::error_code ignored;
    std::filesystem::create_directory(folder, ignored);
    file_ = std::ofstream(folder / (name_ + ".log"));
}

std::vector<Json> SdkJournal::All(std::string_view subject) const {
    std::vector<Json> found;
    for (const Line& line : latest_)
        if (line.subject == subject) found.push_back(ParseJson(line.details));
    return found;
}

std::size_t SdkJournal::Count(std::string_view subject) const {
    return std::ranges::count(latest_, subject, &Line::subject);
}

}
