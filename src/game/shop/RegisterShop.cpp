#include "RegisterShop.h"

#include "game/shop/adverts/AdPopups.h"
#include "game/shop/adverts/TestAdvertPage.h"
#include "game/shop/dailyreward/ClocheRewardPopup.h"
#include "game/shop/dailyreward/DailyRewardWithAdClochePopup.h"
#include "game/shop/firstpurchase/FirstPurchaseBonusPopups.h"
#include "game/shop/firstpurchase/FirstPurchasePopupDecorator.h"
#include "game/shop/medallions/CrossPromoHUD.h"
#include "game/shop/medallions/ProductPlacementHUD.h"
#include "game/shop/offers/OfferContent.h"
#include "game/shop/payouts/InAppPurchasePopup.h"
#include "game/shop/payouts/PiggyBankBreakPopup.h"
#include "game/shop/payouts/PiggyBankPurchasePopup.h"
#include "game/shop/purchases/ShopPurchaseInfoPopup.h"
#include "game/shop/purchases/TestStoreSheet.h"
#include "game/shop/sales/LastChanceStarterBundlePopup.h"
#include "game/shop/sales/SalePopupView.h"
#include "game/shop/sales/SalesButton.h"
#include "game/shop/screen/ShopPopup.h"

void RegisterShop(Types& types) {
    types.Add<AdCachePopup>("Vantrel.Shop.AdCachePopup");
    types.Add<AdErrorPopup>("Vantrel.Shop.AdErrorPopup");
    types.Add<AdNoConnectionPopup>("Vantrel.Shop.AdNoConnectionPopup");
    types.Add<BundleItemView>("Vantrel.Shop.BundleItemView");
    types.Add<ClocheRewardPopup>("Vantrel.Shop.ClocheRewardPopup");
    types.Add<CrossPromoHUD>("Vantrel.Shop.CrossPromoHUD");
    types.Add<DailyRewardWithAdClochePopup>("Vantrel.Shop.DailyRewardWithAdClochePopup");
    types.Add<FirstPurchaseBonusPurchasedPopup>("Vantrel.Shop.FirstPurchaseBonusPurchasedPopup");
    types.Add<FirstPurchaseBonusStartPopup>("Vantrel.Shop.FirstPurchaseBonusStartPopup");
    types.Add<FirstPurchasePopupDecorator>("Vantrel.Shop.FirstPurchasePopupDecorator");
    types.Add<FirstPurchaseShopBannerView>("Vantrel.Shop.FirstPurchaseShopBannerView");
    types.Add<InAppPurchasePopup>("Vantrel.Shop.InAppPurchasePopup");
    types.Add<LastChanceStarterBundlePopup>("Vantrel.Shop.LastChanceStarterBundlePopup");
    types.Add<OfferContent>("Vantrel.Shop.OfferContent");
    types.Add<PiggyBankBreakPopup>("Vantrel.Shop.PiggyBankBreakPopup");
    types.Add<PiggyBankItemView>("Vantrel.Shop.PiggyBankItemView");
    types.Add<PiggyBankPurchasePopup>("Vantrel.Shop.PiggyBankPurchasePopup");
    types.Add<PreExtraPayout>("Vantrel.Shop.PreExtraPayout");
    types.Add<ProductPlacementHUD>("Vantrel.Shop.ProductPlacementHUD");
    types.Add<SaleItemContents>("Vantrel.Shop.SaleItemContents");
    types.Add<SaleItemView>("Vantrel.Shop.SaleItemView");
    types.Add<SalePopupView>("Vantrel.Shop.SalePopupView");
    types.Add<SalesButton>("Vantrel.Shop.SalesButton");
    types.Add<ShopItemView>("Vantrel.Shop.ShopItemView");
    types.Add<ShopLoadingPopup>("Vantrel.Shop.ShopLoadingPopup");
    types.Add<ShopPopup>("Vantrel.Shop.ShopPopup");
    types.Add<ShopPurchaseInfoPopup>("Vantrel.Shop.ShopPurchaseInfoPopup");
    types.Add<ShopView>("Vantrel.Shop.ShopView");
    types.Add<SpotlightPayout>("Vantrel.Shop.SpotlightPayout");
    types.Add<TestAdvertPage>("Vantrel.Shop.TestAdvertPage");
    types.Add<TestStoreSheet>("Vantrel.Shop.TestStoreSheet");
}
