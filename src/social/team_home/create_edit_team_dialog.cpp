/*
 * Runs one form in two modes. With a team given, Show fills the fields from it and saving edits
 * it; without one, it offers a random emblem and the price of founding. Both buttons take much the
 * same path: the trimmed name is checked here, the fields are packed into settings, and the
 * service is asked under a loading screen. A refusal about the name appears at the form, any other
 * as a general failure message, and the form stays open for another try.
 */
#include "social/team_home/create_edit_team_dialog.h"

#include <QRandomGenerator>

#include "commands/social/team_commands.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"
#include "schema/content/global_tuning.pb.h"
#include "schema/player/player.pb.h"
#include "services/social/transport/social_error_codes.h"
#include "shop/dialog/shop_dialog.h"
#include "shop/offers/out_of_premium.h"
#include "social/team_home/team_dialog.h"
#include "social/teams/game_team_manager.h"
#include "social/teams/team_emblems.h"
#include "social/teams/team_texts.h"
#include "ui/screen_guards.h"

namespace Zedoza::Game {

using namespace Services::Social;

static const QmlType<CreateEditTeamDialog> registered;

// Without the blanks around it.
constexpr int MinNameLength = 4;
constexpr int MaxNameLength = 36;

// Stands for an answer that took too long. It has no key in NameErrorKey, so ShowRefusal tells of
// it as a general failure.
constexpr std::int32_t NoAnswer = SocialErrorCodes::UnknownErrorCode;

// Nobody asks more of others than they have reached themselves.
static std::vector<std::int32_t> ValidThresholds() {
    // Keeps the order of the tuning and puts a missing 0 last: thresholds 20, 50 and 100 with
    // level 60 reached give {20, 50, 0}. The 0 also means the list is never empty, which
    // TurnLevels and ShowTeam rely on.
    std::vector<std::int32_t> levels;
    for (const std::int32_t level : ServiceLocator::Teams->Tuning().level_requirement_thresholds())
        if (level <= GameState::Player->Record().highest_level_completed()) levels.push_back(level);
    if (std::ranges::count(levels, 0) == 0) levels.push_back(0);
    return levels;
}

static QString RandomEmblem() {
    const auto& options = ServiceLocator::Teams->EmblemOptions();
    return options.empty() ? "" : ToQt(options[QRandomGenerator::global()->bounded(int(options.size()))]);
}

static std::string_view NameErrorKey(std::int32_t errorCode, bool isEditMode) {
    // An empty key means the error isn't about the name, and sends ShowRefusal to its general
    // messages.
    switch (errorCode) {
        case SocialErrorCodes::TeamsNameTooShort: return "guild_error_team_name_too_short";
        case SocialErrorCodes::TeamsNameTooLong: return "guild_error_team_name_too_long";
        case SocialErrorCodes::TeamsNameProfane: return "guild_error_team_name_profane";
        case SocialErrorCodes::TeamsNameChangedTooRecently:
            return isEditMode ? "guild_error_team_name_changed_too_frequently" : "";
        default: return "";
    }
}

QCoro::Task<bool> CreateEditTeamDialog::Display(TeamDialog* home, std::shared_ptr<Team> existingTeam) {
    return ShowDialog<CreateEditTeamDialog>("UI/Dialogs/CreateEditTeamDialog", QPointer(home),
                                            std::move(existingTeam));
}

void CreateEditTeamDialog::Show(QPointer<TeamDialog> home, const std::shared_ptr<Team>& existingTeam) {
    home_ = home;
    if (home) connect(home, &TeamDialog::replaced, this, &BaseDialog::Close);
    // Must come before ShowTeam, which looks for the team's level among these.
    validThresholds_ = ValidThresholds();
    if (existingTeam) return ShowTeam(*existingTeam);
    currentEmblem_ = RandomEmblem();
    KeepFresh([this] {
        const schema::Requirement& cost = ServiceLocator::Teams->Tuning().team_create_cost();
        cost_ = Price::Resource(cost.check_subject_id(), cost.check_amount());
    });
}

void CreateEditTeamDialog::ShowTeam(const Team& team) {
    isEditMode_ = true;
    originalName_ = ToQt(team.TeamNameWithoutSuffix());
    currentEmblem_ = ToQt(team.emblem);
    needsApproval_ = team.joinPolicy != TeamJoinPolicy::TeamPolicyOpen;
    // The team's level needn't be among the player's choices, so the nearest is picked. A minimum
    // of 100 against {20, 50, 0} gives distances 80, 50 and 100, so index 1; of two equally near,
    // the first wins.
    const auto distance = [&](std::int64_t level) { return std::abs(level - team.minLevel); };
    currentRequiredLevelIndex_ =
        std::ranges::min_element(validThresholds_, {}, distance) - validThresholds_.begin();
}

QString CreateEditTeamDialog::RequiredLevel() const {
    return TeamTexts::MinLevel(validThresholds_[currentRequiredLevelIndex_]);
}

void CreateEditTeamDialog::TurnLevels(int steps) {
    const int count = validThresholds_.size();
    // Adding count keeps a step left of the first from going negative: with 3 levels, index 0 and
    // a step of -1 give (0 - 1 + 3) % 3 = 2, the last. This holds for steps down to -count.
    currentRequiredLevelIndex_ = (currentRequiredLevelIndex_ + steps + count) % count;
    emit changed();
}

void CreateEditTeamDialog::OnAutoJoinToggled(bool isOn) {
    needsApproval_ = !isOn;
    emit changed();
}

ScreenTask CreateEditTeamDialog::BeginBadgeSelection() {
    const std::string emblem = co_await TeamEmblemSelectionDialog::Display(currentEmblem_.toStdString());
    currentEmblem_ = ToQt(emblem);
    emit changed();
}

bool CreateEditTeamDialog::CheckName(const QString& name) {
    // The outcome is read from teamNameError_, so an old error must go first. ShowRefusal sets it
    // for both length codes because NameErrorKey has a key for each; without one, the name would
    // pass.
    teamNameError_.clear();
    if (name.isEmpty()) teamNameError_ = QLoc::alize("guild_error_team_name_empty");
    else if (name.size() < MinNameLength) ShowRefusal(SocialErrorCodes::TeamsNameTooShort);
    else if (name.size() > MaxNameLength) ShowRefusal(SocialErrorCodes::TeamsNameTooLong);

    emit changed();
    return teamNameError_.isEmpty();
}

TeamSettings CreateEditTeamDialog::SettingsFor(const QString& name) const {
    return {name.toStdString(), currentEmblem_.toStdString(),
            needsApproval_ ? TeamJoinPolicy::TeamPolicyApproval : TeamJoinPolicy::TeamPolicyOpen,
            validThresholds_[currentRequiredLevelIndex_]};
}

void CreateEditTeamDialog::OnCreateClicked(const QString& text) {
    if (!CheckName(text.trimmed())) return;
    if (RecordTeamCreatedCommand::CanPay(*GameState::Player)) BeginCreateGuild(SettingsFor(text.trimmed()));
    else PromptForOOR();
}

void CreateEditTeamDialog::OnSaveClicked(const QString& text) {
    if (CheckName(text.trimmed())) BeginEditTeam(SettingsFor(text.trimmed()));
}

// Takes nothing from the dialog, so it also works for a team whose success comes in after the form
// was closed.
static void Celebrate(const TeamSettings& team) {
    Stats::Count(StatsAction::create_team, {{StatsProp::team_policy, std::string(NameOf(team.joinPolicy))},
                                            {StatsProp::team_required_level, team.minLevel},
                                            {StatsProp::team_name, team.teamName},
                                            {StatsProp::team_emblem, team.emblem}});
    TeamDialog::OnNewTeamCreated(team.teamName);
}

ScreenTask CreateEditTeamDialog::BeginCreateGuild(TeamSettings team) {
    const Action action = BeginAction();
    if (!action) co_return;
    const ShownLoadingScreen loading(Loc::alize("guild_create_loading_screen"));
    // A creation may still succeed after the wait was given up and a failure told. The settings
    // are captured by value and the dialog isn't captured, as it may be gone by then.
    const auto onLate = [team](std::int32_t errorCode) {
        if (errorCode == SocialErrorCodes::OK) Celebrate(team);
    };
    if (const std::int32_t errorCode =
            co_await AnswerWithin(ServicePatience, ServiceLocator::Teams->CreateTeam(team), NoAnswer, onLate))
        co_return ShowRefusal(errorCode);
    Celebrate(team);
    Close();
}

ScreenTask CreateEditTeamDialog::BeginEditTeam(TeamSettings team) {
    const Action action = BeginAction();
    if (!action) co_return;
    const ShownLoadingScreen loading(Loc::alize("guild_edit_loading_screen"));
    if (const std::int32_t errorCode =
            co_await AnswerWithin(ServicePatience, ServiceLocator::Teams->EditTeam(team), NoAnswer))
        co_return ShowRefusal(errorCode);
    Close();
    if (home_) home_->OnTeamUpdated();
}

ScreenTask CreateEditTeamDialog::PromptForOOR() {
    const std::vector failed{ServiceLocator::Teams->Tuning().team_create_cost()};
    // Turning the offer down leaves the form as it was.
    if (!co_await OutOfPremium::DisplayOutOfPremium(failed)) co_return;
    if (home_) home_->Close();
    Close();
    // Not awaited, since this form is closing already.
    TaskExtensions::WrapErrors(ShopDialog::Display(ShoppingContext::OOR));
}

void CreateEditTeamDialog::ShowRefusal(std::int32_t errorCode) {
    const std::string_view key = NameErrorKey(errorCode, isEditMode_);
    if (key.empty() && isEditMode_) return TeamTexts::TellOfFailure("guild_edit_error_generic");
    // The condition is true while the player has no team, so a late success of the creation turns
    // it false.
    if (key.empty())
        return TeamTexts::TellOfFailure("guild_create_error_generic", {},
                                        [] { return !ServiceLocator::Teams->MyTeam(); });
    teamNameError_ = QLoc::alize(key);
    emit changed();
}

}

#include "moc_create_edit_team_dialog.cpp"
