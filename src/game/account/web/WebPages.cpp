#include "WebPages.h"

#include "NoConnectionPopup.h"
#include "engine/Engine.h"
#include "packages/CommunicationServices/Http/Url.h"

bool WebPages::Open(const std::string& address) const {
    if (!connectivity.ConnectionStatus()) {
        NoConnectionPopup::Show("Info[GDPR_NoConnection_Description]");
        return false;
    }
    return Engine::Current().OpenAddress(ForBrowser(address));
}

// A browser does not know the hosts of a server on this machine, and would not trust its certificate.
std::string WebPages::ForBrowser(const std::string& address) const {
    auto host = network.hosts.find(Url(address).host);
    return host == network.hosts.end() ? address
                                       : Replaced(address, "https://" + host->first, "http://" + host->second);
}
