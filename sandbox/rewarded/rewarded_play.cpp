// Rewarded play: a completed offer pays cents at once, and a withdrawal takes the whole balance.
#include "common/files/hash.h"
#include "common/texts/parse.h"
#include "common/texts/string_extensions.h"
#include "common/texts/text.h"
#include "runtime/game_constants.h"
#include "sandbox/core/router.h"
#include "sandbox/rewarded/sample_offers.h"

namespace Zedoza::Sandbox {

namespace {

using SampleOffers::Offer;

// Mail to this domain is never delivered, so the provider refuses it.
constexpr std::string_view UndeliverableDomain = ".invalid";
// Counted in cents: 999 passes without approval, 1000 already needs it.
constexpr int PenniesThatNeedApproval = 1000;

// The flag splits the grants in two: those that still make up the balance, and those that a
// withdrawal has used up.
Json Grants(Call& call, bool isWithdrawn) {
    return call.db.Rows(R"(SELECT GrantTime, GrantAmount, GrantSource, GrantSourceApp FROM rewarded_grants
                           WHERE PlayerId = ? AND IsWithdrawn = ?)",
                        call.caller, isWithdrawn);
}

Json Progression(Call& call) {
    // This game is listed as installed even for a player who has no offers yet.
    Json apps = {{Text(SampleOffers::ThisGame), {{"Installed", true}}}};
    for (const Json& row : call.db.Rows("SELECT * FROM rewarded_offers WHERE PlayerId = ?", call.caller)) {
        // A row whose offer is no longer in the catalog is left out of the reply, but stays in the
        // table.
        const Offer* offer = SampleOffers::Find(row["OfferId"]);
        if (!offer) continue;
        Json& app = apps[Text(offer->app)];
        // Every known offer that was extended appears here. Only one with a "CollectedOn" goes on
        // to the completed ones, where its coins are worked out from the catalog's pennies and not
        // read from the grant.
        app["ExtendedOffers"][Text(offer->id)] = {{"OfferedOn", row["OfferedOn"]}};
        if (row["CollectedOn"].is_null()) continue;
        app["CompletedOffers"][Text(offer->id)] = {
            {"CollectedOn", row["CollectedOn"]},
            {"Ready", true},
            {"Collected", true},
            {"CollectedAmount", offer->pennies * SampleOffers::CoinsPerPenny}};
    }
    return apps;
}

// The client's whole record, put together anew from the tables on each call. The balance is sent
// as its single open grants, while the lifetime earnings add up the withdrawn ones too. COALESCE
// is there for a player without grants, for whom SUM gives NULL.
Json Me(Call& call) {
    Json overrides = Json::object();
    for (const Json& row : call.db.Rows("SELECT * FROM rewarded_overrides WHERE PlayerId = ?", call.caller))
        overrides[row["Experiment"].get<std::string>()] = row["Variant"];
    // Everyone has treatment 0 of this experiment; what a player has chosen otherwise travels
    // apart, in the overrides.
    const Json controlGroup = {{"AssignedTreatment", 0}, {"HasAssignedTreatment", true}};
    return {{"RewardedUserId", call.caller},
            {"AppId", Game::GameConstants::AppId},
            {"PlayerId", call.caller},
            {"ExperimentStates", {{"progressive_ltv", controlGroup}}},
            {"ExperimentOverrides", overrides},
            {"USDPennies", Grants(call, false)},
            {"USDPenniesGrantHistory", Grants(call, true)},
            {"GiftcardHistory", call.db.Rows(R"(SELECT CashoutTime, USDPenniesWithdrawn, EmailRecipient
                                                FROM gift_cards WHERE PlayerId = ?)",
                                             call.caller)},
            {"USDPenniesLifetimeEarnings",
             call.db.Number("SELECT COALESCE(SUM(GrantAmount), 0) FROM rewarded_grants WHERE PlayerId = ?",
                            call.caller)},
            {"ProgressionState", Progression(call)}};
}

// Every reply carries the whole record, a refusal too.
template <Json (*Answer)(Call&)>
Json WithMe(Call& call) {
    // The answer has to come first, so that the record read after it shows the new grant,
    // withdrawal or override.
    Json reply = Answer(call);
    reply["Me"] = Me(call);
    return reply;
}

Json Documents(Call& call) {
    return Success({{"AllApps", SampleOffers::Catalog(call.site.host)}, {"Config", SampleOffers::Config()}});
}

// The key of player and offer makes a second insert do nothing. The first "OfferedOn" therefore
// stays, and with it the end of the offer's time, and a collected offer does not become open
// again.
void Extend(Call& call, const Offer& offer) {
    call.db.Run("INSERT OR IGNORE INTO rewarded_offers VALUES (?, ?, ?, NULL)", call.caller, offer.id,
                call.now);
}

Json MarkOffersExtended(Call& call) {
    // Ids that are not in the catalog are skipped without a failure.
    for (const std::int64_t id : call.body.Numbers("Offers"))
        if (const Offer* offer = SampleOffers::Find(id)) Extend(call, *offer);
    return Success();
}

Json Complete(Call& call, const Offer* offer) {
    if (!offer) return Failure(ErrorCode::Refused);
    // An offer that was never shown can be completed as well: it is extended first, with the
    // present time. For one that was, this changes nothing.
    Extend(call, *offer);
    // Tests and claims the offer in one statement. It changes one row if the offer is open and
    // still within its time, and none if it was collected before or has run out. The grant below
    // depends on that count, so each offer pays a player once.
    const int wasOpen = call.db.Run(R"(UPDATE rewarded_offers SET CollectedOn = ?
        WHERE PlayerId = ? AND OfferId = ? AND CollectedOn IS NULL AND OfferedOn > ?)",
                                    call.now, call.caller, offer->id, call.now - SampleOffers::OfferSeconds);
    if (!wasOpen) return Failure(ErrorCode::Refused);
    call.db.Run("INSERT INTO rewarded_grants VALUES (?, ?, ?, ?, ?, 0)", call.caller, call.now,
                offer->pennies, offer->description, offer->app);
    return Success();
}

Json DirectCompleteOffer(Call& call) {
    const std::int64_t id = call.body.LongNumber("OfferId");
    // Must be joined in the same order as in the client, caller, offer and the client's own time,
    // as the hash is taken twice over exactly this text.
    const std::string proof = Text(call.caller, id, call.body.LongNumber("CurrentTime"));
    const Offer* offer = SampleOffers::Find(id);
    // An offer of another app is refused here. An unknown one passes this test and is refused by
    // Complete, which takes a null offer.
    if (call.body.String("Hash") != HashUtils::SHA256(HashUtils::SHA256(proof)) ||
        (offer && offer->app != SampleOffers::ThisGame))
        return Failure(ErrorCode::Refused);
    return Complete(call, offer);
}

// Its completion has paid already.
Json CollectOffer(Call& call) {
    // COUNT of a column leaves out NULL, so an offer that is extended but not completed gives 0,
    // just like one without a row.
    const bool isComplete =
        call.db.Number("SELECT COUNT(CollectedOn) FROM rewarded_offers WHERE PlayerId = ? AND OfferId = ?",
                       call.caller, call.body.LongNumber("OfferId"));
    return isComplete ? Success() : Failure(ErrorCode::Refused);
}

// Nobody holds coins here.
Json Cashout(Call&) {
    // A success with zeros, so the client has an answer it can read and nothing changes.
    return Success({{"CoinsConsumed", 0}, {"USDPenniesGenerated", 0}, {"LimitHit", false}});
}

Json Withdraw(Call& call) {
    const std::string email = call.body.String("Email");
    // Empty if there is no such product in the campaign, which is refused below together with a
    // balance that is too small.
    const auto minimum =
        SampleOffers::MinimumOf(call.body.String("CampaignId"), call.body.String("ProductId"));
    // Has to be read before the grants are marked, as it would be 0 afterwards. With open grants
    // of 300 and 500 and a minimum of 500, the card is for 800: the minimum only decides whether
    // there is a withdrawal, not how much it takes.
    const std::int64_t balance = call.db.Number(
        "SELECT COALESCE(SUM(GrantAmount), 0) FROM rewarded_grants WHERE PlayerId = ? AND NOT IsWithdrawn",
        call.caller);
    // The address is checked before anything is written, so a wrong one leaves the balance as it
    // was.
    if (!StringExtensions::IsValidEmail(email) || email.ends_with(UndeliverableDomain))
        return Failure(ErrorCode::InvalidEmail);
    if (!minimum || balance < *minimum) return Failure(ErrorCode::Refused);

    call.db.Run("UPDATE rewarded_grants SET IsWithdrawn = 1 WHERE PlayerId = ?", call.caller);
    call.db.Run("INSERT INTO gift_cards VALUES (?, ?, ?, ?)", call.caller, call.now, balance, email);
    // The order number is the rowid of the gift card just inserted. No other insert may come
    // between the two, or the number would belong to another row.
    return Success({{"OrderId", Text("SAMPLE-", call.db.Number("SELECT last_insert_rowid()"))},
                    {"RequiresApproval", balance >= PenniesThatNeedApproval}});
}

Json SetExperimentOverrides(Call& call) {
    const Fields overrides = call.body.Object("Overrides");
    // The request carries the full set, so the old one goes first; an empty object leaves the
    // player without overrides.
    call.db.Run("DELETE FROM rewarded_overrides WHERE PlayerId = ?", call.caller);
    for (const auto& member : overrides.Whole().items())
        call.db.Run("INSERT INTO rewarded_overrides VALUES (?, ?, ?)", call.caller, member.key(),
                    overrides.Number(member.key().c_str()));
    return Success();
}

Json DevAdmin(Call& call) {
    const std::string action = call.body.String("DevAction");
    if (action == "SetExperimentOverrides") return SetExperimentOverrides(call);
    // The offer comes as text here. A missing or unreadable one becomes 0 and is then looked up
    // like any other id.
    const auto id = ParseInteger<std::int64_t>(call.body.Object("DevParams").String("OfferId")).value_or(0);
    // Goes straight to Complete, so it also takes offers of other apps, which DirectCompleteOffer
    // refuses. The limits of time and of a single payment still hold.
    if (action == "CompleteOffer") return Complete(call, SampleOffers::Find(id));
    if (action == "GenerateCompleteOfferUrl")
        return Success({{"ResponseString", Text("https://", call.site.host, "/OfferWall?offer=", id)}});
    return Failure(ErrorCode::Refused);
}

void Forget(Call& call, Json&) {
    // Only the address goes; the row of the card remains, with its time and amount.
    call.db.Run("UPDATE gift_cards SET EmailRecipient = '' WHERE PlayerId = ?", call.caller);
}

// Answers for the address that DevAdmin generates. The offer in its query is not looked at, so
// opening the page completes nothing.
HttpReply PartnerPage(Call&, const HttpRequest&) {
    return {.body = "A partner's page would be here. Go back to the game.", .type = "text/plain"};
}

}

void AddRewardedPlay(Router& router) {
    // Two things here are relied on elsewhere: the primary key of rewarded_offers, without which
    // Extend would add a second row, and the implicit rowid of gift_cards, which serves as order
    // number.
    router.Db().Define(R"(
        CREATE TABLE IF NOT EXISTS rewarded_offers (
            PlayerId INTEGER, OfferId INTEGER, OfferedOn INTEGER, CollectedOn INTEGER, PRIMARY KEY (PlayerId, OfferId));
        CREATE TABLE IF NOT EXISTS rewarded_grants (
            PlayerId INTEGER, GrantTime INTEGER, GrantAmount INTEGER, GrantSource TEXT, GrantSourceApp INTEGER,
            IsWithdrawn INTEGER);
        CREATE TABLE IF NOT EXISTS rewarded_overrides (PlayerId INTEGER, Experiment TEXT, Variant INTEGER);
        CREATE TABLE IF NOT EXISTS gift_cards (
            PlayerId INTEGER, CashoutTime INTEGER, USDPenniesWithdrawn INTEGER, EmailRecipient TEXT))");
    router.Add("/Rewarded", Access::Signed,
               {{"Init", WithMe<Documents>},
                {"Refresh", WithMe<Documents>},
                {"MarkOffersExtended", WithMe<MarkOffersExtended>},
                {"DirectCompleteOffer", WithMe<DirectCompleteOffer>, Once},
                {"CollectOffer", WithMe<CollectOffer>},
                {"Cashout", WithMe<Cashout>},
                {"Withdraw", WithMe<Withdraw>, Once},
                {"DevAdmin", WithMe<DevAdmin>, Once}});
    router.Extend("/Identity/DeleteAccount", Forget);
    router.AddResource("GET /OfferWall", PartnerPage);
}

}
