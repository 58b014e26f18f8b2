#pragma once
#include "base/TextFormat.h"

// Where labels look up the localised text of a key.
struct Words {
    // The text in the player's language, with its placeholders filled.  A text that is not a key is returned unchanged.
    std::function<std::string(const std::string& key, const TextParameters& parameters)> find;
    int version = 0;  // incremented whenever any text may have changed, so that labels look theirs up again
};
