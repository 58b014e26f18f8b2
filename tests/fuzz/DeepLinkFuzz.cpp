// Links that anybody may hand to the game.
#include "game/platform/links/DeepLinkData.h"

#include <cstdlib>

// Parses the input as a link and aborts unless each parameter has a name, is found again by it and
// is no longer than the input, and RawString equals the input.
extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    const DeepLinkData link = DeepLinkData::ParseUri({data, size});
    for (auto& [name, value] : link.Parameters)
        if (name.empty() || name.size() + value.size() > size || link.Get(name) != value) std::abort();
    if (link.RawString != std::string_view(data, size)) std::abort();
    return 0;
}
