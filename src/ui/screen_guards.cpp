#include "ui/screen_guards.h"

#include "runtime/tasks/tasks.h"
#include "ui/items/ui_utils.h"
#include "ui/loading_screen.h"

namespace Zedoza::Game {

ShownLoadingScreen::ShownLoadingScreen(std::string title, std::string body) {
    ++count;
    TaskExtensions::WrapErrors(LoadingScreen::Display(std::move(title), std::move(body)));
}

ShownLoadingScreen::~ShownLoadingScreen() {
    if (--count > 0) return;
    // The run may be ending, and then there are no frames left to fade in.
    if (std::uncaught_exceptions() > 0) LoadingScreen::HideImmediate();
    else TaskExtensions::WrapErrors(LoadingScreen::Hide());
}

HiddenDialog::HiddenDialog(QQuickItem& dialog) {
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
