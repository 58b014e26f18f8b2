#pragma once
// Emoji in texts.  They are shown as inline pictures, called by their characters: "emoji-1f469-200d-1f373".
#include <map>
#include <string>
#include <string_view>

struct Picture;

// The length of the emoji that a text begins with, with all that belongs to it: a skin colour, the rest of a family,
// the second letter of a flag.  0: it begins with something else.
std::size_t EmojiLength(std::string_view text);

// Its picture, or the one without the skin colours, or that of its first part; null when there is none at all.
const Picture* FindEmoji(std::string_view emoji,
                         const std::function<const Picture*(const std::string& name)>& pictures);

std::string WithoutEmoji(std::string_view text);
std::map<std::size_t, std::size_t> EmojiPositions(std::string_view text);  // the length of each by its start, in bytes
