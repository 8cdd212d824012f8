#pragma once

#include <QObject>

namespace Zedoza::Game {

// For a desktop. When a touch ends the word that is being composed, Qt hands it to its field; up to
// version 6.4 ibus then commits it once more, to whichever field has been touched. Installed on the
// application, this keeps the second one away.
class IbusEcho : public QObject {
public:
    bool eventFilter(QObject* receiver, QEvent* event) override;

private:
    QString composed_;  // the word that is shown underlined
    QString handedOver_;
    double handedOverAt_ = 0;  // seconds
};

}
