#pragma once
#include "base/TextFormat.h"

// Where labels find the words of their keys.
struct Words {
    // The words of a key, in the player's language, with the parameters in their places.  What is no key comes back as
    // it is.
    std::function<std::string(const std::string& key, const TextParameters& parameters)> find;
    int version = 0;  // one more whenever the words of any key may have changed: labels then ask anew
};
