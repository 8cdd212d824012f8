/*
 * Draws 32 bytes from OpenSSL and writes each as two hexadecimal digits, high half first, so a
 * secret has 64 characters.
 */
#include "sandbox/secret.h"

#include <array>
#include <openssl/rand.h>
#include <stdexcept>
#include <string_view>

namespace Zedoza::Sandbox {

std::string NewSecret() {
    std::array<unsigned char, 32> bytes;
    if (RAND_bytes(bytes.data(), bytes.size()) != 1)
        throw std::runtime_error("The system gives no random bytes");

    constexpr std::string_view digits = "0123456789abcdef";
    std::string text;
    for (const unsigned char byte : bytes) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

}
