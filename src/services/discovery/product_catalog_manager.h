#pragma once

#include <QCoroTask>
#include <cstdint>
#include <memory>

namespace schema::discovery {
class ProductDetails;
class ServiceDiscoveryResponse;
}

namespace Zedoza::Services::Discovery {

struct ProductInitializationResults;

// Knows the maker's products, this game among them.
class ProductCatalogManager {
public:
    // Asks service discovery, and keeps a usable answer in GameState::ProductConfiguration as well.
    // Throws a std::exception for an answer that can't be read.
    QCoro::Task<std::shared_ptr<const ProductInitializationResults>> Init(std::int64_t appId);

    // Null for an unknown product, and while Init runs.
    // Waits for links between the makers' games, like the next.
    const schema::discovery::ProductDetails* GetProductById(std::int64_t productId) const;
    const schema::discovery::ProductDetails* CurrentProduct() const;

private:
    std::shared_ptr<const schema::discovery::ServiceDiscoveryResponse> response_;
};

}
