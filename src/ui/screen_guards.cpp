/*
 * Ties the loading screen and the hiding of a dialog to the lifetime of C++ objects. The
 * ShownLoadingScreen objects share the list shown: the screen stays until the last of them ends,
 * and the way out is worked out anew as they come and go. HiddenDialog puts a ModalItem in the
 * dialog's place and swaps them back at its end.
 */
#include "ui/screen_guards.h"

#include <algorithm>

#include "runtime/tasks/tasks.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/items/ui_utils.h"
#include "ui/loading_screen.h"

namespace Zedoza::Game {

ShownLoadingScreen::ShownLoadingScreen(std::string title, std::string body, std::function<void()> wayOut)
    : wayOut_(std::move(wayOut)) {
    shown.push_back(this);
    TaskExtensions::WrapErrors(LoadingScreen::Display(std::move(title), std::move(body)));
    OfferWayOut();
}

ShownLoadingScreen::ShownLoadingScreen(BaseDialog& dialog, std::string title, std::string body)
    : ShownLoadingScreen(std::move(title), std::move(body), [owner = QPointer(&dialog)] {
          if (owner) owner->OnEscapePressed();
      }) {
    closing_ = QObject::connect(&dialog, &BaseDialog::closing, [this] { End(); });
    // Offered again because the first offer, in the delegated constructor, came before closing_
    // was set, and isOfDialogs depends on it.
    OfferWayOut();
}

void ShownLoadingScreen::OfferWayOut() {
    const auto leaveAll = [] {
        // Leaving one may end others and change the list, so the loop runs over a copy. An entry
        // no longer in shown may be destroyed; it is compared by address only and skipped.
        for (const ShownLoadingScreen* left : std::vector(shown))
            if (std::ranges::count(shown, left) > 0) left->wayOut_();
    };
    // A single holder without a way out closes it for all.
    const bool isOpen = std::ranges::all_of(shown, [](const auto* one) { return bool(one->wayOut_); });
    const bool isOfDialogs = std::ranges::all_of(shown, [](const auto* one) { return bool(one->closing_); });
    LoadingScreen::SetWayOut(isOpen ? LoadingScreen::WayOut(leaveAll) : nullptr, isOfDialogs);
}

void ShownLoadingScreen::End() {
    // Ending twice is harmless: whoever comes second finds nothing to erase and leaves the screen
    // to the others.
    if (std::erase(shown, this) == 0) return;
    QObject::disconnect(closing_);
    if (!shown.empty()) return OfferWayOut();
    // The run may be ending, and then there are no frames left to fade in.
    if (std::uncaught_exceptions() > 0) LoadingScreen::HideImmediate();
    else TaskExtensions::WrapErrors(LoadingScreen::Hide());
}

HiddenDialog::HiddenDialog(QQuickItem& dialog) {
    // A dialog that is hidden already gets no cover, and the destructor will not bring it into
    // view.
    if (!dialog.isVisible()) return;
    dialog_ = &dialog;
    cover_ = new ModalItem;
    UIUtils::SetParent(*cover_, *dialog.parentItem());
    cover_->stackBefore(&dialog);
    cover_->setParent(&dialog);  // and goes with it
    dialog.setVisible(false);
}

HiddenDialog::~HiddenDialog() {
    if (!dialog_) return;
    dialog_->setVisible(true);
    cover_->setVisible(false);
    cover_->deleteLater();
}

}
