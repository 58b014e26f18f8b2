/*
 * Issues a local certificate authority and one server certificate signed by it, and returns them
 * as PEM text. Each certificate gets its names and extensions first and its signature last, since
 * the signature covers them. The authority's key lives only in a local handle and is freed when
 * Issue returns.
 */
#include "Certificates.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

namespace {
// The deleter is a lambda's type without state, so a handle needs no function pointer of its own,
// and every early exit frees the object.
template<class T, auto Free> using SslHandle = std::unique_ptr<T, decltype([](T* object) { Free(object); })>;
using SslKey = SslHandle<EVP_PKEY, &EVP_PKEY_free>;
using Certificate = SslHandle<X509, &X509_free>;
}

static void AddExtension(X509* certificate, int kind, const std::string& value) {
    X509_EXTENSION* extension = X509V3_EXT_conf_nid(nullptr, nullptr, kind, value.c_str());
    // OpenSSL adds a copy, at the end for -1, so the extension made here still has to be freed.
    X509_add_ext(certificate, extension, -1);
    X509_EXTENSION_free(extension);
}

static Certificate NewCertificate(const char* name, EVP_PKEY* key, long number) {
    Certificate certificate(X509_new());
    X509_set_version(certificate.get(), X509_VERSION_3);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate.get()), number);
    // 946,080,000 seconds, which fits even a long of 32 bits.
    constexpr long thirtyYears = 30L * 365 * 24 * 3600;  // both ways: testers change the machine's clock
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -thirtyYears);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), thirtyYears);
    X509_set_pubkey(certificate.get(), key);
    X509_NAME_add_entry_by_txt(X509_get_subject_name(certificate.get()), "CN", MBSTRING_UTF8,
                               reinterpret_cast<const unsigned char*>(name), -1, -1, 0);
    return certificate;
}

template<class Write> static std::string Pem(Write write) {
    SslHandle<BIO, &BIO_free> memory(BIO_new(BIO_s_mem()));
    write(memory.get());
    char* text;
    // The pointer leads into the BIO's own memory, so the text is copied into the result before
    // the handle frees it.
    long size = BIO_get_mem_data(memory.get(), &text);
    return {text, (std::size_t)size};
}

Certificates Certificates::Issue(const std::vector<std::string>& hosts) {
    SslKey authorityKey(EVP_EC_gen("P-256")), key(EVP_EC_gen("P-256"));
    Certificate issuer = NewCertificate("Local authority", authorityKey.get(), 1);
    // The authority is its own issuer, which makes it the root of the chain.
    X509_set_issuer_name(issuer.get(), X509_get_subject_name(issuer.get()));
    AddExtension(issuer.get(), NID_basic_constraints, "critical,CA:TRUE");
    X509_sign(issuer.get(), authorityKey.get(), EVP_sha256());

    Certificate certificate = NewCertificate("Local game server", key.get(), 2);
    // This must equal the authority's subject, or a client can't link the two certificates.
    X509_set_issuer_name(certificate.get(), X509_get_subject_name(issuer.get()));
    std::string names;
    // Hosts "*.a.test" and "b.test" become "DNS:*.a.test,DNS:b.test".
    for (auto& host : hosts) names += (names.empty() ? "DNS:" : ",DNS:") + host;
    AddExtension(certificate.get(), NID_subject_alt_name, names);
    X509_sign(certificate.get(), authorityKey.get(), EVP_sha256());

    // Without a cipher the key is written unencrypted, so reading it takes no password.
    auto writeKey = [&](BIO* out) { PEM_write_bio_PrivateKey(out, key.get(), nullptr, nullptr, 0, nullptr, nullptr); };
    return {.authority = Pem([&](BIO* out) { PEM_write_bio_X509(out, issuer.get()); }),
            .server = Pem([&](BIO* out) { PEM_write_bio_X509(out, certificate.get()); }),
            .serverKey = Pem(writeKey)};
}
