#pragma once
#include "base/Base.h"

// Looks at what the player has typed for others to read, before it goes anywhere: names, descriptions and messages.
class TypedText : public Tracked {
public:
    enum class Kind { PlayerName, ClanName, Description, Message };
    enum class Verdict { Accepted, WrongLength, Rude };
    struct Result {
        Verdict verdict;
        std::string text;  // without what does not belong there: line breaks, and emoji in a clan's name
    };
    Result Check(const std::string& typed, Kind kind) const;

    // Does it hold bad words or a phone number?  The word filter answers.
    std::function<bool(const std::string& text, Kind kind)> isRude = [](auto&, auto) { return false; };
};
