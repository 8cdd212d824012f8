/*
 * Gives QML layouts the texts of Loc and the heading font, turning Qt strings and maps into
 * standard ones and the result back.
 */
#include "presentation/layout_loc.h"

#include "common/texts/qt_text.h"
#include "presentation/font_manager.h"
#include "presentation/qml/qml_type.h"
#include "runtime/texts/loc.h"

namespace Zedoza::Game {

static const QmlType<LayoutLoc> registered;

QString LayoutLoc::headingFamily() const { return FontManager::HeadingFamily(); }

QString LayoutLoc::alize(const QString& key, const QVariantMap& substitutions) const {
    return alize(General, key, substitutions);
}

QString LayoutLoc::alize(Sheet sheet, const QString& key, const QVariantMap& substitutions) const {
    Substitutions texts;
    for (auto value = substitutions.begin(); value != substitutions.end(); ++value)
        texts[value.key().toStdString()] = value->toString().toStdString();
    // The cast goes by number, so Sheet must keep the values of schema::LocalizationSheet, or
    // layouts would read another sheet.
    return ToQt(Loc::alize(static_cast<schema::LocalizationSheet>(sheet), key.toStdString(), texts));
}

}

#include "moc_layout_loc.cpp"
