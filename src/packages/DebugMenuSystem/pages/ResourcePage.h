#pragma once
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Counts what the engine has loaded, and the memory in use.
class ResourcePage : public DebugMenuPage {
public:
    static std::string MemoryText(std::uint64_t bytes);  // whole units, of which there are at most 1024: "12 MB"

private:
    void OnPageOpened() override;
};
