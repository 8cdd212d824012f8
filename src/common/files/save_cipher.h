#pragma once

#include <array>
#include <stdexcept>
#include <string>
#include <string_view>

namespace Zedoza {

struct CipherError : std::runtime_error {
    using runtime_error::runtime_error;
};

// Enciphers the text of the local save: AES-256-CBC over UTF-16, with key and vector drawn from the
// passphrase. Only the same passphrase and salt read it again. The vector is the same for every text and
// nothing tells a changed text from a true one: saved games rely on this form.
class CryptUtil {
public:
    CryptUtil(std::string_view passphrase, std::string_view salt);

    std::string Encrypt(std::string_view text) const;   // an empty text gives no bytes
    std::string Decrypt(std::string_view bytes) const;  // throws CipherError for foreign or damaged bytes

private:
    std::string Run(std::string_view input, bool isEncrypting) const;

    std::array<unsigned char, 32 + 16> keyAndVector_;
};

}
