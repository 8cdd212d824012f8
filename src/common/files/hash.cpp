/*
 * Turns bytes into hexadecimal digests by way of OpenSSL. Digest does the work for each function
 * and writes lower case; the MD5 functions raise that to upper case, and CreateMD5 first narrows
 * its text to ASCII.
 */
#include "common/files/hash.h"

#include <QString>
#include <openssl/evp.h>
#include <stdexcept>

namespace Zedoza::HashUtils {

namespace {

QByteArray Digest(const char* algorithm, std::string_view bytes) {
    QByteArray digest(EVP_MAX_MD_SIZE, Qt::Uninitialized);
    std::size_t length = 0;
    if (!EVP_Q_digest(nullptr, algorithm, nullptr, bytes.data(), bytes.size(),
                      reinterpret_cast<unsigned char*>(digest.data()), &length)) {
        throw std::runtime_error(std::string("No digest of kind ") + algorithm);
    }
    // The buffer has room for the longest digest; MD5 fills 16 of its bytes, which toHex turns
    // into 32 characters.
    digest.truncate(static_cast<qsizetype>(length));
    return digest.toHex();
}

}

std::string CreateMD5(std::string_view text) {
    std::string ascii;
    for (const QChar unit : QString::fromUtf8(text)) {
        ascii += unit.unicode() < 128 ? unit.toLatin1() : '?';
    }
    return CreateMD5OfBytes(ascii);
}

std::string CreateMD5OfBytes(std::string_view bytes) { return Digest("MD5", bytes).toUpper().toStdString(); }

std::string SHA1(std::string_view text) { return Digest("SHA1", text).toStdString(); }

std::string SHA256(std::string_view text) { return Digest("SHA256", text).toStdString(); }

}
