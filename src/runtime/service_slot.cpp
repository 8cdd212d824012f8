#include "runtime/service_slot.h"

#include <vector>

namespace Zedoza {

namespace {

struct FilledSlot {
    void* slot;
    void (*empty)(void* slot);
};

std::vector<FilledSlot> filled;

}

void FilledSlots::Enlist(void* slot, void (*empty)(void*)) {
    // A service that replaces another keeps its place: those filled in between rely on the slot.
    for (const FilledSlot& known : filled)
        if (known.slot == slot) return;
    filled.push_back({slot, empty});
}

void FilledSlots::EmptyAll() {
    while (!filled.empty()) {
        const FilledSlot last = filled.back();
        filled.pop_back();
        last.empty(last.slot);
    }
}

}
