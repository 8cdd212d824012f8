/*
 * These tests ask for two signed addresses at once and check how the reply is matched to the
 * wishes. A local server builds a correct reply from the request it receives, and each test may
 * alter that reply before it is sent. The addresses come back in the order of the wishes, or none
 * come back at all.
 */
#include "services/storage/signed_urls.h"

#include <nlohmann/json.hpp>

#include "runtime/network/local_server.h"
#include "services/backend_test.h"

using namespace Zedoza;
using namespace Zedoza::Services;
using namespace Zedoza::Services::Storage;

namespace {

class SignedUrls : public BackendTest {
protected:
    // Answers two wishes after a change to the reply.
    GetSignedUrlResult Request(const std::function<void(Json& reply)>& change) {
        const LocalServer service([&](const httplib::Request& request, auto& response) {
            Json reply = {{"Successful", true}, {"ErrorCode", 0}, {"Urls", Json::object()}};
            const Json wishes = Json::parse(request.body).at("RequestedUrls");
            // The wishes are answered in reverse, so that a client relying on the order of the
            // reply would be caught.
            for (const Json& wish : {wishes[1], wishes[0]}) {
                // Starting from a copy of the wish returns its action and request id unchanged,
                // and the client checks both.
                Json url = wish;
                url["FullUrl"] = Text("https://blobs/", wish.value("BlobId", ""));
                url["ExpiresOn"] = 1'800'000'000;
                url["MetaData"] = {{"a", "x"}, {"b", 3}};
                reply["Urls"][wish.value("BlobId", "")] = url;
            }
            // The change comes last, so it can remove or overwrite anything built above.
            change(reply);
            response.set_content(reply.dump(), "application/json");
        });
        SetBackendAddress(service.Url(""));
        return Await(
            GetSignedUrls({}, {{.blobName = "LogFile", .blobId = "one"},
                               {.action = SignedUrlAction::Post, .blobName = "LogFile", .blobId = "two"}}));
    }
};

}

TEST_F(SignedUrls, ComeInTheOrderOfTheWishes) {
    const GetSignedUrlResult result = Request([](Json&) {});
    ASSERT_EQ(result.storageUrls.size(), 2u);
    EXPECT_EQ(result.storageUrls[0].fullUrl, "https://blobs/one");
    EXPECT_EQ(result.storageUrls[1].action, SignedUrlAction::Post);
    // The reply also held "b" with the number 3. Only metadata with text values is kept.
    EXPECT_EQ(result.storageUrls[1].metaData, (decltype(StorageUrl::metaData){{"a", "x"}}));
}

TEST_F(SignedUrls, FailTogether) {
    struct Case {
        const char* name;
        std::function<void(Json& reply)> change;
        int errorCode;
    };
    // The codes tell the kinds of failure apart. A refusal keeps the service's own 1005, a missing
    // address gives 2002, a request id that does not match its wish 2001, and a malformed entry or
    // list 1003.
    for (const Case& c : {
             Case{"refused", [](Json& reply) { reply["Successful"] = false, reply["ErrorCode"] = 1005; },
                  1005},
             Case{"no addresses", [](Json& reply) { reply.erase("Urls"); }, 2002},
             Case{"one missing", [](Json& reply) { reply["Urls"].erase("one"); }, 2002},
             Case{"not asked for", [](Json& reply) { reply["Urls"]["one"]["UrlRequestId"] = "other"; }, 2001},
             Case{"unknown action", [](Json& reply) { reply["Urls"]["one"]["Action"] = "Put"; }, 1003},
             Case{"no expiry", [](Json& reply) { reply["Urls"]["one"]["ExpiresOn"] = 0; }, 1003},
             Case{"no address", [](Json& reply) { reply["Urls"]["one"].erase("FullUrl"); }, 1003},
             Case{"a list", [](Json& reply) { reply["Urls"] = Json::array(); }, 1003},
         }) {
        SCOPED_TRACE(c.name);
        const GetSignedUrlResult result = Request(c.change);
        EXPECT_FALSE(result.successful);
        EXPECT_EQ(result.errorCode, c.errorCode);
        // In several cases only "one" is spoiled and "two" is still good, yet no address is handed
        // out.
        EXPECT_TRUE(result.storageUrls.empty());
    }
}
