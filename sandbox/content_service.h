#pragma once

#include <filesystem>
#include <map>
#include <string>

namespace Zedoza::Sandbox {

struct Reply;

// Publishes the files of a content release and the manifest that names them. They are read once, so that a
// release stays whole while its files are built anew.
class ContentService {
public:
    explicit ContentService(const std::filesystem::path& folder);

    // Follows from the content: clients fetch a file again only when its version changes.
    const std::string& Version() const { return version_; }

    Reply Read(const std::string& address) const;

private:
    std::string version_;
    std::map<std::string, std::string> files_;  // by address without the host
};

}
