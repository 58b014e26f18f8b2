#pragma once
#include "packages/CommunicationServices/NetworkSettings.h"
#include "packages/ConnectivityService/ConnectivityService.h"

// Opens the game's pages in the player's browser.
class WebPages : public Tracked {
public:
    WebPages(const ConnectivityService& connectivity, NetworkSettings network)
        : connectivity(connectivity),
          network(std::move(network)) {}

    bool Open(const std::string& address) const;  // false, and a popup, when there is no connection

private:
    std::string ForBrowser(const std::string& address) const;
    const ConnectivityService& connectivity;
    const NetworkSettings network;
};
