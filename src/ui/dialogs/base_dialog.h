#pragma once

#include <QCoroTask>
#include <functional>
#include <optional>
#include <string>
#include <type_traits>

#include "runtime/tasks/tasks.h"
#include "ui/items/gameplay_pause.h"
#include "ui/items/modal_item.h"

namespace Zedoza::Game {

class BaseDialog;

// How a dialog is shown.
struct BaseDialogParams {
    static constexpr int TopLayer = -1;  // the next empty layer above every open dialog

    std::string AssetName;       // "UI/Dialogs/AlertDialog"
    int DialogLayer = TopLayer;  // 0: waits until every other dialog is closed
    std::function<void()> OnShown{};
    std::function<void()> OnClosed{};
    bool IsSystemDialog = false;  // above everything but the panic popups
    bool PlayOpenSound = true;    // for dialogs that have one
    bool PlayCloseSound = true;

    // ShowDialog fills these in: what gives the dialog its content, and what answers the caller in the end.
    std::function<void(BaseDialog&)> SetUp{};
    std::function<void(const BaseDialog*)> Complete{};  // null: the dialog could not be made
};

// Where dialogs are shown.
class DialogHost {
public:
    virtual ~DialogHost() = default;

    // Shows the dialog now, or once the dialogs above its layer are closed.
    virtual void ShowDialog(BaseDialogParams params) = 0;
    virtual void OnDialogClosed(const BaseDialog& dialog) = 0;
};

// The base of every dialog; those with an answer derive from AnsweringDialog. AlertDialog is the example to
// copy.
class BaseDialog : public ModalItem {
    Q_OBJECT

public:
    using AnswerType = void;

    BaseDialogParams BaseParameters;

    void PrepareShow(BaseDialogParams params);
    void Show() {}  // a dialog with content has its own, which takes what it needs
    Q_INVOKABLE virtual void OnEscapePressed() { Close(); }
    // Closes once, whoever asks and however often.
    Q_INVOKABLE void Close();
    bool IsClosed() const { return isClosed_; }

    std::string TypeName() const;  // "AlertDialog": tutorials know dialogs by it

signals:
    void closing();  // once, whichever way it closes

protected:
    // Shows a dialog once it is its turn, hands copies of the arguments to its Show, and
    // answers when it closes. The layout hears of whatever Show has set.
    template <class Dialog, class... Args>
    static QCoro::Task<typename Dialog::AnswerType> ShowDialog(BaseDialogParams params, Args... args);
    template <class Dialog, class... Args>
    static QCoro::Task<typename Dialog::AnswerType> ShowDialog(const char* assetName, Args... args) {
        return ShowDialog<Dialog>({.AssetName = assetName}, std::move(args)...);
    }

    // What the dialog itself has to finish before it goes.
    virtual void OnClosing() {}

private:
    static void HandToHost(BaseDialogParams params);

    std::optional<GameplayPause> pause_;
    bool isClosed_ = false;
};

// A dialog that answers its caller. However it closes, it answers once.
template <class T>
class AnsweringDialog : public BaseDialog {
public:
    using AnswerType = T;

    const T& Answer() const { return answer_; }

protected:
    // Counts if the dialog closes otherwise; until then that is T{}.
    void SetAnswer(T answer) {
        if (!IsClosed()) answer_ = std::move(answer);
    }
    void CloseWith(T answer) {
        SetAnswer(std::move(answer));
        Close();
    }

private:
    T answer_{};
};

template <class Dialog, class... Args>
QCoro::Task<typename Dialog::AnswerType> BaseDialog::ShowDialog(BaseDialogParams params, Args... args) {
    static_assert(!(std::is_same_v<Args, std::string_view> || ...),
                  "A dialog may wait: it must own its texts");
    using Answer = typename Dialog::AnswerType;
    const CompletionSource<Answer> closed;
    params.SetUp = [... args = std::move(args)](BaseDialog& made) {
        Dialog& dialog = dynamic_cast<Dialog&>(made);
        dialog.Show(args...);
        emit dialog.changed();
    };
    params.Complete = [closed](const BaseDialog* dialog) {
        if constexpr (std::is_void_v<Answer>) closed.SetResult();
        else closed.SetResult(dialog ? dynamic_cast<const Dialog&>(*dialog).Answer() : Answer{});
    };
    HandToHost(std::move(params));
    return closed.Task();
}

}
