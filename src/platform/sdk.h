#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "common/subscription.h"

// An outside SDK or service of the device is an interface named after what it does, with one desktop form
// that behaves like it. AddressOpener is the example to copy.
//
// What each form owes the game, beside what its interface says: it is called on the game's thread, returns at
// once and throws nothing. A task it answers once, as late as it must, and also when it fails; on the game's
// thread, to which OnGameThread leads. What it tells by an SdkEvent may come on any thread, and again.
namespace Zedoza::Game {

// Ends every form in use, the latest first: when the program ends, and after each test.
void EndSdks();
void AtEndOfSdks(std::function<void()> end);

// At once if this is the game's thread, else between two of its frames.
void OnGameThread(std::function<void()> happen);

// What a form tells, on whichever thread it likes. The game hears of it on its own.
template <class... Args>
class SdkEvent {
public:
    Subscription Subscribe(typename Subscribers<Args...>::Handler handler) {
        return subscribers_->Subscribe(std::move(handler));
    }

    void Raise(Args... args) const {
        OnGameThread([subscribers = subscribers_, ... told = args] { subscribers->Raise(told...); });
    }

private:
    const std::shared_ptr<Subscribers<Args...>> subscribers_ = std::make_shared<Subscribers<Args...>>();
};

// The base of such an interface, which also declares
//     static std::unique_ptr<Interface> MakeDesktopForm();
// Like a real SDK, a form outlives the game's restarts. So it holds nothing of a run: it answers by tasks
// and tells by SdkEvents.
template <class Interface>
class Sdk {
public:
    virtual ~Sdk() = default;

    static Interface& Current() {
        if (!current_) Use(Interface::MakeDesktopForm());
        return *current_;
    }

    // A device's program hands its own form in before the game starts.
    static void Use(std::unique_ptr<Interface> form) {
        current_ = std::move(form);
        AtEndOfSdks([] { current_.reset(); });
    }

private:
    static inline std::unique_ptr<Interface> current_;
};

// The desktop form in use, to script or to read it: DesktopForm<DesktopAddressOpener>().Opened
template <class Form>
Form& DesktopForm() {
    return dynamic_cast<Form&>(Form::Current());
}

}
