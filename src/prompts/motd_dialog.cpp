/*
 * Shows up to six messages of the day as pages and settles the rewards that come with them. Show
 * copies the messages into motds_, marks them as seen, grants what is due on opening and then lays
 * them out; OnActionButtonClicked grants what is left and follows the message's action. pages_ is
 * built from motds_ in the same order, so an index from the screen picks the right message.
 */
#include "prompts/motd_dialog.h"

#include <algorithm>

#include "commands/rules/feature.h"
#include "commands/session/record_commands.h"
#include "commands/social/event_reward_commands.h"
#include "common/texts/text.h"
#include "content/templates/known_ets.h"
#include "platform/addresses/address_opener.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/game_constants.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "services/discovery/motd_manager.h"
#include "ui/rewards/fly_up_text.h"
#include "ui/support/support_email.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<MOTDDialog> registered;

namespace {

constexpr std::size_t MostPages = 6;

// Keeps the first six in the manager's order. ShouldDisplay uses the same cut list, so a reward on
// a seventh message doesn't open a dialog that couldn't show it.
std::vector<MOTD> ListMessages() {
    std::vector<MOTD> motds = ServiceLocator::MOTDs->GetRelevantMOTDs();
    if (motds.size() > MostPages) motds.resize(MostPages);
    return motds;
}

// An empty label means no button. The operator's own text wins over the built-in one, and a Claim
// loses its label once the reward is taken, while Support and URL keep theirs.
QString ActionLabelOf(const MOTD& motd) {
    const auto label = [&](const char* key) {
        return motd.ActionText.empty() ? QLoc::alize(key) : QLoc::OfOperator(motd.ActionText);
    };
    switch (motd.ActionType) {
        case MOTDActionType::None: return {};
        case MOTDActionType::Claim: return motd.HasUnclaimedReward() ? label("motd_claim") : QString();
        case MOTDActionType::Support: return label("motd_support");
        case MOTDActionType::URL: return label("motd_open");
    }
}

MOTDPage Layout(const MOTD& motd) {
    // isRewarded tests for grants as well, so that a message that never had any isn't marked as
    // collected.
    MOTDPage page{.header = QLoc::OfOperator(motd.Header),
                  .body = QLoc::OfOperator(motd.Body),
                  .isRewarded = !motd.Grants.empty() && !motd.HasUnclaimedReward(),
                  .actionLabel = ActionLabelOf(motd)};
    if (motd.ShowPostedOn)
        page.postedOn = QLoc::alize("motd_posted_on", {{"date", Format::Date(motd.LiveDate).toStdString()}});
    if (motd.HasImage()) page.imageUrl = ToQt(motd.ImageUrl);
    if (!motd.Grants.empty() && motd.ShowRewardsSection) {
        // Only the first grant is displayed: with grants of 50 and 10 the page says 50, though
        // GrantReward passes on both.
        page.reward = {Reward::Of(motd.Grants[0]).icon, Format::Number(motd.Grants[0].grant_amount())};
        page.rewardLabel = QLoc::OfOperator(motd.RewardsLabel);
    }
    return page;
}

void Count(StatsAction action, const MOTD& motd) {
    Stats::Count(action, StatsProp::motd_id, motd.Id, StatsProp::template_, NameOf(motd.Template),
                 StatsProp::action_type, NameOf(motd.ActionType), StatsProp::action_url, motd.ActionUrl);
}

void GrantReward(const MOTD& motd) {
    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(MarkMOTDRewardedCommand::Create(motd.Id, motd.Grants)));
}

void Celebrate(const GrantList& grants) {
    ServiceLocator::Sound->PlayClip("CashRegister");
    for (int i = 0; i < grants.size(); ++i) TaskExtensions::WrapErrors(FlyUpText::Play(grants[i], i * 500ms));
}

}

// Show clears HasUnseenMOTD and sets WasDialogShown, which shuts both ways in until HasUnseenMOTD
// is set again.
bool MOTDDialog::ShouldDisplay() {
    const MOTDManager& manager = *ServiceLocator::MOTDs;
    return Feature::IsUnlocked(KnownETs::FeatureMOTD) &&
           (manager.HasUnseenMOTD ||
            (!manager.WasDialogShown && std::ranges::any_of(ListMessages(), &MOTD::HasUnclaimedReward)));
}

QCoro::Task<bool> MOTDDialog::Display() { return ShowDialog<MOTDDialog>("UI/Dialogs/MOTDDialog"); }

void MOTDDialog::Show() {
    // Set before anything else, so that the early Close for an empty list answers true as well.
    SetAnswer(true);
    ServiceLocator::MOTDs->HasUnseenMOTD = false;
    ServiceLocator::MOTDs->WasDialogShown = true;
    motds_ = ListMessages();
    if (motds_.empty()) return Close();

    for (const MOTD& motd : motds_) {
        if (!motd.HasBeenSeen())
            TaskExtensions::WrapErrors(PlayerCommand::Enqueue(MarkMOTDSeenCommand::Create(motd.Id)));
        // Granted for each message as the dialog opens, even for pages the player never turns to.
        if (motd.RewardOnOpen && motd.HasUnclaimedReward()) GrantReward(motd);
    }
    // A refresh lays out the same motds_ again: indexes stay valid, while labels and isRewarded
    // follow the state of the reward.
    KeepFresh([this] { Render(); });
    ActiveIndexChanged(0);
}

void MOTDDialog::Render() {
    std::vector<MOTDPage> pages;
    std::ranges::transform(motds_, std::back_inserter(pages), Layout);
    pages_.Refresh(std::move(pages));
}

void MOTDDialog::ActiveIndexChanged(int index) {
    // viewedIndex_ starts at -1, so the call from Show counts page 0, and a repeated 0 from the
    // screen doesn't. Turning 0, 1, 0 counts three views.
    if (index < std::ssize(motds_) && std::exchange(viewedIndex_, index) != index)
        Count(StatsAction::motd_view, motds_[index]);
}

void MOTDDialog::OnActionButtonClicked(int index) {
    const MOTD& motd = motds_.at(index);
    // An unclaimed reward is granted whatever the action is, so a click on a URL or Support button
    // collects it too; only Claim celebrates it.
    if (motd.HasUnclaimedReward()) {
        GrantReward(motd);
        if (motd.ActionType == MOTDActionType::Claim) Celebrate(motd.Grants);
    }
    Count(StatsAction::motd_click, motd);

    if (motd.ActionType == MOTDActionType::Support)
        TaskExtensions::WrapErrors(SupportEmail::Prompt(Text(GameConstants::AppDisplayName, " Feedback")));
    if (motd.ActionType != MOTDActionType::URL) return;
    // A mail address isn't a web page, so it goes to the general opener.
    if (motd.ActionUrl.starts_with("mailto:")) AddressOpener::Current().Open(motd.ActionUrl);
    else AddressOpener::Current().OpenWebPage(motd.ActionUrl);
}

}

#include "moc_motd_dialog.cpp"
