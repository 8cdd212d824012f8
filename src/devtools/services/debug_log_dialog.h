#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"

namespace Zedoza::Game {

struct DebugLogListItem {
    Q_GADGET

public:
    FIELD(QString, line);
};

// Shows the device's log as it was when the dialog opened, chooses what it keeps, and uploads it.
class DebugLogDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* logs MEMBER logs_ CONSTANT)
    Q_PROPERTY(QStringList logLevels READ LogLevels CONSTANT)
    SHOWN(int, maxLogLevel);
    SHOWN(QString, errorMessage);
    SHOWN(QString, logUrlText);  // where the last upload went

public:
    static QCoro::Task<> Display();
    static QStringList LogLevels();

    void Show();
    Q_INVOKABLE void OnLogLevelChosen(int level);
    Q_INVOKABLE void OnClearLogs();
    Q_INVOKABLE void OnUploadLogsClicked() { UploadLogs(); }

private:
    ScreenTask UploadLogs();
    void Tell(QString errorMessage, QString logUrlText);

    ListModel<DebugLogListItem> logs_;
};

}
