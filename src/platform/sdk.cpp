#include "platform/sdk.h"

#include <vector>

namespace Zedoza::Game {

static std::vector<std::function<void()>> ends;

void AtEndOfSdks(std::function<void()> end) { ends.push_back(std::move(end)); }

void EndSdks() {
    while (!ends.empty()) {
        const auto end = std::move(ends.back());
        ends.pop_back();
        end();
    }
}

}
