/*
 * Parses a sample service discovery reply from JSON and reads values back from its nested records
 * and its product map.
 */
#include <google/protobuf/util/json_util.h>
#include <gtest/gtest.h>

#include "schema/services/discovery.pb.h"

TEST(DiscoveryRecords, ReadAReply) {
    const std::string json = R"({
        "appDetails": {"appId": 65, "productId": 26, "appConfiguration": {
            "cdnUrl": "localhost:8443",
            "Android": {"minVersion": "1.0.0", "newestVersion": "1.0.0", "defaultManifestVersion": "1.0.0"},
            "extra": {"adsEnabled": "false", "TraceMode": "0"}}},
        "geoIpInformation": {"country": "United States", "countryIso": "US"},
        "currentTimeNano": "1767225600000000000",
        "fullCatalog": {"products": {"26": {"productId": 26, "productDisplayName": "Sample"}}}
    })";
    schema::discovery::ServiceDiscoveryResponse reply;
    // Unknown field names make the parser fail by default, so success also shows that the schema
    // knows each one used above.
    const auto status = google::protobuf::util::JsonStringToMessage(json, &reply);

    ASSERT_TRUE(status.ok()) << status.ToString();
    EXPECT_EQ(reply.app_details().app_configuration().android().min_version(), "1.0.0");
    // JSON map keys are always text, so "26" has to become the number 26 here.
    EXPECT_EQ(reply.full_catalog().products().at(26).product_display_name(), "Sample");
}
