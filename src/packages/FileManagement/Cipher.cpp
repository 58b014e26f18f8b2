/*
 * Derives a key and a start vector from a pass phrase, and passes whole buffers through OpenSSL's
 * AES with them; MD5 digests and random bytes come from the same library. Encrypt and Decrypt each
 * set up a Run of their own, so a Cipher stays unchanged and can be used again. A result other
 * than 1 becomes an exception in Check.
 */
#include "Cipher.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

static constexpr std::size_t block = 16;

static void Check(int result) {
    if (result != 1) throw std::runtime_error("the cryptography library failed");
}
static auto* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

Md5::Md5() : context(EVP_MD_CTX_new()) {
    static EVP_MD* const algorithm = EVP_MD_fetch(nullptr, "MD5", nullptr);
    Check(EVP_DigestInit_ex(context, algorithm, nullptr));
}
Md5::~Md5() { EVP_MD_CTX_free(context); }
void Md5::Add(std::string_view bytes) { Check(EVP_DigestUpdate(context, bytes.data(), bytes.size())); }
// Ends the digest: after this the context takes no more bytes.
std::string Md5::Finish() {
    std::string digest(16, 0);
    Check(EVP_DigestFinal_ex(context, reinterpret_cast<unsigned char*>(digest.data()), nullptr));
    return digest;
}

std::string RandomBytes(std::size_t count) {
    std::string bytes(count, 0);
    Check(RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), (int)count));
    return bytes;
}

Cipher::Cipher(std::string_view passPhrase, std::string_view salt, int iterations) {
    // One derivation gives 48 bytes: the first 32 are the key, the other 16 the start vector. The
    // same phrase, salt and count therefore give both again.
    unsigned char derived[sizeof key + sizeof vector];
    Check(PKCS5_PBKDF2_HMAC_SHA1(passPhrase.data(), (int)passPhrase.size(), Bytes(salt), (int)salt.size(), iterations,
                                 sizeof derived, derived));
    std::copy_n(derived, sizeof key, key);
    std::copy_n(derived + sizeof key, sizeof vector, vector);
}

namespace {
struct Run {  // through the cipher, without any padding of the library's own
    EVP_CIPHER_CTX* context = EVP_CIPHER_CTX_new();
    unsigned char* out;

    Run(const unsigned char* key, const unsigned char* vector, char* out, bool encrypt)
        : out(reinterpret_cast<unsigned char*>(out)) {
        static EVP_CIPHER* const algorithm = EVP_CIPHER_fetch(nullptr, "AES-256-CBC", nullptr);
        Check(EVP_CipherInit_ex(context, algorithm, nullptr, key, vector, encrypt));
        // Encrypt brings its own padding and Decrypt strips it. The library's would add a block
        // for which EncryptedSize leaves no room.
        Check(EVP_CIPHER_CTX_set_padding(context, 0));
    }
    ~Run() { EVP_CIPHER_CTX_free(context); }

    void Add(std::string_view bytes) {
        static constexpr std::size_t most = 1 << 30;  // the library counts in int
        for (int written; !bytes.empty(); bytes.remove_prefix(std::min(most, bytes.size()))) {
            Check(EVP_CipherUpdate(context, out, &written, Bytes(bytes), (int)std::min(most, bytes.size())));
            // Moves by what was written, not by what was read: an incomplete block is held back
            // until the next Add fills it.
            out += written;
        }
    }
};
}

void Cipher::Encrypt(std::string_view plain, char* encrypted) const {
    // For 20 bytes, 20 % 16 is 4, so 12 random bytes follow, the last of them set to 12: 32 in
    // all. For 16 bytes a whole block follows, so there is always a last byte to tell the length.
    std::string padding = RandomBytes(block - plain.size() % block);
    padding.back() = (char)padding.size();
    Run run(key, vector, encrypted, true);
    run.Add(plain);
    run.Add(padding);
}

std::optional<std::string> Cipher::Decrypt(std::string_view encrypted) const {
    if (encrypted.empty() || encrypted.size() % block) return std::nullopt;
    std::string plain(encrypted.size(), 0);
    Run(key, vector, plain.data(), false).Add(encrypted);
    // Only the last byte can be checked, as the others are random. A wrong key may give 1 to 16
    // here by chance, so a result doesn't prove that the key was right.
    std::size_t padding = (unsigned char)plain.back();
    if (padding == 0 || padding > block) return std::nullopt;
    plain.resize(plain.size() - padding);
    return plain;
}
