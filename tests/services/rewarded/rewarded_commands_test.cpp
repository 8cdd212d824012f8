/*
 * Checks how replies and documents of the rewarded service are read: commands, the user, the app
 * catalog, gift cards and the play configuration. Each test starts from a sound document and
 * patches single members, so a refusal can be traced to the patch. Some parsers drop a bad entry
 * and keep the rest, others refuse the whole document, and the tests pin which does what.
 */
#include "services/rewarded/rewarded_commands.h"

#include <gtest/gtest.h>

#include "common/files/hash.h"
#include "common/texts/number_text.h"
#include "runtime/logging/log_recorder.h"

namespace Zedoza::Services::Rewarded {

struct RewardedDocuments : testing::Test {
    LogRecorder log;

    // Applies a JSON merge patch: objects are merged member by member, arrays are replaced whole,
    // and null removes a member. That is how the tests below make a member go missing.
    static Json With(const char* whole, const char* patch) {
        Json json = ParseJson(whole);
        json.merge_patch(ParseJson(patch));
        return json;
    }
    static Json Product(const char* patch = "{}") {
        return {{"product", With(R"({"id": "TEA", "currency_codes": [], "countries": [], "images": [],
                                     "skus": [{"min": 0.5, "max": 100}]})",
                                 patch)}};
    }
    static Json Config(const char* patch = "{}") {
        return With(R"({"RedeemRateSeconds": 0, "CoinsPerPenny": 10, "GiftCardConfig": {
            "MultiProductCampaignId": "a", "MultiProductRewardMinValuePennies": 1, "DonationProductCampaignId": "b",
            "DonationProductRewardMinValuePennies": 1, "IndividualProductDetails": {}}})",
                    patch);
    }
};

TEST_F(RewardedDocuments, ARefusalIsNeverASuccess) {
    // Kept in named variables because each Case below holds only a reference to its command.
    const RewardedCommand init = InitRewardedCommand("1.0", "US", "EN", "Phone"),
                          refresh = RefreshUserCommand(), complete = DirectCompleteOfferCommand(1, 58, {}),
                          withdraw = WithdrawCommand("", "", "", "");
    struct Case {
        const RewardedCommand& command;
        const char* reply;
        bool successful;
        int code;
        bool hasUser = false;
    };
    // Without "Successful" a completion counts as a success but a withdrawal doesn't, and the text
    // "false" is no success either. A success that lacks "Me" becomes a failure with code 1003.
    // The user is expected just in the rows that end with true.
    for (const Case& c :
         {Case{complete, R"({"Successful": false, "ErrorCode": 5, "Me": {}})", false, 5},
          Case{complete, R"({"Successful": "false", "Me": {}})", false, 1000},
          Case{complete, R"({"Me": {}})", true, 0, true},
          Case{complete, R"({"Successful": true})", false, 1003}, Case{withdraw, R"({"Me": {}})", false, 0},
          Case{withdraw, R"({"Successful": true, "Me": {}})", true, 0, true},
          Case{init, R"({"Successful": true, "Me": {}})", true, 1000},
          Case{init, R"({"Successful": true, "ErrorCode": 0, "Me": {}})", false, 1003},
          Case{refresh, R"({"Successful": false, "ErrorCode": 40021})", false, 1003}}) {
        SCOPED_TRACE(c.command.ActionName + c.reply);
        const RewardedCommandResult result = c.command.ParseResponse(ParseJson(c.reply));
        EXPECT_EQ(result.successful, c.successful);
        EXPECT_EQ(result.errorCode, c.code);
        EXPECT_EQ(result.Me.has_value(), c.hasUser);
    }
}

TEST_F(RewardedDocuments, ACompletionIsHashedTwice) {
    EXPECT_EQ(DirectCompleteOfferCommand(12345, 58, DateTime::FromUnixSeconds(1'700'000'000)).Args["Hash"],
              HashUtils::SHA256(HashUtils::SHA256("12345581700000000")));
}

TEST_F(RewardedDocuments, TheUserKeepsWhatIsSound) {
    const Json me =
        ParseJson(R"({"Variants": {"a": 2, "b": "3", "c": 1.5, "d": 4}, "ExperimentOverrides": {"a": 0},
        "USDPennies": [{"GrantAmount": 150, "GrantSource": "x"}, {"GrantAmount": 0, "GrantSource": "x"}, 7,
                       {"GrantAmount": 55, "GrantSource": "x"}],
        "USDPenniesGrantHistory": [{"GrantAmount": 900, "GrantSource": "x"}],
        "ProgressionState": {"17": {"CompletedOffers": {"3": {}}, "ExtendedOffers": {"4": {}}}, "x": {}}})");
    const RewardedUser user = RewardedUser::Parse(&me).value();

    // 150 + 55 = 205 pennies. The entry 7 is skipped, and the 900 in the grant history don't
    // count.
    EXPECT_EQ(user.FormatedUSDPenniesBalance(), "$2.05");
    // The text "3" and the fraction 1.5 are dropped, not converted.
    EXPECT_EQ(user.Variants, (RewardedUser::ExperimentVariants{{"a", 2}, {"d", 4}}));
    // The override wins over the variant 2, and its 0 must not be mistaken for "not set", which
    // would give the default 9.
    EXPECT_EQ(user.GetExperimentVariant("a", 9), 0);
    EXPECT_EQ(user.ProgressionByApp.size(), 1u);
    EXPECT_TRUE(user.HasCompleted(17, 3));
    EXPECT_EQ(user.FindProgression(17)->ExtendedOffers.at(4).OfferedOn, DateTime{});
    EXPECT_EQ(DollarText(2'147'483'647), "$21474836.47");
}

TEST_F(RewardedDocuments, TheCatalogDropsWhatCannotBeOffered) {
    constexpr char App[] =
        R"({"AppId": 1, "AppDisplayName": "A", "IOSBundleName": "a", "AndroidBundleName": "a",
        "Offers": [{"OfferId": 1, "Description": "hidden", "Hidden": true}, {"OfferId": 2, "Description": "worthless"},
                   {"OfferId": 3, "Description": "good", "GrantAmount": 5}]})";
    // Four of the five entries are dropped: one has lost its bundle name, one is the number 7, and
    // two have "Requirements", itself JSON in a string, that is an array or cut short.
    const Json apps = {With(App, R"({"AndroidBundleName": null})"), With(App, R"({"Requirements": "[]"})"),
                       With(App, R"({"Requirements": "{"})"), 7, With(App, R"({"AppId": 9})")};
    const auto kept = RewardedAppCatalog::Parse(&apps).value().Apps;

    ASSERT_EQ(kept.size(), 1u);
    ASSERT_EQ(kept[0].AppOffers.size(), 2u);
    EXPECT_EQ(kept[0].AppOffers[1].OfferId, 3);
    // The offer has no app id of its own in the JSON; it takes the 9 of the app around it.
    EXPECT_EQ(kept[0].AppOffers[1].RewardedAppId, 9);
}

TEST_F(RewardedDocuments, GiftCardsAreReadToTheCent) {
    // The lowest price of 0.5 dollars comes out as 100 pennies, not 50.
    EXPECT_EQ(GiftCardProduct::ParseFrom(Product()).value().MinUsdPennies, 100);
    // 25.125 dollars are 2512.5 pennies, read as 2512. The huge maximum must not spoil the result,
    // though no integer type could hold it in pennies.
    EXPECT_EQ(GiftCardProduct::ParseFrom(Product(R"({"skus": [{"min": 25.125, "max": 1e300}]})"))
                  .value()
                  .MinUsdPennies,
              2512);
    for (const char* patch : {R"({"skus": [{"min": 50, "max": 25}]})", R"({"skus": []})",
                              R"({"images": null})", R"({"countries": [{}]})"})
        EXPECT_FALSE(GiftCardProduct::ParseFrom(Product(patch))) << patch;

    const auto pictured = GiftCardProduct::ParseFrom(Product(R"({"images": [
        {"type": "logo", "src": "1"}, {"type": "logo", "src": "2"}, {"type": "card", "src": "3"}]})"));
    // Of two images with the same type the later one wins.
    EXPECT_EQ(pictured.value().GetLogo()->ImageUrl, "2");
}

TEST_F(RewardedDocuments, CoinsRoundDownAndARateOfZeroPaysNothing) {
    const auto parse = [](const char* patch) {
        const Json config = Config(patch);
        return RewardedPlayConfig::Parse(&config);
    };
    // 1239 coins at 10 per penny are 123.9 pennies, and the fraction is dropped.
    EXPECT_EQ(parse("{}").value().ToPennies(1239), 123);
    // A rate of 0 is a valid setting and must not lead to a division by zero; a missing rate, as
    // in the next check, refuses the whole configuration.
    EXPECT_EQ(parse(R"({"CoinsPerPenny": 0})").value().ToPennies(1239), 0);
    EXPECT_FALSE(parse(R"({"CoinsPerPenny": null})"));
    EXPECT_FALSE(parse(R"({"GiftCardConfig": {"IndividualProductDetails": {"TEA": "{"}}})"));
}

}
