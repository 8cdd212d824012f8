#pragma once

#include <filesystem>

namespace Zedoza::Sandbox {

struct Certificates {
    std::filesystem::path authority;  // what clients must trust
    std::filesystem::path server;     // the certificate for "localhost" and its private key
};

// The certificates kept in the folder, made anew when they are missing, damaged, not yet valid or about to
// expire. Throws std::runtime_error when that fails.
Certificates PrepareCertificates(const std::filesystem::path& folder);

}
