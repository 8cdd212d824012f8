/*
 * Builds the requests to the rewarded service and reads their replies. Each builder pairs an
 * action's name and arguments with the reader that fits its reply; PostCommand sends the signed
 * request and hands the reply to that reader. Init and Refresh bring catalog, user and config
 * together, while the other actions bring the user and the whole reply. A document that should be
 * there but can't be read turns the result into a ResponseParseError.
 */
#include "services/rewarded/rewarded_commands.h"

#include "common/files/hash.h"
#include "runtime/device/device.h"
#include "runtime/game_constants.h"
#include "services/rewarded/rewarded_documents.h"
#include "services/transport/service_command.h"

namespace Zedoza::Services::Rewarded {

using namespace DictionaryExtensions;

namespace {

const Logger log("Zedoza.Services.Rewarded.RewardedCommand");

// Builds a fresh result, so documents that were already parsed don't reach the caller.
RewardedCommandResult Unreadable(std::string_view document) {
    log.Error("Failed to parse ", document);
    return {{.errorCode = RewardedErrorCodes::ResponseParseError}};
}

// The default matters when the reply names no ErrorCode: the same silence is an unknown error for
// most readers but OK for a withdrawal.
BaseResponse StatusOf(const Json& reply, std::int32_t defaultCode = RewardedErrorCodes::UnknownErrorCode) {
    return {SafeGetBool(reply, "Successful"), SafeGetInt(reply, "ErrorCode", defaultCode)};
}

// The user is parsed before the status is looked at, so a refusal without a readable Me comes back
// as ResponseParseError and not with the service's own code. With a readable Me, a refusal returns
// its status alone.
RewardedCommandResult WithUser(BaseResponse status, const Json& reply) {
    auto me = RewardedUser::Parse(SafeGetDict(reply, "Me"));
    if (!me) return Unreadable("rewarded user");
    if (!status.successful) return {status};
    return {status, std::move(me), {}, {}, reply};
}

RewardedCommandResult ReadDocuments(const Json& reply) {
    RewardedCommandResult result{StatusOf(reply)};
    if (!(result.Catalog = RewardedAppCatalog::Parse(SafeGetList(reply, "AllApps"))))
        return Unreadable("catalog");
    if (!(result.Me = RewardedUser::Parse(SafeGetDict(reply, "Me")))) return Unreadable("rewarded user");
    if (!(result.Config = RewardedPlayConfig::Parse(SafeGetDict(reply, "Config"))))
        return Unreadable("config");
    // On a refusal the result is rebuilt from the status, which drops the three documents just
    // read.
    return result.successful ? result : RewardedCommandResult{StatusOf(reply)};
}

RewardedCommandResult ReadInit(const Json& reply) {
    const BaseResponse status = StatusOf(reply);
    // Checked before the documents, so a refusal that brings none keeps its own code. An absent
    // ErrorCode counts as UnknownErrorCode here, so the documents are read only if the reply
    // states OK itself.
    if (!status.successful || status.errorCode != RewardedErrorCodes::OK) return {status};
    return ReadDocuments(reply);
}

// These replies need not say that they succeeded; but one that says it did not has credited nothing.
RewardedCommandResult ReadUser(const Json& reply) {
    if (reply.contains("Successful") && !SafeGetBool(reply, "Successful")) return {StatusOf(reply)};
    // Success is supplied here, not read, so an ErrorCode in the reply has no effect from here on.
    // An unreadable user still fails.
    return WithUser({true, RewardedErrorCodes::OK}, reply);
}

RewardedCommandResult ReadWithdrawal(const Json& reply) {
    return WithUser(StatusOf(reply, RewardedErrorCodes::OK), reply);
}

RewardedCommandResult ReadDevAction(const Json& reply) { return WithUser(StatusOf(reply), reply); }

}

RewardedCommand InitRewardedCommand(const std::string& appVersion, const std::string& country,
                                    const std::string& language, const std::string& deviceModel) {
    const Json context = {{"Platform", Device::Current().ReportedPlatform()},
                          {"ApplicationVersion", appVersion},
                          {"Language", language},
                          {"Country", country},
                          {"DeviceModel", deviceModel},
                          {"MobileClient", !Game::GameConstants::IsReleaseBuild}};
    // The context is nested under one key, apart from the top-level Language that PostCommand
    // adds.
    return {"Init", {{"RequirementsContext", context}}, ReadInit};
}

RewardedCommand RefreshUserCommand() { return {"Refresh", Json::object(), ReadDocuments}; }

RewardedCommand CollectRewardOfferCommand(std::int64_t offerId, std::int64_t rewardedAppId) {
    return {"CollectOffer", {{"OfferId", offerId}, {"RewardedAppId", rewardedAppId}}, ReadUser};
}

// The digest covers player, offer and seconds in that order, hashed twice. The same seconds travel
// as CurrentTime, so both must come from the one value of now.
RewardedCommand DirectCompleteOfferCommand(std::int64_t playerId, std::int64_t offerId, DateTime now) {
    // The service defines this digest, and gives it no key.
    const std::string hash = HashUtils::SHA256(HashUtils::SHA256(Text(playerId, offerId, now.UnixSeconds())));
    return {"DirectCompleteOffer",
            {{"OfferId", offerId}, {"CurrentTime", now.UnixSeconds()}, {"Hash", hash}},
            ReadUser};
}

RewardedCommand MarkOffersExtendedCommand(const std::vector<std::int64_t>& offerIds) {
    return {"MarkOffersExtended", {{"Offers", offerIds}}, ReadUser};
}

RewardedCommand CashoutCommand() { return {"Cashout", Json::object(), ReadUser}; }

RewardedCommand WithdrawCommand(const std::string& email, const std::string& fullName,
                                const std::string& productId, const std::string& campaignId) {
    return {"Withdraw",
            {{"Email", email}, {"FullName", fullName}, {"CampaignId", campaignId}, {"ProductId", productId}},
            ReadWithdrawal};
}

RewardedCommand DevRewardedActionCommand(const std::string& action, const Json& parameters) {
    return {"DevAdmin", {{"DevAction", action}, {"DevParams", parameters}}, ReadDevAction};
}

// Uses the same action as DevRewardedActionCommand, but the overrides go at the top level and not
// under DevParams.
RewardedCommand DevSetExperimentsCommand(const RewardedUser::ExperimentVariants& overrides) {
    return {"DevAdmin", {{"DevAction", "SetExperimentOverrides"}, {"Overrides", overrides}}, ReadDevAction};
}

// The parameters are taken by value because the coroutine suspends while it waits for the reply
// and still needs the command's reader afterwards.
QCoro::Task<RewardedCommandResult> PostCommand(ServiceSession session, std::string deviceLanguage,
                                               RewardedCommand command) {
    Json body = session.BaseArgs();
    body["Language"] = deviceLanguage;
    // The command's arguments go in last: update overwrites, so an argument with the name of a
    // base one replaces it.
    body.update(command.Args);
    const ServiceReply reply = co_await Services::PostCommand(
        {.service = "Rewarded", .action = command.ActionName, .body = std::move(body), .isSigned = true});
    // Without a JSON object there is nothing to read and the transport's error code is passed on.
    // The readers can therefore count on getting an object.
    if (!reply.content.is_object()) co_return {{.errorCode = reply.errorCode}};
    co_return command.ParseResponse(reply.content);
}

}
