#include "play/quiet_adverts.h"

#include "platform/ads/desktop_ad_mediation.h"
#include "platform/consent/desktop_consent_platform.h"
#include "prompts/interstitial_planner.h"

namespace Zedoza::Game {

// Copied during static initialisation, before KeepAdvertsQuiet can overwrite the planner's value.
static const float usualCooldown = InterstitialPlanner::GlobalCoolDownSeconds;

void AllowPrompts() { InterstitialPlanner::GlobalCoolDownSeconds = usualCooldown; }

void KeepAdvertsQuiet() {
    DesktopForm<DesktopConsentPlatform>().Answer = true;

    DesktopAdMediation& ads = DesktopForm<DesktopAdMediation>();
    ads.LoadTime = {};
    ads.Showing = DesktopAdMediation::Outcome::Watched;
    ads.Unanswered = {AdKind::Interstitial, AdKind::Banner, AdKind::MRec, AdKind::AppOpen};

    InterstitialPlanner::GlobalCoolDownSeconds = std::numeric_limits<float>::infinity();
    InterstitialPlanner::LastPromptTime = std::numeric_limits<float>::lowest();
}

}
