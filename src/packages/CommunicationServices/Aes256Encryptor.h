#pragma once
#include "base/Base.h"

// Short texts that travel in addresses, encrypted for the game server.  The server decrypts them with the same key and
// vector: of each the first 32 and 16 bytes count, and a shorter one is filled up with zeros.
namespace Aes256Encryptor {
std::string Encrypt(std::string_view text, std::string_view key, std::string_view vector);  // as Base64
std::optional<std::string> Decrypt(std::string_view base64, std::string_view key, std::string_view vector);
}
