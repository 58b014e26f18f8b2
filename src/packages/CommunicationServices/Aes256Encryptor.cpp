/*
 * Encrypts and decrypts with AES-256 in CBC mode through OpenSSL, with the encrypted bytes written
 * as Base64. Both directions share Run, which returns nothing on failure: Encrypt turns that into
 * an exception, while Decrypt passes it on, as it does for malformed Base64.
 */
#include "Aes256Encryptor.h"

#include "base/Base64.h"

#include <openssl/evp.h>

static std::optional<std::string> Run(bool encrypts, std::string_view text, std::string_view key,
                                      std::string_view vector) {
    // OpenSSL reads 32 and 16 bytes without asking for a length, so the buffers must have exactly
    // these sizes.
    std::string fullKey(key.substr(0, 32)), fullVector(vector.substr(0, 16));
    fullKey.resize(32);
    fullVector.resize(16);
    auto bytes = [](auto& buffer) { return (unsigned char*)buffer.data(); };
    std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes: 5 become 16, and 16 become 32. The room also suffices for
    // decrypting.
    std::string result(text.size() + 16, 0);
    int written = 0, last = 0;
    // The last step writes behind what is `written`. In decrypting it fails when the padding is
    // wrong.
    bool isDone =
        EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, bytes(fullKey), bytes(fullVector), encrypts) == 1
        && EVP_CipherUpdate(context.get(), bytes(result), &written, bytes(text), int(text.size())) == 1
        && EVP_CipherFinal_ex(context.get(), bytes(result) + written, &last) == 1;
    if (!isDone) return {};
    result.resize(written + last);
    return result;
}

std::string Aes256Encryptor::Encrypt(std::string_view text, std::string_view key, std::string_view vector) {
    auto encrypted = Run(true, text, key, vector);
    if (!encrypted) throw std::runtime_error("the cryptography library failed");
    return ToBase64(*encrypted);
}

std::optional<std::string> Aes256Encryptor::Decrypt(std::string_view base64, std::string_view key,
                                                    std::string_view vector) {
    auto encrypted = FromBase64(base64);
    return encrypted ? Run(false, *encrypted, key, vector) : std::nullopt;
}
