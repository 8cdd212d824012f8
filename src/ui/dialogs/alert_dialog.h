#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Tells the player something; one button closes it.
class AlertDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString header MEMBER header_ NOTIFY changed)
    Q_PROPERTY(QString body MEMBER body_ NOTIFY changed)
    Q_PROPERTY(QString buttonText MEMBER buttonText_ NOTIFY changed)

public:
    // Answers whether the button closed it. Without a text the button says "Okay" in the player's language.
    static QCoro::Task<bool> Display(std::string header, std::string body, std::string buttonText = {},
                                     bool isSystemDialog = false);
    static QCoro::Task<bool> ComingSoon(std::string_view featureName);

    void Show(const std::string& header, const std::string& body, const std::string& buttonText);
    Q_INVOKABLE void OnOkClicked() { CloseWith(true); }

signals:
    void changed();

private:
    QString header_;
    QString body_;
    QString buttonText_;
};

}
