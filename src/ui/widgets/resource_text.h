#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

#include "common/subscription.h"

namespace Zedoza::Game {

// How much the player has of a resource, for the text of a label; big ones are shortened to 1.25M:
//     LabelFace { text: gems.text; ResourceText { id: gems; resourceEtid: Template.Gems } }
class ResourceText : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int resourceEtid MEMBER resourceEtid_ NOTIFY changed)
    Q_PROPERTY(QString text READ Text NOTIFY changed)

public:
    ResourceText();

    QString Text() const;

signals:
    void changed();

private:
    int resourceEtid_ = 0;
    Subscription resourceChanges_;
};

}
