#pragma once

#include "runtime/panic_solution.h"
#include "ui/items/modal_item.h"

namespace Zedoza::Game {

struct StartupFailure;

// The screen of last resort: tells what went wrong and offers the way out.
class PanicPopup : public ModalItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString header MEMBER header_ NOTIFY changed)  // empty: nothing has happened
    Q_PROPERTY(QString body MEMBER body_ NOTIFY changed)
    Q_PROPERTY(QString advice MEMBER advice_ NOTIFY changed)  // the same in plain words
    Q_PROPERTY(bool isUpdate READ IsUpdate NOTIFY changed)
    Q_PROPERTY(bool hasSecondaryAction READ HasSecondaryAction NOTIFY changed)  // developers start over
    Q_PROPERTY(QString buttonText MEMBER buttonText_ NOTIFY changed)            // empty: no way out

public:
    void Show(const StartupFailure& failure);
    bool IsUpdate() const { return solution_ == PanicSolution::Update; }
    bool HasSecondaryAction() const;
    Q_INVOKABLE void OnActionClicked();

signals:
    void updateWanted();
    void restartWanted();

private:
    QString header_;
    QString body_;
    QString advice_;
    QString buttonText_;
    PanicSolution solution_ = PanicSolution::None;
};
}
