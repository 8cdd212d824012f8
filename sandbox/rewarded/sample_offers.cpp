/*
 * Three constant tables hold the offers, the two campaign payouts and the gift cards, and
 * everything else here reads from them. Find and MinimumOf look up one entry, while Catalog and
 * Config turn the tables into JSON for clients. Some inner parts are dumped to text before they go
 * in, so a reader has to parse those a second time. Nothing here changes state, so calls may come
 * in any order.
 */
#include "sandbox/rewarded/sample_offers.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "runtime/game_constants.h"

namespace Zedoza::Sandbox::SampleOffers {

namespace {

// Ids have to stay unique, since Find stops at the first match. Rows without a fifth value are
// milestones by the default of Offer::kind.
constexpr Offer Offers[] = {
    {51, ThisGame, "sandbox_offer_level_10", 150},
    {52, ThisGame, "sandbox_offer_level_15", 350},
    {53, ThisGame, "sandbox_offer_level_20", 600},
    {58, ThisGame, "sandbox_offer_purchase", 75},
    {61, ThisGame, "sandbox_offer_bar_1", 25, Offer::Bar},
    {62, ThisGame, "sandbox_offer_bar_2", 50, Offer::Bar},
    {71, PartnerGame, "sandbox_offer_partner", 200},
};

struct Payout {
    const char* id;
    const char* name;
    int minimum;  // cents
};
// These two are campaigns, matched by campaign id, and need no name because Config sends only
// their id and minimum.
constexpr Payout AnyCard{"sample_any_card", "", 500}, Donation{"sample_donation", "", 100};
constexpr Payout GiftCards[] = {{"SAMPLE_BOOKS", "Sample Bookshop", 500},
                                {"SAMPLE_TEA", "Sample Tea House", 500},
                                {"SAMPLE_GARDEN", "Sample Garden Centre", 2500}};

// A player earns either by milestones or by bars.
std::string RequirementsOf(const Offer& offer) {
    // The amount compared is 0 for milestones and 1 for either kind of bar.
    const Json variant = {{"requirementType", "RewardedExperimentVariantRequirement"},
                          {"checkSubject", "progressive_ltv"},
                          {"checkType", "EqualTo"},
                          {"checkAmount", offer.kind == Offer::Milestone ? 0 : 1}};
    return Json{{"Visible", Json::array({variant})}}.dump();
}

Json App(std::int64_t id, std::string_view name, std::int64_t makersId, const std::string& page) {
    Json offers = Json::array();
    // Offer 51, for instance, grants 150 * 10 = 1500 coins. An app without offers keeps the empty
    // array.
    for (const Offer& offer : Offers)
        if (offer.app == id)
            offers.push_back({{"OfferId", offer.id},
                              {"Description", offer.description},
                              {"Requirements", RequirementsOf(offer)},
                              {"GrantAmount", offer.pennies * CoinsPerPenny},
                              {"DurationSeconds", OfferSeconds}});
    const std::string bundle = "test.sample.app" + std::to_string(id);
    return {{"AppId", id},         {"AppDisplayName", name},  {"QuarvaneAppId", makersId},
            {"IconUrl", page},     {"BannerIconUrl", page},   {"AndroidClickUrl", page},
            {"IOSClickUrl", page}, {"IOSBundleName", bundle}, {"AndroidBundleName", bundle},
            {"Offers", offers}};
}

std::string Describe(const Payout& card) {
    // The minimum turns from cents into whole dollars: 2500 gives 25. The division drops a
    // remainder, so keep minimums at multiples of 100, or this text and MinimumOf would disagree.
    const Json product = {{"id", card.id},
                          {"name", card.name},
                          {"disclosure", "A sample. It buys nothing."},
                          {"currency_codes", Json::array({"USD"})},
                          {"skus", Json::array({{{"min", card.minimum / 100}, {"max", 2000}}})},
                          {"countries", Json::array({{{"abbr", "US"}}})},
                          {"images", Json::array()}};
    return Json{{"product", product}}.dump();
}

}

const Offer* Find(std::int64_t offerId) {
    // The pointer leads into the constant table, so it stays valid and nobody frees it.
    const Offer* found = std::ranges::find(Offers, offerId, &Offer::id);
    return found == std::end(Offers) ? nullptr : found;
}

std::optional<int> MinimumOf(std::string_view campaignId, std::string_view productId) {
    // A known campaign decides alone: "sample_donation" gives 100 whatever the product is.
    for (const Payout& campaign : {AnyCard, Donation})
        if (campaign.id == campaignId) return campaign.minimum;
    for (const Payout& card : GiftCards)
        if (card.id == productId) return card.minimum;
    return {};
}

Json Catalog(const std::string& host) {
    using namespace Game::GameConstants;
    const std::string page = "https://" + host + "/OfferWall";
    return Json::array(
        {App(ThisGame, AppDisplayName, AppId, page), App(PartnerGame, "Sample Game", AppId + 1, page)});
}

Json Config() {
    // Keyed by card id, with each description as JSON text rather than an object.
    Json products = Json::object();
    for (const Payout& card : GiftCards) products[card.id] = Describe(card);
    return {{"RedeemRateSeconds", 0},
            {"CoinsPerPenny", CoinsPerPenny},
            {"GiftCardConfig",
             {{"UseCustomProductIcons", true},
              {"MultiProductCampaignId", AnyCard.id},
              {"MultiProductRewardMinValuePennies", AnyCard.minimum},
              {"DonationProductCampaignId", Donation.id},
              {"DonationProductRewardMinValuePennies", Donation.minimum},
              {"IndividualProductDetails", products}}}};
}

}
