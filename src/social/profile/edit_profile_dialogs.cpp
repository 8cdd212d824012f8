/*
 * Runs the dialogs that change the player's name and avatar. The name dialog checks the text and
 * sends it along with ChosenAvatar, which the profile dialog overrides to add its selection to the
 * same request. The profile dialog fills its options from the current profile and repeats this
 * after an upload. Picking an option only moves the local selection; the profile is not updated
 * until the name is submitted.
 */
#include "social/profile/edit_profile_dialogs.h"

#include <span>

#include "commands/rules/feature.h"
#include "content/templates/known_ets.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/transport/social_error_codes.h"
#include "social/profile/profile_picture_upload.h"
#include "ui/loading_screen.h"
#include "ui/screen_guards.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace Services::Social;

static const QmlType<EditScreenNameDialog> nameRegistered;
static const QmlType<EditPlayerProfileDialog> profileRegistered;

// As typed, blanks around it included.
constexpr int MinNameLength = 3;
constexpr int MaxNameLength = 30;

// Codes not listed here get the general message, so an unfamiliar failure still shows some text.
static std::string_view ErrorKey(std::int32_t errorCode) {
    switch (errorCode) {
        case SocialErrorCodes::ScreennameTooShort: return "screen_name_too_short";
        case SocialErrorCodes::ScreennameProfane: return "screen_name_profane";
        case SocialErrorCodes::ScreennameTaken: return "screen_name_taken";
        case SocialErrorCodes::ScreennameTooFrequent: return "screen_name_too_frequent";
        case SocialErrorCodes::ScreennameTooLong: return "screen_name_too_long";
        default: return "screen_name_unknown_error";
    }
}

static std::string CannedAvatarUrl(const std::string& name) {
    return std::string(PlayerProfile::CannedAvatarPrefix) + name;
}

QCoro::Task<bool> EditScreenNameDialog::Display() {
    return ShowDialog<EditScreenNameDialog>("UI/Dialogs/EditScreenNameDialog");
}

// With name and avatar both unchanged the dialog closes without a request. A new avatar alone
// still goes through the length checks and sends the name with it.
void EditScreenNameDialog::OnSubmitClicked(const QString& text) {
    if (text == originalText_ && !IsAvatarChanged()) Close();
    else if (text.size() < MinNameLength) ShowError(SocialErrorCodes::ScreennameTooShort);
    else if (text.size() > MaxNameLength) ShowError(SocialErrorCodes::ScreennameTooLong);
    else BeginSubmit(text.trimmed());
}

ScreenTask EditScreenNameDialog::BeginSubmit(QString name) {
    const Action action = BeginAction();
    if (!action) co_return;
    errorText_.clear();
    emit changed();

    const ShownLoadingScreen loading(Loc::alize("screen_name_loading_title"),
                                     Loc::alize("screen_name_loading_body"));
    const auto result = co_await AnswerWithin(
        ServicePatience, SocialProfiles().UpdateScreenName(name.toStdString(), ChosenAvatar()), {});
    if (!result.successful) co_return ShowError(result.errorCode);
    ServiceLocator::Sound->PlayClip("LevelComplete");
    // The guard above would keep the loading screen until the coroutine ends, so it is hidden by
    // hand before the dialog closes.
    LoadingScreen::HideImmediate();
    Close();
}

void EditScreenNameDialog::ShowError(std::int32_t errorCode) {
    errorText_ = QLoc::alize(ErrorKey(errorCode));
    emit changed();
}

QCoro::Task<bool> EditPlayerProfileDialog::Display() {
    return ShowDialog<EditPlayerProfileDialog>("UI/Dialogs/EditProfileDialog");
}

void EditPlayerProfileDialog::Show() {
    // The base call fills in the original name, which OnSubmitClicked needs to recognise an
    // unchanged one.
    EditScreenNameDialog::Show();
    PopulateAvatarOptions();
}

void EditPlayerProfileDialog::PopulateAvatarOptions() {
    const PlayerProfile& me = *SocialProfiles().Me();
    // Both selections start equal, so IsAvatarChanged is false until another option is picked. A
    // repopulation after an upload therefore also drops an unsubmitted pick.
    currentSelection_ = originalSelection_ =
        me.IsUsingCannedAvatar() ? CannedAvatarUrl(me.CannedAvatarIcon()) : me.avatarUrl;

    std::vector<AvatarOptionCellData> options;
    const auto add = [&](const std::string& avatarUrl, Portrait portrait) {
        options.push_back({avatarUrl, std::move(portrait), false, avatarUrl == currentSelection_});
    };
    if (Feature::IsUnlocked(KnownETs::FeatureCustomProfilePic)) options.push_back({.isUpload = true});
    if (me.CanUseUploadedProfilePicture())
        add(std::string(PlayerProfile::UploadedProfilePictureAvatarUrl), Portrait::UploadedBy(me));
    if (!me.customAvatarUrl.empty()) add(me.customAvatarUrl, Portrait::AtAddress(me.customAvatarUrl));

    // Upload, uploaded and custom options lie before this index and keep their places; only the
    // canned ones are reordered.
    const std::size_t firstCanned = options.size();
    for (const std::string& name : SocialProfiles().AvailableProfileImages())
        add(CannedAvatarUrl(name), Portrait::Canned(name));
    // The span points into the vector, so nothing may be added to options while it is in use.
    const std::span canned = std::span(options).subspan(firstCanned);
    const auto inUse = std::ranges::find_if(canned, &AvatarOptionCellData::isSelected);
    // Moves the avatar in use to the front and keeps the order of the rest: A, B, C, D with C in
    // use becomes C, A, B, D.
    if (inUse != canned.end()) std::rotate(canned.begin(), inUse, inUse + 1);
    avatarOptions_.Populate(std::move(options));
}

void EditPlayerProfileDialog::OnPlayerProfileSelected(int index) {
    // The upload option is an action and never becomes the selection, so cancelling the upload
    // leaves the earlier pick in place.
    if (avatarOptions_[index].isUpload) {
        SetCustomProfilePicture();
        return;
    }
    currentSelection_ = avatarOptions_[index].avatarUrl;
    std::vector options = avatarOptions_.Rows();
    // Flags are recomputed for every row, which also clears the previous pick.
    for (AvatarOptionCellData& option : options) option.isSelected = option.avatarUrl == currentSelection_;
    avatarOptions_.Refresh(std::move(options));
}

std::string EditPlayerProfileDialog::ChosenAvatar() const {
    // The current avatar may not be among the options. No row is selected then, and the empty
    // answer leaves the avatar as it is.
    return std::ranges::any_of(avatarOptions_.Rows(), &AvatarOptionCellData::isSelected) ? currentSelection_
                                                                                         : "";
}

ScreenTask EditPlayerProfileDialog::SetCustomProfilePicture() {
    const Action action = BeginAction();
    // Without a successful upload the list and its selection stay untouched.
    if (action && co_await ProfilePictureUploadWidget::PickAndUploadImage()) PopulateAvatarOptions();
}

}

#include "moc_edit_profile_dialogs.cpp"
