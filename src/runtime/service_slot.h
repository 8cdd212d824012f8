#pragma once

#include <memory>
#include <typeinfo>
#include <utility>
#include <vector>

namespace Zedoza {

// The slots that were filled, in the order of their filling, so that the end of a run can empty them all.
class FilledSlots {
public:
    // The last filled goes first: a service may use what was there before it until its own end.
    static void EmptyAll();
    // What they hold, with its type's name: nothing of it may outlive the run.
    static std::vector<std::pair<const char*, std::weak_ptr<const void>>> Services();

private:
    template <class T>
    friend class ServiceSlot;

    struct Filled {
        void* slot;
        const char* type;
        void (*empty)(void* slot);
        std::weak_ptr<const void> service;
    };
    static void Enlist(Filled filled);

    static inline std::vector<Filled> filled_;
};

// Holds one service for as long as a run lasts. Only ever a static; a copy is just a pointer to the service.
template <class T>
class ServiceSlot : public std::shared_ptr<T> {
public:
    ServiceSlot() = default;
    ServiceSlot(const ServiceSlot&) = default;
    void operator=(const ServiceSlot& other) { *this = std::shared_ptr<T>(other); }

    void operator=(std::shared_ptr<T> service) {
        FilledSlots::Enlist(
            {this, typeid(T*).name(), [](void* slot) { static_cast<ServiceSlot*>(slot)->reset(); }, service});
        this->swap(service);
    }
};

}
