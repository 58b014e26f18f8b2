#pragma once
struct evp_md_ctx_st;

class Md5 {
public:
    Md5();
    ~Md5();
    Md5(const Md5&) = delete;
    void Add(std::string_view bytes);
    std::string Finish();  // 16 bytes

private:
    evp_md_ctx_st* context;
};

// AES-256 in CBC mode with ISO 10126 padding.  The key comes from a pass phrase and a salt by PBKDF2 with SHA-1.
class Cipher {
public:
    Cipher(std::string_view passPhrase, std::string_view salt, int iterations);

    static std::size_t EncryptedSize(std::size_t plainSize) { return plainSize / 16 * 16 + 16; }
    void Encrypt(std::string_view plain, char* encrypted) const;
    std::optional<std::string> Decrypt(std::string_view encrypted) const;  // nothing when it can't be

private:
    unsigned char key[32], vector[16];
};

std::string RandomBytes(std::size_t count);
