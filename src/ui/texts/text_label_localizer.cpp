/*
 * Puts the text of a loc key into a label once, when the layout has been built. componentComplete
 * finds the label, then sets the text or logs the path of the item whose key is empty or unknown.
 * The suggesting methods fill in what is unset, and CreateLoc compares label and stored text
 * without changing either.
 */
#include "ui/texts/text_label_localizer.h"

#include "presentation/qml/qml_type.h"
#include "runtime/logging/logger.h"
#include "schema/content/localization.pb.h"
#include "ui/items/ui_utils.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.TextLabelLocalizer");
static const QmlType<TextLabelLocalizer> registered;

void TextLabelLocalizer::componentComplete() {
    QQuickItem::componentComplete();
    SuggestTextLabelIfUnset();
    // Must come before the path is built, which dereferences the label.
    if (!TextLabel) return;
    const auto sheet = static_cast<schema::LocalizationSheet>(LocSheet);
    const std::string key = LocKey.toStdString(), path = UIUtils::GetGameObjectStackString(*TextLabel);
    if (key.empty()) log.Error("TextLabel has an empty loc key: ", path);
    else if (Loc::HasKey(sheet, key)) TextLabel->setProperty("text", QLoc::alize(sheet, key));
    else
        log.Error("TextLabel had an invalid loc sheet / loc key (", schema::LocalizationSheet_Name(sheet),
                  "/", key, ") : ", path);
}

void TextLabelLocalizer::SuggestTextLabelIfUnset() {
    // Asks for the class by name, since QQuickText is private to Qt. A label that was set in the
    // layout is kept.
    if (!TextLabel && parentItem() && parentItem()->inherits("QQuickText")) TextLabel = parentItem();
}

void TextLabelLocalizer::SuggestLocKeyIfUnset(bool force) {
    // With force an existing key is replaced, but a label without an object name leaves it alone,
    // as the key would lack its second half.
    if ((!force && !LocKey.isEmpty()) || !TextLabel || TextLabel->objectName().isEmpty()) return;
    LocKey = (UIUtils::GetPenultimateRootGameObject(*TextLabel).objectName() + "_" + TextLabel->objectName())
                 .toLower();
}

QString TextLabelLocalizer::CreateLoc() const {
    if (LocKey.isEmpty()) return "FAIL: Loc key empty";
    if (!TextLabel) return "FAIL: Missing textLabel";
    const QString text = TextLabel->property("text").toString();
    if (text.isEmpty()) return "FAIL: TextLabel text empty";
    const auto sheet = static_cast<schema::LocalizationSheet>(LocSheet);
    if (!Loc::HasKey(sheet, LocKey.toStdString())) return "FAIL: Loc.CreateKey failed";
    const QString stored = QLoc::alize(sheet, LocKey.toStdString());
    if (stored == text) return "SUCCESS: locSheet / locKey already exists with the same text";
    return "FAIL: locSheet / locKey already exists with different text: " + stored;
}

}

#include "moc_text_label_localizer.cpp"
