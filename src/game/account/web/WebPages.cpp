/*
 * Passes an address to the engine when there is a network, and returns what the engine answers.
 */
#include "WebPages.h"

#include "NoConnectionPopup.h"
#include "engine/Engine.h"

bool WebPages::Open(const std::string& address) const {
    if (!connectivity.HasNetwork()) {
        NoConnectionPopup::Open("Info[GDPR_NoConnection_Description]");
        return false;
    }
    return Engine::Current().OpenAddress(address);
}
