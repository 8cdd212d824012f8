/*
 * Encrypts and decrypts short texts with a cipher made from a password and a salt, and compares
 * digests with fixed values. Equal input must give equal bytes, or the fixed expectation could not
 * hold.
 */
#include "common/files/save_cipher.h"

#include <QByteArray>
#include <gtest/gtest.h>

#include "common/files/hash.h"

using namespace Zedoza;

TEST(SaveCipher, WritesTheFormOfStoredSaves) {
    const CryptUtil cipher("lantern in the hollow", "thirteen salt");
    // Computed with the openssl program.
    const auto expected =
        QByteArray::fromHex("b897e3cfd25738f2cf1a4832d92cdef92310af080ebdc9385ef0562bc3f8030e").toStdString();
    EXPECT_EQ(cipher.Encrypt("Wave 7 🏮"), expected);
    EXPECT_EQ(cipher.Decrypt(expected), "Wave 7 🏮");
}

TEST(SaveCipher, ReadsBackWhatItWrote) {
    const CryptUtil cipher("one", "salt");
    struct Case {
        const char* text;
        std::size_t length;  // of the cipher bytes
    };
    // The lengths follow from two bytes per UTF-16 unit and padding to blocks of 16. "abcdefgh"
    // fills 16 bytes exactly and so gets a whole block of padding, 32; the last text has 17 units,
    // or 34 bytes, and takes 48. Empty text stays empty.
    for (const Case& c :
         {Case{"", 0}, Case{"a", 16}, Case{"abcdefgh", 32}, Case{"{\"name\":\"Zoë 🧙\"}", 48}}) {
        SCOPED_TRACE(c.text);
        const std::string bytes = cipher.Encrypt(c.text);
        EXPECT_EQ(bytes.size(), c.length);
        EXPECT_EQ(cipher.Decrypt(bytes), c.text);
    }
}

TEST(SaveCipher, RefusesForeignAndDamagedBytes) {
    const CryptUtil cipher("one", "salt");
    const std::string bytes = cipher.Encrypt("a tower");
    // 15 bytes are no whole block.
    EXPECT_THROW(cipher.Decrypt(bytes.substr(1)), CipherError);
    EXPECT_THROW(CryptUtil("two", "salt").Decrypt(bytes), CipherError);
    EXPECT_THROW(CryptUtil("one", "pepper").Decrypt(bytes), CipherError);
}

TEST(HashUtils, WritesDigestsInTheirCase) {
    // The lantern is one character but two UTF-16 units, hence two question marks.
    EXPECT_EQ(HashUtils::CreateMD5("Wave 7 🏮"), "2F9D4AC45F930C8829223F23CF12F009");  // of "Wave 7 ??"
    EXPECT_EQ(HashUtils::CreateMD5OfBytes("abc"), "900150983CD24FB0D6963F7D28E17F72");
    EXPECT_EQ(HashUtils::SHA1("Wave 7 🏮"), "1a53c20dd5ce02bfdd432fa08f09ca84020057d2");
    EXPECT_EQ(HashUtils::SHA256("Wave 7 🏮"),
              "ae31cc2b1ea4a49018fca4faedf7ce0d1bbf62a2e3f1fb79c82e375215a4f7fb");
}
