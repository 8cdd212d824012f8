#pragma once

#include <QtQml/qqmlregistration.h>

#include "commands/session/experiment_commands.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"

namespace Zedoza::Game {

struct ExperimentOverrideItem {
    Q_GADGET

public:
    FIELD(QString, experimentName);
    FIELD(int, quarvaneValue);
    FIELD(int, firebaseValue);
    FIELD(QString, overrideValue);
    FIELD(QString, restrictedValue);
};

// Lists the variant that each source gives an experiment, and overrides it. Closing after an edit saves and
// restarts the game, so that everything reads its variants afresh.
class ExperimentOverridesDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* experiments MEMBER experiments_ CONSTANT)
    SHOWN(bool, didChange);

public:
    static QCoro::Task<bool> Display();  // answers only if nothing was saved

    void Show();
    Q_INVOKABLE void OnSetClicked(const QString& name) { EnterOverride(name.toStdString()); }
    Q_INVOKABLE void OnClearClicked(const QString& name);
    Q_INVOKABLE void OnClearClick();  // all of them
    Q_INVOKABLE void OnCloseCLicked();

private:
    void Render();
    void OnEdited();
    ScreenTask EnterOverride(std::string name);
    ScreenTask BeginSaveAndClose();

    ExperimentVariants overrides_;
    ListModel<ExperimentOverrideItem> experiments_;
};

}
