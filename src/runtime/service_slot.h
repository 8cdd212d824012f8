#pragma once

#include <memory>
#include <utility>

namespace Zedoza {

// The slots that were filled, in the order of their filling, so that the end of a run can empty them all.
class FilledSlots {
public:
    // The last filled goes first: a service may use what was there before it until its own end.
    static void EmptyAll();

private:
    template <class T>
    friend class ServiceSlot;

    static void Enlist(void* slot, void (*empty)(void* slot));
};

// Holds one service for as long as a run lasts. Only ever a static; a copy is just a pointer to the service.
template <class T>
class ServiceSlot : public std::shared_ptr<T> {
public:
    ServiceSlot() = default;
    ServiceSlot(const ServiceSlot&) = default;
    void operator=(const ServiceSlot& other) { *this = std::shared_ptr<T>(other); }

    void operator=(std::shared_ptr<T> service) {
        FilledSlots::Enlist(this, [](void* slot) { static_cast<ServiceSlot*>(slot)->reset(); });
        this->swap(service);
    }
};

}
