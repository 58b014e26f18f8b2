#pragma once
// Base64 with the standard alphabet and padding (RFC 4648).
#include <optional>
#include <string>
#include <string_view>

std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);  // nothing for any other text, white space included
