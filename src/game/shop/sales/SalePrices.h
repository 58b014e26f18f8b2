#pragma once
#include "game/settings/records/SaleItem.h"
#include "packages/iap/IStore.h"

// A sale either costs less than usual, or gives more for the usual price.
bool GivesMoreForThePrice(const SaleItem& sale);

// What a payout was before the sale added its extra.
int QuantityBeforeExtra(int quantity, int salePercentage);

// The price before a discount, in whole cents or yen, written as the store writes the one after it: "€5.32".  None
// where there is no number to replace, or nothing is left of the price.
std::optional<std::string> PriceBeforeDiscount(const IapProduct& product, int percentage);
