/*
 * Lists the supported languages and, once the player has confirmed another one, stores it and
 * restarts. Show fills the list and marks the present locale; a click leads through Choose and the
 * confirmation to RestartIn.
 */
#include "settings/locale_dialog.h"

#include "presentation/locale_utils.h"
#include "presentation/qml/qml_type.h"
#include "runtime/application.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"
#include "runtime/texts/localization.h"
#include "ui/dialogs/confirm_dialog.h"
#include "ui/screen_guards.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<LocaleDialog> registered;

// It doesn't end with the dialog: once the choice is stored, the restart must follow.
static QCoro::Task<> RestartIn(std::string locale) {
    // Covers the screen through storing and loading until the restart has been called for.
    const ShownLoadingScreen loading;
    ServiceLocator::Preferences->SetLocale(std::move(locale));
    // Saved before the wait, so that the choice is kept even if loading the texts takes too long.
    // The result of the wait isn't looked at: the restart follows a timeout as well.
    ServiceLocator::Preferences->Save();
    co_await AnswerWithin(ServicePatience, ServiceLocator::LocalizationManager->Init(), false);
    Application::Restart();
}

QCoro::Task<> LocaleDialog::Display() { return ShowDialog<LocaleDialog>("UI/Dialogs/LocaleDialog"); }

void LocaleDialog::Show() {
    for (const std::string& code : ServiceLocator::LocalizationManager->GetSupportedLocales())
        locales_.Append({ToQt(code), ToQt(LocaleUtils::GetLocaleNameInNativeLanguage(code)),
                         code == ServiceLocator::Preferences->Locale()});
}

// The cell is taken by value, because the coroutine outlives the click and a reference into the
// list might not.
ScreenTask LocaleDialog::Choose(LocaleDialogCellData cell) {
    const std::string locale = cell.localeCode.toStdString();
    const Action action = BeginAction();
    // Choosing the present language ends here, without a question or a restart.
    if (!action || locale == ServiceLocator::Preferences->Locale()) co_return;

    // Both texts name the language as it calls itself, just as the list does.
    const Substitutions language = {{"language", cell.localeDisplayString.toStdString()}};
    if (co_await ConfirmDialog::Display(
            ConfirmDisposition::Neutral, Loc::alize("confirm_set_locale_header", language),
            Loc::alize("confirm_set_locale_body", language), Loc::alize("confirm_set_locale_confirm"),
            Loc::alize("confirm_set_locale_cancel")))
        co_await RestartIn(locale);
}

}

#include "moc_locale_dialog.cpp"
