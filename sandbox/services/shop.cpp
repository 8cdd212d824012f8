// Promotion codes, and which subscription plans are on offer. An operator's code is a row of promo_codes.

#include <QUuid>

#include "content/experiments/experiment_names.h"
#include "sandbox/core/router.h"

namespace Zedoza::Sandbox {

namespace {

constexpr ErrorCode UnknownPromoCode{5001}, ExpiredPromoCode{5002}, PrematurePromoCode{5003},
    ClaimsExhaustedPromoCode{5004}, UserAlreadyClaimedPromoCode{5005}, InvalidClaimPromoCode{5007};

constexpr int ThreePlansVariant = 5;

// Run by both Check and Claim. The order of the tests decides which error a player sees: who has
// claimed a code that has since ended hears that it was claimed, not that it expired.
ErrorCode CheckClaimable(Call& call, const std::string& code) {
    const Json promotion =
        call.db.Row("SELECT BeginsAt, EndsAt, MaxClaims FROM promo_codes WHERE Code = ?", code);
    if (promotion.is_null()) return UnknownPromoCode;
    // A ticket that was only issued has IsClaimed 0 and stops nobody from checking again.
    if (call.db.Number("SELECT IsClaimed FROM promo_claims WHERE Code = ? AND PlayerId = ?", code,
                       call.caller))
        return UserAlreadyClaimedPromoCode;
    if (promotion["BeginsAt"] > call.now) return PrematurePromoCode;
    // The start is inclusive and the end exclusive: with BeginsAt 100 and EndsAt 200, the code
    // works from 100 to 199. A null EndsAt means that it never ends.
    if (!promotion["EndsAt"].is_null() && promotion["EndsAt"] <= call.now) return ExpiredPromoCode;
    // Issued tickets reserve nothing. With MaxClaims 1 two players may both hold one, and whoever
    // hands it in second is refused. A null MaxClaims sets no limit.
    const std::int64_t claims =
        call.db.Number("SELECT COUNT(*) FROM promo_claims WHERE Code = ? AND IsClaimed", code);
    if (!promotion["MaxClaims"].is_null() && promotion["MaxClaims"] <= claims)
        return ClaimsExhaustedPromoCode;
    return ErrorCode::Ok;
}

// The signature is a ticket that only this player can hand in.
Json Check(Call& call) {
    const std::string code = call.body.String("PromoCode");
    if (const ErrorCode refusal = CheckClaimable(call, code); refusal != ErrorCode::Ok)
        return Failure(refusal);
    const std::string signature = QUuid::createUuid().toString(QUuid::Id128).toStdString();
    // The key is code and player, so a new check replaces the earlier signature and only the
    // latest ticket can be handed in. A claimed row is never reset by this, because CheckClaimable
    // has refused before.
    call.db.Run("REPLACE INTO promo_claims VALUES (?, ?, ?, 0)", code, call.caller, signature);
    return Success({{"Contents", call.db.String("SELECT Contents FROM promo_codes WHERE Code = ?", code)},
                    {"Payload", code},
                    {"PayloadSignature", signature}});
}

Json Claim(Call& call) {
    const std::string code = call.body.String("PromoCodePayload");
    // Tested again because the code may have ended or run out since the ticket was issued.
    if (const ErrorCode refusal = CheckClaimable(call, code); refusal != ErrorCode::Ok)
        return Failure(refusal);
    // Changes a row only if code, player and signature all belong together. A replaced signature,
    // or a claim without a check before it, finds none and answers InvalidClaimPromoCode.
    const int claimed =
        call.db.Run("UPDATE promo_claims SET IsClaimed = 1 WHERE Code = ? AND PlayerId = ? AND Signature = ?",
                    code, call.caller, call.body.String("PromoCodeSignature"));
    return claimed ? Success() : Failure(InvalidClaimPromoCode);
}

void OfferSubscriptions(Call&, Json& reply) {
    const std::string experiment(Game::ExperimentNames::InitialSubscriptionOffer);
    Json& values = reply["remoteConfig"];
    // Fills in a default only: a value that is already in the reply for this experiment stays.
    if (!values.contains(experiment)) values[experiment] = {{"intVal", ThreePlansVariant}};
}

}

void AddShop(Router& router) {
    // OR IGNORE keeps a starter code that an operator has changed, but one whose row was deleted
    // is inserted again the next time this runs. Both starters begin at 0 and have neither an end
    // nor a limit.
    router.Db().Define(R"(
        CREATE TABLE IF NOT EXISTS promo_codes (
            Code TEXT PRIMARY KEY, Contents TEXT, BeginsAt INTEGER DEFAULT 0, EndsAt INTEGER, MaxClaims INTEGER);
        CREATE TABLE IF NOT EXISTS promo_claims (
            Code TEXT, PlayerId INTEGER, Signature TEXT, IsClaimed INTEGER, PRIMARY KEY (Code, PlayerId));
        INSERT OR IGNORE INTO promo_codes (Code, Contents) VALUES
            ('WELCOME', 'e_premium_currency,100' || char(10) || 'e_upgrade_currency,50'), ('OLDFRIEND', 'GRATIS'))");
    // Both steps come in as the same action; the flag "Claim" tells them apart.
    router.Add(
        "/PromoCodes", Access::Session,
        {{"PromoCode", [](Call& call) { return call.body.Flag("Claim") ? Claim(call) : Check(call); }}});
    router.Extend("/Discover", OfferSubscriptions);
}

}
