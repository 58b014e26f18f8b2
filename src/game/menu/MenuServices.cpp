/*
 * Reaches the menu's optional slots on behalf of callers, who then need no null checks of their
 * own.
 */
#include "MenuServices.h"

#include "HomeServices.h"
#include "game/framework/Refs.h"

MenuServices& MenuServices::Current() { return *Project().MenuServices; }

Ref<IHomeScreenContext> MenuServices::HomeScreen() const { return home ? home->screen : nullptr; }

void MenuServices::OpenShop(const std::string& openingContext, const std::string& contextPrefix) const {
    if (shop) shop->OpenWithContext(openingContext, contextPrefix);
}

bool MenuServices::RequestAdIfAvailable(const std::string& placement, const std::string& context) const {
    // IsAdAvailable is also false when the ads slot is empty, so `ads` can be dereferenced below.
    if (!IsAdAvailable(placement)) return false;
    ads->RequestAd(placement, context);
    return true;
}
