/*
 * Logs the player in to Facebook, then links the account with the service behind a loading screen.
 * A login that fails ends with an empty result and no message, while a failed link shows an error
 * dialog before the result is returned.
 */
#include "social/profile/connect_facebook.h"

#include "runtime/configuration/environment.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"
#include "runtime/texts/loc.h"
#include "services/social/social_manager.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/screen_guards.h"

namespace Zedoza::Game {

using Services::Social::FacebookBindings;
using Services::Social::FacebookConnectResult;

QCoro::Task<FacebookConnectResult> ConnectFacebook(std::function<void()> onLate) {
    FacebookBindings& facebook = ServiceLocator::Social->SocialNetworks()->Facebook();
    const auto permissions = Environment::FacebookTokenPermissions();
    if (!co_await facebook.LogInAndGetToken(permissions)) co_return FacebookConnectResult();

    FacebookConnectResult result;
    {
        // This scope ends before the error dialog, so the loading screen does not lie over it.
        const ShownLoadingScreen loading(Loc::alize("fb_connect_loading"));
        // The fallback result still records the player's approval, since login had succeeded by
        // then. Late failures are not passed on.
        result = co_await AnswerWithin(
            ServicePatience, facebook.Connect(permissions, Environment::AutoConfirmSocialNetworkConflict),
            {.playerApproved = true}, [onLate = std::move(onLate)](const FacebookConnectResult& late) {
                if (late.successful && onLate) onLate();
            });
    }
    if (!result.successful)
        co_await AlertDialog::Display(Loc::alize("fb_connect_error_title"),
                                      Loc::alize("fb_connect_error_body"), {}, true,
                                      [&facebook] { return !facebook.IsConnected(); });
    co_return result;
}

}
