#include "RegisterShop.h"

#include "game/shop/payouts/InAppPurchasePopup.h"
#include "game/shop/payouts/PiggyBankBreakPopup.h"
#include "game/shop/payouts/PiggyBankPurchasePopup.h"
#include "game/shop/purchases/ShopPurchaseInfoPopup.h"
#include "game/shop/purchases/TestStoreSheet.h"
#include "game/shop/screen/ShopPopup.h"

void RegisterShop(Types& types) {
    types.Add<BundleItemView>("Vantrel.Shop.BundleItemView");
    types.Add<FirstPurchaseShopBannerView>("Vantrel.Shop.FirstPurchaseShopBannerView");
    types.Add<InAppPurchasePopup>("Vantrel.Shop.InAppPurchasePopup");
    types.Add<PiggyBankBreakPopup>("Vantrel.Shop.PiggyBankBreakPopup");
    types.Add<PiggyBankItemView>("Vantrel.Shop.PiggyBankItemView");
    types.Add<PiggyBankPurchasePopup>("Vantrel.Shop.PiggyBankPurchasePopup");
    types.Add<SaleItemView>("Vantrel.Shop.SaleItemView");
    types.Add<ShopItemView>("Vantrel.Shop.ShopItemView");
    types.Add<ShopLoadingPopup>("Vantrel.Shop.ShopLoadingPopup");
    types.Add<ShopPopup>("Vantrel.Shop.ShopPopup");
    types.Add<ShopPurchaseInfoPopup>("Vantrel.Shop.ShopPurchaseInfoPopup");
    types.Add<ShopView>("Vantrel.Shop.ShopView");
    types.Add<SpotlightPayout>("Vantrel.Shop.SpotlightPayout");
    types.Add<TestStoreSheet>("Vantrel.Shop.TestStoreSheet");
}
