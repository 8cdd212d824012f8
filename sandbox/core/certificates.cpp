/*
 * Makes and checks the pair of certificates that lets the server speak TLS on the local machine.
 * PrepareCertificates reuses the files in the folder if AreGood accepts them. Otherwise it makes
 * an authority that signs itself, lets it sign a server certificate, and writes both as PEM. A
 * step of OpenSSL that fails ends in an exception through Require, and the smart pointers free
 * what was made until then.
 */
#include "sandbox/core/certificates.h"

#include <ctime>
#include <memory>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/x509v3.h>
#include <stdexcept>
#include <string>

#include "common/files/game_file.h"

namespace Zedoza::Sandbox {

namespace {

// Turns a free function of OpenSSL into a deleter without state, so that the pointers below
// release their objects on every way out, exceptions included.
template <auto Free>
struct Release {
    void operator()(auto* object) const { Free(object); }
};
using Memory = std::unique_ptr<BIO, Release<BIO_free_all>>;
using Key = std::unique_ptr<EVP_PKEY, Release<EVP_PKEY_free>>;
using Certificate = std::unique_ptr<X509, Release<X509_free>>;
using Extension = std::unique_ptr<X509_EXTENSION, Release<X509_EXTENSION_free>>;

constexpr long DaySeconds = 24 * 60 * 60;

void Require(bool isDone) {
    if (!isDone) throw std::runtime_error("The certificates of the sandbox could not be made");
}

Key NewKey() {
    Key key(EVP_EC_gen("P-256"));
    Require(key != nullptr);
    return key;
}

// The result has no issuer, extensions or signature yet: the caller adds extensions with Extend
// and then calls Sign.
Certificate NewCertificate(std::string name, EVP_PKEY* key) {
    Certificate certificate(X509_new());
    Require(certificate != nullptr);
    X509* const made = certificate.get();

    std::uint32_t serial = 0;
    Require(RAND_bytes(reinterpret_cast<unsigned char*>(&serial), sizeof serial) == 1);
    name += " " + std::to_string(serial);  // clients mistake authorities of one name for each other
    const auto* commonName = reinterpret_cast<const unsigned char*>(name.c_str());
    // Version 3 is what permits extensions. The validity starts a day in the past, so a client
    // whose clock runs somewhat behind still accepts the certificate.
    Require(
        X509_set_version(made, X509_VERSION_3) &&
        ASN1_INTEGER_set_uint64(X509_get_serialNumber(made), serial) &&
        X509_gmtime_adj(X509_getm_notBefore(made), -DaySeconds) &&
        X509_gmtime_adj(X509_getm_notAfter(made), 365 * DaySeconds) &&
        X509_NAME_add_entry_by_txt(X509_get_subject_name(made), "CN", MBSTRING_UTF8, commonName, -1, -1, 0) &&
        X509_set_pubkey(made, key));
    return certificate;
}

void Extend(X509* certificate, int kind, const char* value) {
    // X509_add_ext stores a copy, so the extension made here is still ours to free.
    const Extension extension(X509V3_EXT_conf_nid(nullptr, nullptr, kind, value));
    Require(extension && X509_add_ext(certificate, extension.get(), -1));
}

// Must come last, because the signature covers all the other contents, the issuer's name among
// them. An authority passes itself as the issuer.
void Sign(X509* certificate, X509* issuer, EVP_PKEY* issuerKey) {
    Require(X509_set_issuer_name(certificate, X509_get_subject_name(issuer)) &&
            X509_sign(certificate, issuerKey, EVP_sha256()));
}

void Write(const std::filesystem::path& file, X509* certificate, EVP_PKEY* key = nullptr) {
    const Memory memory(BIO_new(BIO_s_mem()));
    Require(memory && PEM_write_bio_X509(memory.get(), certificate));
    // The key follows the certificate in the same file, and AreGood reads them back in this order.
    if (key) Require(PEM_write_bio_PrivateKey(memory.get(), key, nullptr, nullptr, 0, nullptr, nullptr));
    char* text = nullptr;
    // The text belongs to the memory BIO and has no terminating zero, so it is passed on with its
    // size while the BIO still lives.
    const long size = BIO_get_mem_data(memory.get(), &text);
    GameFile::WriteAllText(file, {text, std::size_t(size)}, GameFile::WriteBehaviour::Normal);
}

}

bool AreGood(const Certificates& files) {
    if (!GameFile::ExistsWithLength(files.authority) || !GameFile::ExistsWithLength(files.server))
        return false;
    // The BIO reads the string in place without a copy, so both texts below are kept in variables
    // that outlive it.
    const auto open = [](const std::string& text) {
        return Memory(BIO_new_mem_buf(text.data(), int(text.size())));
    };
    const std::string authorityText = GameFile::ReadAllText(files.authority);
    const std::string serverText = GameFile::ReadAllText(files.server);
    const Memory authorityMemory = open(authorityText);
    const Memory serverMemory = open(serverText);

    const Certificate authority(PEM_read_bio_X509(authorityMemory.get(), nullptr, nullptr, nullptr));
    const Certificate server(PEM_read_bio_X509(serverMemory.get(), nullptr, nullptr, nullptr));
    const Key key(PEM_read_bio_PrivateKey(serverMemory.get(), nullptr, nullptr, nullptr));
    // Certificates last 365 days, so a pair is replaced once it is about 335 days old, well before
    // clients would refuse it.
    std::time_t inAMonth = std::time(nullptr) + 30 * DaySeconds;
    // Unreadable parts are null and end the test before they are used. The signature check also
    // catches two files that do not belong together, as when just one of them was replaced.
    return authority && server && key && X509_verify(server.get(), X509_get0_pubkey(authority.get())) == 1 &&
           X509_check_private_key(server.get(), key.get()) &&
           X509_cmp_current_time(X509_get0_notBefore(server.get())) < 0 &&
           X509_cmp_time(X509_get0_notAfter(server.get()), &inAMonth) > 0;
}

Certificates PrepareCertificates(const std::filesystem::path& folder) {
    const Certificates files{.authority = folder / "authority.pem", .server = folder / "server.pem"};
    if (AreGood(files)) return files;

    std::filesystem::create_directories(folder);
    // The authority signs this one certificate. Its key is then forgotten, so nobody can use it for another
    // host.
    const Key authorityKey = NewKey();
    const Certificate authority = NewCertificate("Gorvin Hollows Sandbox", authorityKey.get());
    // With a path length of 0 the authority can sign a server's certificate, but no further
    // authority.
    Extend(authority.get(), NID_basic_constraints, "critical,CA:TRUE,pathlen:0");
    Extend(authority.get(), NID_key_usage, "critical,keyCertSign");
    Sign(authority.get(), authority.get(), authorityKey.get());

    const Key serverKey = NewKey();
    const Certificate server = NewCertificate("localhost", serverKey.get());
    // Clients compare the host with these names and not with the common name, so both ways to
    // address the local machine are listed.
    Extend(server.get(), NID_subject_alt_name, "DNS:localhost,IP:127.0.0.1");
    Extend(server.get(), NID_ext_key_usage, "serverAuth");
    Sign(server.get(), authority.get(), authorityKey.get());

    Write(files.authority, authority.get());
    Write(files.server, server.get(), serverKey.get());
    return files;
}

}
