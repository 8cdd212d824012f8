#pragma once

#include <string>
#include <string_view>

namespace Zedoza {

// The address of a web service: BackendUrl("/Identity") gives "https://localhost:8443/Identity".
std::string BackendUrl(std::string_view path);

// Takes the place of the settings' host: "https://localhost:8443".
void SetBackendAddress(std::string address);

}
