#pragma once

#include <QtQml/qqmlregistration.h>

#include "common/date_time.h"
#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Shifts the game's clock, and with it every timer of the game.
class TimeTestDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QStringList, clocks);
    SHOWN(QString, timeOffset);
    SHOWN(QList<int>, parts);  // of the offset: days, hours, minutes, seconds, all with its sign

public:
    static QCoro::Task<> Display();

    void Show();
    Q_INVOKABLE void OnStep(int part, int step) { SaveTimeOffset(part, parts_[part] + step); }
    Q_INVOKABLE void OnTyped(int part, const QString& text);
    Q_INVOKABLE void PressResetOffsetButton();

private:
    void SaveTimeOffset(int part, std::int64_t value);
    void UpdateView();
};

}
