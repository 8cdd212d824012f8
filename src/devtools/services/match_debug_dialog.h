/*
 * Declares the row that describes one match and the dialog that lists them. The invokable methods
 * take ids from QML, turn them into std::string and start a private coroutine, whose effect shows
 * when the list is refreshed.
 */
#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"

namespace Zedoza::Game {

struct MatchDebugMatchItem {
    Q_GADGET

public:
    FIELD(QString, matchId);
    FIELD(QString, facts);
    FIELD(bool, canPass);
    FIELD(bool, canEnd);  // by finishing or conceding
    // Needs a match without an opponent, while canEnd needs one with an opponent, so the two are
    // never both true.
    FIELD(bool, canCancel);
};

// Lists the player's matches, and plays them by hand with random scores.
class MatchDebugDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* matchItems MEMBER matchItems_ CONSTANT)

public:
    static QCoro::Task<> Display();

    void Show();
    Q_INVOKABLE void NewMatch() { BeginNewMatch(false); }
    Q_INVOKABLE void NewBotMatch() { BeginNewMatch(true); }
    Q_INVOKABLE void OnPassTurn(const QString& matchId) { PassTurn(matchId.toStdString()); }
    Q_INVOKABLE void OnFinish(const QString& matchId) { Finish(matchId.toStdString()); }
    Q_INVOKABLE void OnConcede(const QString& matchId) { Concede(matchId.toStdString()); }
    Q_INVOKABLE void OnCancel(const QString& matchId) { Concede(matchId.toStdString()); }

private:
    void UpdateList();
    ScreenTask BeginNewMatch(bool isBotMatch);
    // The ids are passed by value, since the caller's temporary string is gone once the coroutine
    // suspends.
    ScreenTask PassTurn(std::string matchId);
    ScreenTask Finish(std::string matchId);
    ScreenTask Concede(std::string matchId);

    ListModel<MatchDebugMatchItem> matchItems_;
};

}
