#pragma once

#include <cstddef>
#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>
#include <vector>

#include "common/files/json.h"

namespace Zedoza::Game {

// What the desktop form of a reporting SDK would have sent, one call a line, in Outbox/<name>.log of the data
// folder. The file begins anew when it is full and, unless it keeps earlier runs, with each start of the
// program.
class SdkJournal {
public:
    static constexpr std::size_t MaxLines = 4000;

    explicit SdkJournal(std::string name, bool keepsEarlierRuns = false)
        : name_(std::move(name)), keepsEarlierRuns_(keepsEarlierRuns) {}

    void Write(std::string_view subject);
    void Write(std::string_view subject, const Json& details);

    // Read back from the file, oldest first.
    std::vector<Json> All(std::string_view subject) const;
    std::size_t Count(std::string_view subject) const;

private:
    void BeginFile();

    std::string name_;
    bool keepsEarlierRuns_;
    std::filesystem::path path_;
    std::ofstream file_;
    std::size_t lines_ = 0;
};

}
