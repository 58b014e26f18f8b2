#include "Base64.h"

#include <openssl/evp.h>

std::string ToBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4, 0);
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(bytes.data()),
                    int(bytes.size()));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    // The library accepts padding in the middle, and counts what it stands for as bytes.
    std::string_view digits = text.substr(0, text.find_last_not_of('=') + 1);
    std::size_t padding = text.size() - digits.size();
    constexpr std::string_view alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    if (text.size() % 4 != 0 || padding > 2 || digits.find_first_not_of(alphabet) != digits.npos) return std::nullopt;
    std::string bytes(text.size() / 4 * 3, 0);
    if (text.empty()) return bytes;
    EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()), reinterpret_cast<const unsigned char*>(text.data()),
                    int(text.size()));
    bytes.resize(bytes.size() - padding);
    return bytes;
}
