/*
 * Runs service discovery and answers product lookups from the response it keeps. Init first
 * forgets the old response and stores the new one only after the checks, so after a failure the
 * lookups give null.
 */
#include "services/discovery/product_catalog_manager.h"

#include <stdexcept>

#include "runtime/game_state.h"
#include "services/discovery/product_initialization_results.h"
#include "services/discovery/service_discovery.h"

namespace Zedoza::Services::Discovery {

QCoro::Task<std::shared_ptr<const ProductInitializationResults>> ProductCatalogManager::Init(
    std::int64_t appId) {
    response_ = nullptr;
    const auto results = std::make_shared<const ProductInitializationResults>(co_await Discover(appId));
    // No usable answer is not an exception: the caller recognises it by the null response.
    if (!results->response) co_return results;
    if (!results->response->has_full_catalog())
        throw std::runtime_error("Service discovery answered no catalog");
    // Missing application details are accepted only along with an empty catalog.
    if (!results->response->has_app_details() && !results->response->full_catalog().products().empty())
        throw std::runtime_error("Service discovery answered no application");

    response_ = results->response;
    Game::GameState::ProductConfiguration = results;
    co_return results;
}

// The pointer leads into the kept response, so don't hold on to it across another Init.
const schema::discovery::ProductDetails* ProductCatalogManager::GetProductById(std::int64_t productId) const {
    if (!response_) return nullptr;
    const auto& products = response_->full_catalog().products();
    const auto found = products.find(productId);
    return found == products.end() ? nullptr : &found->second;
}

const schema::discovery::ProductDetails* ProductCatalogManager::CurrentProduct() const {
    return response_ ? GetProductById(response_->app_details().product_id()) : nullptr;
}

}
