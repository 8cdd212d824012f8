#include "play/quiet_adverts.h"

#include "platform/ads/desktop_ad_mediation.h"
#include "platform/consent/desktop_consent_platform.h"

namespace Zedoza::Game {

void KeepAdvertsQuiet() {
    DesktopForm<DesktopConsentPlatform>().Answer = true;

    DesktopAdMediation& ads = DesktopForm<DesktopAdMediation>();
    ads.LoadTime = {};
    ads.Showing = DesktopAdMediation::Outcome::Watched;
    ads.Unanswered = {AdKind::Interstitial, AdKind::Banner, AdKind::MRec, AdKind::AppOpen};
}

}
