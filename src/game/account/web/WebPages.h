#pragma once
#include "packages/ConnectivityService/ConnectivityService.h"

// Opens the game's pages in the player's browser.
class WebPages : public Tracked {
public:
    explicit WebPages(const ConnectivityService& connectivity) : connectivity(connectivity) {}
    bool Open(const std::string& address) const;  // false, and a popup, when there is no connection

private:
    const ConnectivityService& connectivity;
};
