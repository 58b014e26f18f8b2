// Encrypted files in memory, beside the same MD5, key derivation and AES called directly.
#include "packages/FileManagement/EncryptedFileSystem.h"

#include <benchmark/benchmark.h>
#include <openssl/evp.h>

namespace {
const EncryptedFileSystem files("", "a pass phrase");
const DateTime modified{638000000000000000};

template<bool encrypt> void Primitives(benchmark::State& state) {
    // Decryption takes whole blocks and gets one more, for the padding that encryption adds. A
    // size of 1000 gives 992 bytes to encrypt or 1008 to decrypt.
    std::vector<unsigned char> in(state.range(0) / 16 * 16 + (encrypt ? 0 : 16), 'x'), out(in.size() + 32);
    // The 48 derived bytes are the 32 of the AES-256 key followed by the 16 of the initialisation
    // vector. The first 8 bytes of the digest are the salt.
    unsigned char digest[16], key[48];
    int written;
    for (auto _ : state) {
        EVP_Digest(in.data(), in.size(), digest, nullptr, EVP_md5(), nullptr);
        PKCS5_PBKDF2_HMAC_SHA1("a pass phrase", 13, digest, 8, 1, sizeof key, key);
        EVP_CIPHER_CTX* context = EVP_CIPHER_CTX_new();
        EVP_CipherInit_ex(context, EVP_aes_256_cbc(), nullptr, key, key + 32, encrypt);
        EVP_CipherUpdate(context, out.data(), &written, in.data(), (int)in.size());
        EVP_CipherFinal_ex(context, out.data() + written, &written);
        EVP_CIPHER_CTX_free(context);
        benchmark::DoNotOptimize(out);
    }
    // Counts the size asked for, not the rounded one, so that the rates compare with those of
    // Encrypt and Decrypt.
    state.SetBytesProcessed(state.iterations() * state.range(0));
}

void Encrypt(benchmark::State& state) {
    std::string contents(state.range(0), 'x');
    for (auto _ : state) benchmark::DoNotOptimize(files.Encrypt(contents, modified));
    state.SetBytesProcessed(state.iterations() * contents.size());
}

void Decrypt(benchmark::State& state) {
    // Encrypted ahead of the loop, so that only Decrypt is timed.
    std::string stored = files.Encrypt(std::string(state.range(0), 'x'), modified);
    for (auto _ : state) benchmark::DoNotOptimize(files.Decrypt(stored, "file"));
    state.SetBytesProcessed(state.iterations() * state.range(0));
}
}
// Each direction is followed by its primitives at the same sizes; the difference is what the class
// itself costs.
BENCHMARK(Encrypt)->Arg(1000)->Arg(100'000)->Arg(1'000'000);
BENCHMARK(Primitives<true>)->Arg(1000)->Arg(100'000)->Arg(1'000'000);
BENCHMARK(Decrypt)->Arg(1000)->Arg(100'000)->Arg(1'000'000);
BENCHMARK(Primitives<false>)->Arg(1000)->Arg(100'000)->Arg(1'000'000);
