#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "content/archive/manifest_manager.h"
#include "schema/services/discovery.pb.h"

namespace Zedoza::Services::Discovery {

// What service discovery said at this start.
struct ProductInitializationResults {
    std::shared_ptr<const schema::discovery::ServiceDiscoveryResponse> response;  // null: no usable answer

    // Parts of the response whose order counts; its maps don't keep it.
    std::vector<schema::discovery::ExperimentConfiguration> experiments;
    std::optional<Game::ManifestConfiguration> manifest;  // nothing without a configuration for this platform
};

}
