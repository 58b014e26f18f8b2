/*
 * Turns the price that the store has fetched for a product into text for the screen.
 */
#include "PriceText.h"

#include "IAPManager.h"
#include "game/framework/Refs.h"
#include "game/framework/text/LocalisationUtils.h"

std::string PriceTextOf(const std::string& purchaseId) {
    const IapProduct* product = Project().IAPManager->GetGameIapService().GetProduct(purchaseId);
    // Yen are written from the number: 120000000 micros are passed on as 120.
    if (product && product->isoCurrencyCode == "JPY")
        return "¥ " + LocalisationUtils::GetLocalisedDouble(double(product->priceInMicros) / 1e6);
    return product && !product->localizedPriceString.empty() ? product->localizedPriceString : "???";
}
