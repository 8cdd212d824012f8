#pragma once

#include <QtQml/qqmlregistration.h>
#include <vector>

#include "ui/dialogs/base_dialog.h"

namespace schema {
class EntityTemplate;
}

namespace Zedoza::Game {

// Shows the enemies of the content one at a time, each facing four ways.
class EnemyTestDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(int, enemyEtid);
    SHOWN(QString, enemyNameText);
    SHOWN(QString, waveIcon);

public:
    static QCoro::Task<> Display();

    void Show();
    Q_INVOKABLE void OnNextEnemyClicked() { StepEnemy(1); }
    Q_INVOKABLE void OnPreviousEnemyClicked() { StepEnemy(-1); }

private:
    void StepEnemy(int step);
    void InitEnemy(const schema::EntityTemplate& enemy);

    std::vector<const schema::EntityTemplate*> enemyEts_;
    int enemyIndex_ = 0;
};

}
