/*
 * Turns 32 bytes, random or derived from a password, into 64 hex digits, and throws when OpenSSL
 * fails, so no unfilled key gets out.
 */
#include "sandbox/core/secret.h"

#include <QByteArray>
#include <array>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <stdexcept>

namespace Zedoza::Sandbox {

using Key = std::array<unsigned char, 32>;

static std::string ToHex(const Key& key) { return QByteArrayView(key).toByteArray().toHex().toStdString(); }

std::string NewSecret() {
    Key key;
    if (RAND_bytes(key.data(), key.size()) != 1) throw std::runtime_error("The system gives no random bytes");
    return ToHex(key);
}

std::string DigestPassword(const std::string& password, const std::string& salt) {
    // Stored digests match only while these stay the same. They take 128 * 16384 * 8 bytes, 16
    // MiB; doubling the cost would exceed OpenSSL's default limit of 32 MiB, which the 0 below
    // selects.
    constexpr std::uint64_t cost = 1 << 14, blockSize = 8, lanes = 1;
    Key key;
    if (EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const unsigned char*>(salt.data()),
                       salt.size(), cost, blockSize, lanes, 0, key.data(), key.size()) != 1)
        throw std::runtime_error("A password could not be digested");
    return ToHex(key);
}

}
