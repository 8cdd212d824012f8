#include "platform/sdk_journal.h"

#include <nlohmann/json.hpp>

#include "runtime/application.h"

namespace Zedoza::Game {

void SdkJournal::Write(std::string_view subject) { Write(subject, Json::object()); }

void SdkJournal::Write(std::string_view subject, const Json& details) {
    if (written_++ % MaxLines == 0) BeginFile();
    file_ << subject << ' ' << details.dump(-1, ' ', false, Json::error_handler_t::replace) << std::endl;
}

// A folder that can't be written costs the file and nothing else.
void SdkJournal::BeginFile() {
    if (Application::DataFolder().empty()) return;
    const auto folder = Application::DataFolder() / "Outbox";
    std::error_code ignored;
    std::filesystem::create_directory(folder, ignored);
    path_ = folder / (name_ + ".log");
    file_ = std::ofstream(path_);
}

std::vector<Json> SdkJournal::All(std::string_view subject) const {
    std::vector<Json> found;
    const std::string beginning = std::string(subject) + ' ';
    std::ifstream file(path_);
    for (std::string line; std::getline(file, line);)
        if (line.starts_with(beginning)) found.push_back(ParseJson(line.substr(beginning.size())));
    return found;
}

std::size_t SdkJournal::Count(std::string_view subject) const { return All(subject).size(); }

}
