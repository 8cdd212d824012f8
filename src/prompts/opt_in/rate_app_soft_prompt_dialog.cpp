/*
 * Runs the rating dialog in one or two steps: five stars close it with true, fewer keep it open
 * for the offer to write to support. stars_ holds the step, which locks the rating and tells
 * OnEscapePressed which dismissal to count.
 */
#include "prompts/opt_in/rate_app_soft_prompt_dialog.h"

#include "common/texts/text.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_constants.h"
#include "runtime/logging/stats.h"
#include "ui/support/support_email.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<RateAppSoftPromptDialog> registered;

QCoro::Task<bool> RateAppSoftPromptDialog::Display() {
    return ShowDialog<RateAppSoftPromptDialog>("UI/Dialogs/RateAppSoftPromptDialog");
}

void RateAppSoftPromptDialog::Show() {
    appName_ = ToQt(GameConstants::AppDisplayName);
    Stats::Count(StatsAction::app_soft_review_displayed);
}

void RateAppSoftPromptDialog::OnEscapePressed() {
    Stats::Count(stars_ ? StatsAction::app_soft_review_feedback_dismissed
                        : StatsAction::app_soft_review_dismissed);
    Close();
}

void RateAppSoftPromptDialog::OnStarsClicked(int stars) {
    // The first tap is final and counted once: a later five can't turn a three into a yes.
    if (stars_) return;
    stars_ = stars;
    Stats::Count(StatsAction::app_soft_review_clicked, StatsProp::stars, stars);
    if (stars == 5) CloseWith(true);
    else emit changed();
}

void RateAppSoftPromptDialog::OnFeedbackClicked() {
    // Closes without a value, as only five stars answer true.
    Close();
    Stats::Count(StatsAction::app_soft_review_feedback_displayed);
    TaskExtensions::WrapErrors(SupportEmail::Prompt(Text(GameConstants::AppDisplayName, " Feedback")));
}

}

#include "moc_rate_app_soft_prompt_dialog.cpp"
