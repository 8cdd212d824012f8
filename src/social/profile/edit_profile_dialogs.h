#pragma once

#include "social/profile/shown_profile.h"
#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Changes the player's name. It always answers false.
class EditScreenNameDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, originalText);
    SHOWN(QString, errorText);

public:
    static QCoro::Task<bool> Display();

    void Show() { originalText_ = ShownProfile::Mine().Name(); }
    Q_INVOKABLE void OnSubmitClicked(const QString& text);

protected:
    virtual bool IsAvatarChanged() const { return false; }
    virtual std::string ChosenAvatar() const { return {}; }  // as the profile spells it; empty: as it is

private:
    ScreenTask BeginSubmit(QString name);
    void ShowError(std::int32_t errorCode);
};

struct AvatarOptionCellData {
    Q_GADGET

public:
    std::string avatarUrl = {};  // as the profile spells it; none for the option that uploads a new picture
    FIELD(Portrait, portrait);
    FIELD(bool, isUpload);
    FIELD(bool, isSelected);
};

// Changes name and avatar together.
class EditPlayerProfileDialog : public EditScreenNameDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* avatarOptions MEMBER avatarOptions_ CONSTANT)

public:
    static QCoro::Task<bool> Display();

    void Show();
    Q_INVOKABLE void OnPlayerProfileSelected(int index);

private:
    bool IsAvatarChanged() const override { return currentSelection_ != originalSelection_; }
    std::string ChosenAvatar() const override;
    void PopulateAvatarOptions();
    ScreenTask SetCustomProfilePicture();

    ListModel<AvatarOptionCellData> avatarOptions_;
    std::string currentSelection_;
    std::string originalSelection_;
};

}
