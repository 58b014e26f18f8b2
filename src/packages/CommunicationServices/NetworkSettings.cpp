/*
 * Swaps the https origin of a mapped host for its place over plain HTTP; other addresses come back
 * unchanged.
 */
#include "NetworkSettings.h"

#include "packages/CommunicationServices/Http/Url.h"

std::string NetworkSettings::ForBrowser(const std::string& address) const try {
    auto host = hosts.find(Url(address).host);
    return host == hosts.end() ? address : Replaced(address, "https://" + host->first, "http://" + host->second);
} catch (const UrlError&) { return address; }  // such as a letter to somebody
