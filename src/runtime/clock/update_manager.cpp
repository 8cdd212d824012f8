/*
 * Keeps a list of updateables with the time of each one's last tick, and ticks those whose
 * interval has passed. The entries own nothing; the destructor of IUpdateable takes its entry out.
 */
#include "runtime/clock/update_manager.h"

#include <algorithm>
#include <vector>

#include "runtime/device/real_time.h"

namespace Zedoza::Game {

namespace {

struct Registration {
    IUpdateable* updateable;
    double lastUpdate;  // seconds since start
};

std::vector<Registration> registrations;

Registration* Find(const IUpdateable* updateable) {
    const auto found = std::ranges::find(registrations, updateable, &Registration::updateable);
    return found == registrations.end() ? nullptr : &*found;
}

}

IUpdateable::~IUpdateable() { UpdateManager::Deregister(*this); }

void UpdateManager::Register(IUpdateable& updateable) {
    // Keeps one entry at most for an updateable, and starts its interval anew.
    Deregister(updateable);
    registrations.push_back({&updateable, RealTime()});
}

void UpdateManager::Deregister(const IUpdateable& updateable) {
    std::erase_if(registrations, [&](const Registration& entry) { return entry.updateable == &updateable; });
}

void UpdateManager::DeregisterAll() { registrations.clear(); }

void UpdateManager::Update() {
    // A tick may end any registration, its own included, so each is looked up again.
    for (const Registration& listed : std::vector(registrations)) {
        // The copied pointer is only compared here, not followed, as its object may be gone.
        const Registration* due = Find(listed.updateable);
        if (!due || RealTime() - due->lastUpdate <= due->updateable->UpdateFrequencySeconds()) continue;
        due->updateable->Update();
        // Searched again, since the tick may have removed the entry or moved the list's storage.
        if (Registration* updated = Find(listed.updateable)) updated->lastUpdate = RealTime();
    }
}

}
