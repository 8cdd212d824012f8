/*
 * Checks promotion codes with the service and claims them. CheckPromotion answers the contents
 * with a payload and its signature, and ClaimPromotion sends that pair back instead of the code.
 * Both use the session given at construction, which isn't renewed here.
 */
#include "services/links/promo_code_manager.h"

#include <QString>

#include "common/texts/qt_text.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/device/device.h"
#include "runtime/logging/logger.h"
#include "services/transport/service_command.h"

namespace Zedoza::Services::PromoCodes {

static const Logger log("Zedoza.Services.PromoCodes.PromoCodeManager");

// The service tells a check from a claim by the body.
static QCoro::Task<ServiceReply> Post(const ServiceSession& session, const Json& members) {
    Json body = session.BaseArgs();
    body["DeviceModel"] = Device::Current().model;
    body.update(members);
    return PostCommand({.service = "PromoCodes", .action = "PromoCode", .body = std::move(body)});
}

PromoCodeManager::PromoCodeManager(ServiceSession session) : session_(std::move(session)) {
    log.Info("Initializing promo manager for app id ", session_.appId);
}

QCoro::Task<CheckPromoCommandResult> PromoCodeManager::CheckPromotion(std::string code) {
    log.Info("Beginning check of promotion code ", code);
    // Case and outer spaces make no difference to what is sent: " spring24 " goes out as
    // "SPRING24".
    const std::string normalised = ToQt(code).toUpper().trimmed().toStdString();
    const ServiceReply reply = co_await Post(session_, {{"PromoCode", normalised}});
    if (!reply.successful) co_return {.errorCode = reply.errorCode};

    // The lambda logs each missing text and goes on, so one reply can report all three gaps. The
    // braces below are evaluated from left to right, and isWhole is read only after the last; one
    // empty text turns a successful reply into a parse error.
    bool isWhole = true;
    const auto require = [&](const char* key, const char* what) {
        std::string text = DictionaryExtensions::SafeGetString(reply.content, key);
        if (text.empty()) log.Error("Response had no ", what);
        isWhole &= !text.empty();
        return text;
    };
    CheckPromoCommandResult result{
        true,
        reply.errorCode,
        require("Contents", "promo contents"),
        {require("Payload", "payload"), require("PayloadSignature", "payload signature")}};
    if (!isWhole) co_return {.errorCode = CommonErrorCodes::ResponseParseError};
    log.Info("Response was successful!");
    co_return result;
}

QCoro::Task<bool> PromoCodeManager::ClaimPromotion(PendingPromotion promotion) {
    log.Info("Claiming promotion ", promotion.payload);
    const ServiceReply reply = co_await Post(session_, {{"PromoCodePayload", promotion.payload},
                                                        {"PromoCodeSignature", promotion.signature},
                                                        {"Claim", true}});
    // Only success or failure is answered; the error code of a refused claim isn't passed on.
    co_return reply.successful;
}

}
