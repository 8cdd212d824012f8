#pragma once

namespace Zedoza::Game {

// A service that needs a tick now and then, less often than every frame.
class IUpdateable {
public:
    IUpdateable() = default;
    IUpdateable(const IUpdateable&) = delete;
    IUpdateable& operator=(const IUpdateable&) = delete;
    virtual ~IUpdateable();  // ends its registration

    virtual void Update() = 0;
    // The least real time between two ticks. It may change from one to the next.
    virtual float UpdateFrequencySeconds() const = 0;
};

struct UpdateManager {
    // The first tick comes one interval from now, also for one that was registered before.
    static void Register(IUpdateable& updateable);
    static void Deregister(const IUpdateable& updateable);
    static void DeregisterAll();  // at a restart, which begins with new services

    static void Update();  // every frame
};

}
