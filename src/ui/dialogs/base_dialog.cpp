#include "ui/dialogs/base_dialog.h"

#include "runtime/service_locator.h"

namespace Zedoza::Game {

void BaseDialog::HandToHost(BaseDialogParams params) {
    ServiceLocator::Dialogs->ShowDialog(std::move(params));
}

void BaseDialog::PrepareShow(BaseDialogParams params) {
    pause_.emplace();
    BaseParameters = std::move(params);
    if (BaseParameters.OnShown) BaseParameters.OnShown();
    if (BaseParameters.SetUp) BaseParameters.SetUp(*this);
}

void BaseDialog::Close() {
    if (std::exchange(isClosed_, true)) return;
    setEnabled(false);  // it stays on screen until the end of the frame
    emit closing();
    OnClosing();
    if (BaseParameters.OnClosed) BaseParameters.OnClosed();
    if (const auto host = ServiceLocator::Dialogs) host->OnDialogClosed(*this);
    pause_.reset();  // after the next dialog took its own, so the battle stays paused in between
    deleteLater();
    if (BaseParameters.Complete) BaseParameters.Complete(this);
}

std::string BaseDialog::TypeName() const {
    // A layout adds a type of its own on top of the C++ one.
    const QMetaObject* type = metaObject();
    while (QByteArrayView(type->className()).contains("_QML")) type = type->superClass();
    const std::string_view name = type->className();
    return std::string(name.substr(name.rfind(':') + 1));
}

}

#include "moc_base_dialog.cpp"
