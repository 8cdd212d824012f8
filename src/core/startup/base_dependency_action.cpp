/*
 * Lets a start-up step report its end to the executor and derives its names from its class. Both
 * forms of OnFailed and OnDiskFull meet in the form with four texts and values, which hands the
 * executor one StartupFailure. Executor must be set before a step reports anything.
 */
#include "core/startup/base_dependency_action.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>

#include "common/texts/text.h"
#include "core/startup/parallel_dependency_executor.h"
#include "runtime/texts/loc.h"
#include "schema/content/localization.pb.h"

namespace Zedoza::Game {

void BaseDependencyAction::OnComplete() { Executor->OnCompleted(*this); }

// For failures without an explanation for players: PanicPopup::Show recognises this body and puts
// general advice in its place.
void BaseDependencyAction::OnFailed(const std::string& message, PanicSolution solution) {
    OnFailed(Text(ShortName(), " load step failed"), SystemText("load_failed_body"), message, solution);
}

void BaseDependencyAction::OnFailed(const std::string& header, const std::string& body,
                                    const std::string& message, PanicSolution solution) {
    Executor->OnFailed(*this, {header, body, message, solution});
}

std::string BaseDependencyAction::SystemText(std::string_view key) { return Loc::alize(schema::System, key); }

void BaseDependencyAction::OnDiskFull() {
    const std::string body = SystemText("disk_full_body");
    OnFailed(SystemText("disk_full_header"), body, body, PanicSolution::Restart);
}

std::string BaseDependencyAction::FullName() const {
    // The demangled name is allocated with malloc, hence free as the deleter.
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(typeid(*this).name(), nullptr, nullptr, nullptr), std::free);
    std::string text(name.get());
    for (std::size_t colons; (colons = text.find("::")) != std::string::npos;) text.replace(colons, 2, ".");
    return text;
}

std::string BaseDependencyAction::ShortName() const {
    const std::string name = FullName();
    // Without a dot rfind gives npos, and adding 1 wraps to 0, so the whole name is kept.
    return name.substr(name.rfind('.') + 1);
}

}
