/*
 * Feeds a dialog that describes the device's locale and browses the phrases of the active
 * localization set. A press steps the sheet or key name, and UpdateView then looks both names up
 * in the set again, so the browsing position is kept as names rather than as indexes. The mode
 * toggles end in UpdateView too, which emits the signal for the refreshed values.
 */
#include "devtools/game/locale_test_dialog.h"

#include <QLocale>

#include "common/texts/text.h"
#include "devtools/stepped_index.h"
#include "player/record_values.h"
#include "presentation/locale_utils.h"
#include "presentation/qml/qml_type.h"
#include "runtime/configuration/environment.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/service_locator.h"
#include "runtime/texts/localization.h"
#include "schema/content/localization.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<LocaleTestDialog> registered;

// Counted from the end.
static QString InGroupsOfTen(QString text) {
    // Works from the end towards the start, so an inserted space does not shift the places still
    // to come: 23 characters get spaces at 13 and then at 3, giving groups of 3, 10 and 10. Ten or
    // fewer stay whole.
    for (qsizetype at = text.size() - 10; at > 0; at -= 10) text.insert(at, ' ');
    return text;
}

static QString DescribeDevice() {
    // With one kind of separator, section() can split both "en-US" and "en_US"; an ID without a
    // region leaves that line empty.
    const QString id = ToQt(Environment::Current->SystemLocale()).replace('-', '_');
    const QLocale locale(id);
    QString text = "Device locale\n";
    text += "lang: " + id.section('_', 0, 0) + "\n";
    text += "region: " + id.section('_', 1, 1) + "\n";
    text += "ID: " + id + "\n";
    text += "currency code: " + locale.currencySymbol(QLocale::CurrencyIsoCode) + "\n";
    text += "currency symbol: " + locale.currencySymbol() + "\n\n";
    text += "all currencies: " + InGroupsOfTen(ToQt(LocaleUtils::GetCurrencyCharacterString())) + "\n\n";
    return text + "Locale Pref: " + ToQt(ServiceLocator::Preferences->Locale()) + "\n";
}

// Moves the name on among the map's sorted keys, or to the first if it is none of them. Null in an empty map.
template <class Value>
static const Value* StepThrough(const google::protobuf::Map<std::string, Value>& map, QString& name,
                                int step) {
    QStringList names;
    for (const std::string& key : SortedKeys(map)) names << ToQt(key);
    const int index = static_cast<int>(names.indexOf(name));
    // For a name that is not among the keys the step is ignored. In an empty map value() gives an
    // empty name instead of failing.
    name = names.value(index < 0 ? 0 : SteppedIndex(index, step, names.size()));
    return names.isEmpty() ? nullptr : &map.at(name.toStdString());
}

QCoro::Task<> LocaleTestDialog::Display() {
    return ShowDialog<LocaleTestDialog>("UI/Dialogs/LocaleTestDialog");
}

void LocaleTestDialog::Show() {
    debugLabel_ = DescribeDevice();
    UpdateView();
}

void LocaleTestDialog::ToggleTestMode() {
    isTestStringMode_ = !isTestStringMode_;
    UpdateView();
}

void LocaleTestDialog::ToggleDebugMode() {
    // The flag belongs to Loc, not to this dialog, so closing the dialog does not set it back.
    Loc::DEBUG_LOC = !Loc::DEBUG_LOC;
    UpdateView();
}

void LocaleTestDialog::UpdateView(int sheetStep, int keyStep) {
    const schema::LocalizationSet* set = ServiceLocator::LocalizationManager->GetActiveLocSet();
    // The sheet must be settled first, as the keys come from it. After a sheet step the key name
    // stays if the new sheet has it too, otherwise that sheet's first key is taken.
    const auto* sheet = set ? StepThrough(set->sheets(), activeLocSheetName_, sheetStep) : nullptr;
    const std::string* phrase = sheet ? StepThrough(sheet->phrases(), activeLocKey_, keyStep) : nullptr;
    localizedLabel_ = phrase ? ToQt(*phrase) : QString();
    isDebugMode_ = Loc::DEBUG_LOC;
    emit changed();
}

}

#include "moc_locale_test_dialog.cpp"
