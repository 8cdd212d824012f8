/*
 * Turns the service's JSON list of apps into a catalog from the top down: the catalog parses each
 * app, and each app parses its offers and then gives them its own id. A refused app or offer is
 * left out of its list, so one bad record doesn't cost the others. A missing list refuses the
 * whole catalog. Requirements are a second JSON document held in a string, and a record whose
 * requirements can't be read is dropped, not shown as if it had none.
 */
#include "services/rewarded/rewarded_app_catalog.h"

#include "content/requirements/requirement_json.h"
#include "player/player.h"
#include "runtime/device/device_clock.h"
#include "runtime/game_constants.h"
#include "runtime/game_state.h"
#include "schema/content/requirement.pb.h"
#include "services/rewarded/rewarded_documents.h"

namespace Zedoza::Services::Rewarded {

using namespace DictionaryExtensions;

// They travel as JSON within a text. False: they are unreadable.
static bool ReadRequirements(const Json& object, std::shared_ptr<const schema::RequirementSet>& set,
                             const Logger& log, std::string_view owner) {
    // Empty text means no requirements: set stays null and the answer is still true.
    const std::string text = SafeGetString(object, "Requirements");
    if (text.empty()) return true;
    try {
        if (const Json decoded = ParseJson(text); decoded.is_object())
            set = std::make_shared<schema::RequirementSet>(
                Game::ParseRequirementSet(decoded, Game::GameState::Player.get()));
        else log.Error("Failed to parse requirements for ", owner, " - was not a dictionary");
    } catch (const JsonError& error) {
        log.Error("Failed to parse requirements for ", owner, error.what());
    }
    // Both logged failures end here as false because set was never filled. This relies on the
    // caller passing a null pointer, as both callers do with a fresh record.
    return set != nullptr;
}

std::optional<RewardedAppOffer> RewardedAppOffer::Parse(const Json* object) {
    static const Logger log("Zedoza.Services.Rewarded.RewardedAppOffer");
    constexpr std::string_view Failed = "Failed to parse rewarded app offer - ";
    if (!object) return Refuse(log, Failed, "null dictionary");

    RewardedAppOffer offer;
    offer.OfferId = SafeGetLong(*object, "OfferId");
    if (offer.OfferId < 1) return Refuse(log, Failed, "invalid id");
    offer.Description = SafeGetString(*object, "Description");
    if (offer.Description.empty()) return Refuse(log, Failed, "invalid description");
    offer.Hidden = SafeGetBool(*object, "Hidden");
    offer.IconUrl = SafeGetString(*object, "IconUrl");
    if (!ReadRequirements(*object, offer.Requirements, log, "rewarded app offer")) return {};
    offer.GrantAmount = SafeGetInt(*object, "GrantAmount");
    // Hidden must be read before this test. An amount of 0 refuses a visible offer but is accepted
    // for a hidden one.
    if (offer.GrantAmount <= 0 && !offer.Hidden) return Refuse(log, Failed, "invalid grant amount");
    offer.DurationSeconds = SafeGetInt(*object, "DurationSeconds");
    return offer;
}

bool RewardedApp::IsThisGame() const { return QuarvaneAppId == Game::GameConstants::AppId; }

std::optional<RewardedApp> RewardedApp::Parse(const Json* object) {
    static const Logger log("Zedoza.Services.Rewarded.RewardedApp");
    constexpr std::string_view Failed = "Failed to parse rewarded app - ";
    if (!object) return Refuse(log, Failed, "null dictionary");
    // Logs an empty text and tells the caller about it, who decides whether that is fatal.
    const auto read = [&](std::string& text, const char* key, const char* what) {
        text = SafeGetString(*object, key);
        if (text.empty()) log.Error(Failed, "invalid ", what);
        return !text.empty();
    };

    RewardedApp app;
    app.RewardedAppId = SafeGetLong(*object, "AppId");
    if (app.RewardedAppId < 1) return Refuse(log, Failed, "invalid id");
    if (!read(app.RewardedAppName, "AppDisplayName", "name")) return {};
    app.RewardedAppDescription = SafeGetString(*object, "AppDescription");
    app.QuarvaneAppId = SafeGetLong(*object, "QuarvaneAppId", -1);
    // The four urls are not fatal: the app is kept with an empty text, so whoever uses them must
    // expect one.
    read(app.IconUrl, "IconUrl", "icon url");
    read(app.BannerIconUrl, "BannerIconUrl", "banner icon url");
    read(app.AndroidClickUrl, "AndroidClickUrl", "android click url");
    read(app.iOSClickUrl, "IOSClickUrl", "ios click url");
    if (!read(app.iOSBundleName, "IOSBundleName", "ios bundle name") ||
        !read(app.AndroidBundleName, "AndroidBundleName", "android bundle name"))
        return {};
    app.AppOffers = ParseEach<RewardedAppOffer>(SafeGetList(*object, "Offers"));
    // An offer's own JSON isn't asked for the app's id. Before this loop each offer holds 0 there.
    for (RewardedAppOffer& offer : app.AppOffers) offer.RewardedAppId = app.RewardedAppId;
    if (!ReadRequirements(*object, app.Requirements, log, "rewarded app")) return {};
    return app;
}

std::optional<RewardedAppCatalog> RewardedAppCatalog::Parse(const Json* list) {
    static const Logger log("Zedoza.Services.Rewarded.RewardedAppCatalog");
    if (!list) return Refuse(log, "Failed to parse catalog - null response");
    // An empty list, or one whose apps were all refused, still gives a catalog. Braces evaluate
    // left to right, so LoadedOn is taken after the parsing.
    return RewardedAppCatalog{ParseEach<RewardedApp>(list), DeviceClock::Current().UtcNow()};
}

}
