/*
 * Lays a single waiting screen over the game and fades it in and out. The static instance is the
 * shared state: Display creates the screen or just changes its texts, and both ways of hiding take
 * it out of instance before the screen itself goes. The way out is stored on the screen, so
 * SetWayOut does nothing before Display and has to be called again for a new screen.
 */
#include "ui/loading_screen.h"

#include <stdexcept>

#include "common/texts/qt_text.h"
#include "common/texts/text.h"
#include "presentation/qml/qml_type.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "runtime/texts/loc.h"
#include "ui/items/animation.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<LoadingScreen> registered;

QCoro::Task<> LoadingScreen::Display(std::string title, std::string body, std::string assetPath) {
    if (title.empty()) title = Loc::alize("loading_title_generic");
    if (body.empty()) body = Loc::alize("loading_body_generic");
    if (instance) {
        instance->SetTexts(title, body);
        co_return;
    }
    // The cast also gives null for an item of another type, so a wrong asset ends in the exception
    // below too.
    instance = qobject_cast<LoadingScreen*>(ServiceLocator::UI->AddRawToSystemCanvas(assetPath));
    if (!instance) throw std::runtime_error(Text("No loading screen at ", assetPath));
    instance->SetTexts(title, body);
    // Not awaited, so its four seconds run alongside the fade.
    instance->Last();
    co_await instance->DisplayInstance();
}

QCoro::Task<> LoadingScreen::Hide() {
    // A display during the fade brings a new screen.
    const QPointer hidden = std::exchange(instance, nullptr);
    if (!hidden) co_return;
    hidden->setEnabled(false);  // what lies beneath takes touches again
    co_await hidden->HideInstance();
    // The local pointer is weak as well: the screen may have been destroyed during the fade.
    if (hidden) hidden->deleteLater();
}

void LoadingScreen::HideImmediate() {
    if (const QPointer hidden = std::exchange(instance, nullptr)) {
        hidden->setVisible(false);
        hidden->deleteLater();
    }
}

void LoadingScreen::SetWayOut(WayOut wayOut, bool isOpenAtOnce) {
    if (!instance) return;
    instance->isOpenAtOnce_ = isOpenAtOnce;
    instance->wayOut_ = std::move(wayOut);
    emit instance->changed();
}

void LoadingScreen::Leave() {
    // Runs a copy, because the callback may replace wayOut_ or remove the screen while it is still
    // running.
    if (const WayOut wayOut = wayOut_) wayOut();
}

void LoadingScreen::OnEscapePressed() {
    // isOpenAtOnce_ opens only this path early; CanLeave goes by hasLasted_ alone, so the button
    // still waits.
    if (isOpenAtOnce_ || hasLasted_) Leave();
}

// Most answers come sooner, and a button that flashes by would only be hit by mistake.
ScreenTask LoadingScreen::Last() {
    co_await Delay(4s);
    hasLasted_ = true;
    emit changed();
}

QCoro::Task<> LoadingScreen::DisplayInstance() {
    setOpacity(0);
    TaskExtensions::WrapErrors(Animate(this, "opacity", 1.0, 250ms));
    // The fade isn't awaited, and the longer wait covers it: Display answers about 250 ms after
    // the screen has become opaque.
    return Delay(500ms);
}

QCoro::Task<> LoadingScreen::HideInstance() { return Animate(this, "opacity", 0.0, 250ms); }

void LoadingScreen::SetTexts(const std::string& title, const std::string& body) {
    title_ = ToQt(title);
    body_ = ToQt(body);
    emit changed();
}

}

#include "moc_loading_screen.cpp"
