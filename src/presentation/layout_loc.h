#pragma once

#include <QObject>
#include <QVariantMap>
#include <QtQml/qqmlregistration.h>

namespace Zedoza::Game {

// Loc as layouts have it: Loc.alize("wave_id", {wave: 12}), Loc.alize(Loc.System, "panic_restart").
class LayoutLoc : public QObject {
    Q_OBJECT
    QML_NAMED_ELEMENT(Loc)
    QML_SINGLETON

public:
    // clang-format off
    enum Sheet {  // as schema::LocalizationSheet
        General, Resources, Shop, IAPLocalizationSheet, FTUE, Levels,
        Events, System, Notifications, Embedded, Screenshots, Achievements
    };
    // clang-format on
    Q_ENUM(Sheet)

    Q_INVOKABLE QString headingFamily() const;  // see FontManager
    Q_INVOKABLE QString alize(const QString& key, const QVariantMap& substitutions = {}) const;
    Q_INVOKABLE QString alize(Sheet sheet, const QString& key, const QVariantMap& substitutions = {}) const;
};

}
