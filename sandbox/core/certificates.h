#pragma once

#include <filesystem>

namespace Zedoza::Sandbox {

struct Certificates {
    std::filesystem::path authority;  // what clients must trust
    std::filesystem::path server;     // the certificate for "localhost" and its private key
};

// Neither missing, damaged, not yet valid nor about to expire.
[[nodiscard]] bool AreGood(const Certificates& files);

// The certificates kept in the folder, made anew unless they are good. Throws std::runtime_error when that
// fails.
Certificates PrepareCertificates(const std::filesystem::path& folder);

}
