#pragma once
#include <string_view>

// The longest beginning of a text that has at most so many bytes and ends with a whole character, as people count them:
// accents, skin colours and the other parts of an emoji belong to it.
std::string_view PrefixInBytes(std::string_view text, std::size_t bytes);
