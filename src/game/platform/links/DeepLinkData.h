#pragma once
#include "base/Base.h"

// A link into the game: "brevlin://?deeplinkId=sale&sale_type=eTargeted".  It is outside input.  Whatever is no such
// address has no parameters.
struct DeepLinkData {
    static constexpr std::size_t longest = 2048;  // bytes; a longer one counts as malformed
    static DeepLinkData ParseUri(std::string text);

    std::string RawString;
    std::map<std::string, std::string> Parameters;   // by their names in lower case
    std::string Get(const std::string& name) const;  // in any case; "" where there is none
};
