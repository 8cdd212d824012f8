/*
 * Turns text into AES bytes and back. The constructor derives 48 bytes once, and Run uses the
 * first 32 as the key and the last 16 as the vector in both directions. Encrypt and Decrypt change
 * between UTF-8 and UTF-16 around it, so their steps must mirror each other.
 */
#include "common/files/save_cipher.h"

#include <QStringConverter>
#include <memory>
#include <openssl/evp.h>

namespace Zedoza {

CryptUtil::CryptUtil(std::string_view passphrase, std::string_view salt) {
    // Part of the saved form, like SHA-1 below: another count gives another key, and existing
    // saves could no longer be read.
    constexpr int iterations = 1000;
    if (!PKCS5_PBKDF2_HMAC(passphrase.data(), static_cast<int>(passphrase.size()),
                           reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()),
                           iterations, EVP_sha1(), keyAndVector_.size(), keyAndVector_.data())) {
        throw CipherError("No key for the save");
    }
}

std::string CryptUtil::Encrypt(std::string_view text) const {
    // Padding would make a whole block even of nothing; Decrypt answers no bytes with no text in
    // turn.
    if (text.empty()) return {};
    QStringEncoder toUtf16(QStringConverter::Utf16LE);
    const QByteArray plain = toUtf16(QString::fromUtf8(text));
    return Run({plain.data(), static_cast<std::size_t>(plain.size())}, true);
}

std::string CryptUtil::Decrypt(std::string_view bytes) const {
    if (bytes.empty()) return {};
    const std::string plain = Run(bytes, false);
    QStringDecoder fromUtf16(QStringConverter::Utf16LE);
    return QString(fromUtf16(QByteArrayView(plain))).toStdString();
}

std::string CryptUtil::Run(std::string_view input, bool isEncrypting) const {
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    // Padding adds up to one block: 8 characters are 16 bytes of UTF-16 and come out as 32.
    std::string output(input.size() + EVP_MAX_BLOCK_LENGTH, '\0');
    const auto bytes = reinterpret_cast<unsigned char*>(output.data());
    int length = 0, lastLength = 0;
    const bool isDone =
        EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, keyAndVector_.data(), &keyAndVector_[32],
                          isEncrypting) &&
        EVP_CipherUpdate(context.get(), bytes, &length, reinterpret_cast<const unsigned char*>(input.data()),
                         static_cast<int>(input.size())) &&
        EVP_CipherFinal_ex(context.get(), bytes + length, &lastLength);
    if (!isDone) throw CipherError("The save was not written with this passphrase, or it is damaged");
    output.resize(length + lastLength);
    return output;
}

}
