#include "MenuServices.h"

#include "game/framework/Refs.h"

MenuServices& MenuServices::Current() { return *Project().MenuServices; }

void MenuServices::OpenShop(const std::string& openingContext, const std::string& contextPrefix) const {
    if (shop) shop->OpenWithContext(openingContext, contextPrefix);
}
