#include "runtime/service_slot.h"

#include <algorithm>

namespace Zedoza {

void FilledSlots::Enlist(Filled filled) {
    // A service that replaces another keeps its place: those filled in between rely on the slot.
    const auto known = std::ranges::find(filled_, filled.slot, &Filled::slot);
    if (known != filled_.end()) *known = std::move(filled);
    else filled_.push_back(std::move(filled));
}

void FilledSlots::EmptyAll() {
    while (!filled_.empty()) {
        const Filled last = filled_.back();
        filled_.pop_back();
        last.empty(last.slot);
    }
}

std::vector<std::pair<const char*, std::weak_ptr<const void>>> FilledSlots::Services() {
    std::vector<std::pair<const char*, std::weak_ptr<const void>>> services;
    for (const Filled& filled : filled_) services.emplace_back(filled.type, filled.service);
    return services;
}

}
