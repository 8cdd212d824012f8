#pragma once

#include <functional>
#include <memory>

// An outside SDK or service of the device is an interface named after what it does, with one desktop form
// that behaves like it. AddressOpener is the example to copy.
namespace Zedoza::Game {

// Ends every form in use, the latest first: when the program ends, and after each test.
void EndSdks();
void AtEndOfSdks(std::function<void()> end);

// The base of such an interface, which also declares
//     static std::unique_ptr<Interface> MakeDesktopForm();
// Like a real SDK, a form outlives the game's restarts. So it holds nothing of a run: it answers by tasks
// and tells by Subscribers.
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
