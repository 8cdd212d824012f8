/*
 * Makes a P-256 key and an X.509 certificate signed with that same key, valid from an hour ago to
 * an hour ahead, for a TLS server on loopback. Save writes the certificate without its key as PEM,
 * which a client can then load as an authority.
 */
#pragma once

#include <cstdio>
#include <filesystem>
#include <memory>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <string>

namespace Zedoza {

// A certificate for 127.0.0.1 that vouches for itself.
struct Certificate {
    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key{EVP_EC_gen("P-256"), EVP_PKEY_free};
    std::unique_ptr<X509, decltype(&X509_free)> x509{X509_new(), X509_free};

    Certificate() {
        X509_set_version(x509.get(), X509_VERSION_3);
        ASN1_INTEGER_set(X509_get_serialNumber(x509.get()), 1);
        X509_gmtime_adj(X509_getm_notBefore(x509.get()), -3600);
        X509_gmtime_adj(X509_getm_notAfter(x509.get()), 3600);
        X509_set_pubkey(x509.get(), key.get());
        static int made = 0;  // an authority is found by its name, so each has its own
        const std::string owner = "Test " + std::to_string(++made);
        X509_NAME* const name = X509_get_subject_name(x509.get());
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC,
                                   reinterpret_cast<const unsigned char*>(owner.c_str()), -1, -1, 0);
        X509_set_issuer_name(x509.get(), name);
        // Clients compare the address they dialled with this entry, so a certificate without it
        // would be refused even by those who trust its issuer.
        X509_EXTENSION* const address =
            X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1");
        X509_add_ext(x509.get(), address, -1);
        // X509_add_ext stored a copy, so this one is still ours to free.
        X509_EXTENSION_free(address);
        // Comes last because the signature covers all the fields set above.
        X509_sign(x509.get(), key.get(), EVP_sha256());
    }

    void Save(const std::filesystem::path& path) const {
        const std::unique_ptr<FILE, decltype(&fclose)> file(fopen(path.c_str(), "w"), fclose);
        PEM_write_X509(file.get(), x509.get());
    }
};

}
