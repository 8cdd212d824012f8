#pragma once

#include <memory>

#include "common/subscription.h"

namespace schema {
class UXScriptAction;
}

// The two halves of a script's step. Each is made anew for its step.
namespace Zedoza::Game {

class UXScriptDriver;

// What a step does or shows. By itself it does nothing: the step only waits for its criterion.
class IUXScriptAction {
public:
    virtual ~IUXScriptAction() = default;

    virtual void Begin(const schema::UXScriptAction&) {}
    // Takes away what it shows. What it switched stays so, until a later step switches it back.
    virtual void OnActionMarkedComplete() {}
};

// What ends a step.
class IAdvancementCriteria : public std::enable_shared_from_this<IAdvancementCriteria> {
public:
    virtual ~IAdvancementCriteria() = default;

    // May report from inside this call.
    void BeginWatch(UXScriptDriver& driver, const schema::UXScriptAction& step);
    void EndWatch() {
        driver_ = nullptr;
        watch_ = {};
    }

protected:
    virtual bool IsAchieved(const schema::UXScriptAction&) const { return false; }
    virtual Subscription Watch(const schema::UXScriptAction& step) = 0;
    // Reports once. The next step starts inside this call, and this object ends with it.
    void OnAchieved();
    void OnMissed();  // likewise, but the player has not gone where the step pointed

private:
    UXScriptDriver* driver_ = nullptr;  // while it watches
    Subscription watch_;
};

// For the tables of UXScriptManager.
template <class Half>
std::shared_ptr<Half> MakeStep() {
    return std::make_shared<Half>();
}

}
