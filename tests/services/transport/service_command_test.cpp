/*
 * These tests pin down the wire format of service commands and how replies to them are judged.
 * Commands are posted to a local server that gives a fixed answer, and the tests then inspect the
 * returned result, the recorded request or the log. Signing, platform names, impersonation and the
 * two steps of claiming a promotion are each checked in this way or on the command itself.
 */
#include "services/transport/service_command.h"

#include "runtime/device/device.h"
#include "runtime/logging/log_recorder.h"
#include "runtime/network/local_server.h"
#include "services/backend_test.h"
#include "services/identity/account_commands.h"
#include "services/links/promo_code_manager.h"

using namespace Zedoza;
using namespace Zedoza::Services;

class ServiceCommands : public BackendTest {};

TEST_F(ServiceCommands, TellWhatBecameOfThem) {
    struct Case {
        int status;
        const char* reply;
        bool successful;
        int errorCode;
    };
    // Successful must be a real true: the text "true" counts as failure. A missing error code
    // becomes 1000 even on success, and so does a failure that claims code 0. A list or a reply
    // that is cut off gives 1003. With status 500 the body is not consulted, so its 1109 gives way
    // to 1001.
    for (const Case& c : {
             Case{200, R"({"Successful":true,"ErrorCode":0})", true, 0},
             Case{200, R"({"Successful":true})", true, 1000},
             Case{200, R"({"Successful":false,"ErrorCode":1109})", false, 1109},
             Case{200, R"({"Successful":false,"ErrorCode":0})", false, 1000},
             Case{200, R"({"Successful":"true"})", false, 1000},
             Case{200, "{}", false, 1000},
             Case{200, R"(["secret"])", false, 1003},
             Case{200, R"({"sessionToken":"secret)", false, 1003},
             Case{500, R"({"Successful":false,"ErrorCode":1109,"sessionToken":"secret"})", false, 1001},
         }) {
        SCOPED_TRACE(c.reply);
        const LocalServer service([&](const auto&, auto& response) {
            response.status = c.status;
            response.set_content(c.reply, "application/json");
        });
        SetBackendAddress(service.Url(""));
        LogRecorder log;

        // The request body contains the word "secret" as well, so the search of the log covers
        // what is sent along with what is received.
        const ServiceReply reply =
            Await(PostCommand({.service = "Identity", .action = "Login", .body = {{"secret", 1}}}));

        EXPECT_EQ(reply.successful, c.successful);
        EXPECT_EQ(reply.errorCode, c.errorCode);
        for (const auto& line : log.lines)
            EXPECT_EQ(line.message.find("secret"), std::string::npos) << line.message;
    }
}

TEST_F(ServiceCommands, NameThePlatformAsTheBackendDoes) {
    // Android keeps its name, while iOS has to be reported as IPhonePlayer.
    for (const auto& [platform, reported] : {std::pair("Android", "Android"), {"iOS", "IPhonePlayer"}}) {
        Device::Current().platform = platform;
        EXPECT_EQ(ServiceSession().BaseArgs().at("Platform"), reported);
    }
}

TEST_F(ServiceCommands, AreSignedWhereTheServiceAsksForIt) {
    const LocalServer service(
        [](const auto&, auto& response) { response.set_content("{}", "application/json"); });
    SetBackendAddress(service.Url(""));
    Await(PostCommand({.service = "Links",
                       .action = "Link",
                       .body = {{"Name", "Zoë"}},
                       .furtherQuery = {{"LinkAction", "Create"}},
                       .isSigned = true}));

    const httplib::Request request = service.Requests().at(0);
    // Further query parameters come after the action and before __cb. Only the start is compared,
    // as the rest of the target is not fixed here.
    EXPECT_TRUE(request.target.starts_with("/Links?Action=Link&LinkAction=Create&__cb=")) << request.target;
    // Letters outside ASCII are escaped before the body is hashed. The signature covers exactly
    // the text sent, and a single added space changes it.
    EXPECT_EQ(request.body, R"({"Name":"Zo\u00eb"})");
    EXPECT_EQ(request.get_header_value("Session-Id"), HashBody(request.body));
    EXPECT_NE(HashBody(request.body), HashBody(request.body + " "));
}

TEST_F(ServiceCommands, NameAnotherAccountOnlyWhenOneIsToBeImpersonated) {
    // Without an id the key is left out altogether, not sent as null or zero.
    EXPECT_FALSE(Identity::RefreshAccountCommand({}, "{}").body.contains("impersonateId"));
    EXPECT_EQ(Identity::RefreshAccountCommand({}, "{}", 5002).body.at("impersonateId"), 5002);
}

TEST_F(ServiceCommands, OfAPromotionNameTheDeviceAndHandBackWhatTheServiceSigned) {
    const LocalServer service([](const auto&, auto& response) {
        response.set_content(
            R"({"Successful":true,"Contents":"GRATIS","Payload":"p","PayloadSignature":"s"})",
            "application/json");
    });
    SetBackendAddress(service.Url(""));
    const ServiceSession session{.appId = 65};
    PromoCodes::PromoCodeManager codes(session);
    // The claim is made from what the check returned, so the order of the two calls is fixed.
    EXPECT_TRUE(Await(codes.ClaimPromotion(Await(codes.CheckPromotion(" new moon ")).promotionToClaim)));

    Json check = session.BaseArgs();
    check["DeviceModel"] = Device::Current().model;
    // The copy is taken before the promo code is added. The claim therefore does not repeat the
    // code, but carries the payload and signature that the service gave in reply to the check.
    Json claim = check;
    // The code was entered as " new moon " and goes out trimmed and in capitals, with its inner
    // space kept.
    check["PromoCode"] = "NEW MOON";
    claim.update({{"PromoCodePayload", "p"}, {"PromoCodeSignature", "s"}, {"Claim", true}});
    EXPECT_EQ(service.Requests().at(0).body, ToWireText(check));
    EXPECT_EQ(service.Requests().at(1).body, ToWireText(claim));
}
