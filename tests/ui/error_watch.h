#pragma once

#include <set>
#include <string>
#include <vector>

namespace Zedoza::Game {

// Fails the test for each error that is logged while it lives, and for each warning of Qt's. Broken bindings
// and missing pictures, sounds and texts are among them.
class ErrorWatch {
public:
    ErrorWatch();
    ~ErrorWatch();

    // Lines with these words are meant. The test fails if none comes.
    void ExpectError(std::string words) { expected_.push_back(std::move(words)); }
    // They may come, as all kinds do while the backend is down. "" allows all but a layout's faults.
    void AllowError(std::string words) { allowed_.push_back(std::move(words)); }
    // Hands over the lines so far that would fail the test, for a caller that judges them itself.
    std::vector<std::string> TakeUnexpected();

private:
    std::set<std::string> heard_;  // of the expected words
    std::vector<std::string> expected_;
    std::vector<std::string> allowed_;
};

}
