/*
 * Ties the shop's C++ types to fixed text names in a single call. Views, popups and HUDs go into
 * the `Types` object handed in, while settings models and save models go through the free
 * functions AddSettingsModel and AddSaveModel, which are given no registry here. The lines form a
 * flat list without branches, and no line uses the result of another. Code that works with the
 * models, such as AdsPlacementService and AdsFlow, asks for them by C++ type and not by these
 * strings.
 */
#include "RegisterShop.h"

#include "game/save/SaveModels.h"
#include "game/settings/SettingsModels.h"
#include "game/shop/adverts/AdPopups.h"
#include "game/shop/adverts/AdsDataModel.h"
#include "game/shop/adverts/AdsInterstitialDataModel.h"
#include "game/shop/adverts/AdvertsInterstitialSettingsModel.h"
#include "game/shop/adverts/AdvertsSettingsModel.h"
#include "game/shop/adverts/InterstitialABTestModel.h"
#include "game/shop/adverts/TestAdvertPage.h"
#include "game/shop/catalogue/ShopSettingsModel.h"
#include "game/shop/dailyreward/ClocheRewardPopup.h"
#include "game/shop/dailyreward/DailyRewardModel.h"
#include "game/shop/dailyreward/DailyRewardWithAdClochePopup.h"
#include "game/shop/firstpurchase/FirstPurchaseBonusDataModel.h"
#include "game/shop/firstpurchase/FirstPurchaseBonusPopups.h"
#include "game/shop/firstpurchase/FirstPurchaseBonusSettingsModel.h"
#include "game/shop/firstpurchase/FirstPurchasePopupDecorator.h"
#include "game/shop/medallions/CrossPromoHUD.h"
#include "game/shop/medallions/ProductPlacementHUD.h"
#include "game/shop/offers/OfferContent.h"
#include "game/shop/offers/OffersSettingsModel.h"
#include "game/shop/payouts/InAppPurchasePopup.h"
#include "game/shop/purchases/PurchaseHistoryModel.h"
#include "game/shop/purchases/ShopPurchaseInfoPopup.h"
#include "game/shop/purchases/TestStoreSheet.h"
#include "game/shop/sales/LastChanceStarterBundlePopup.h"
#include "game/shop/sales/SalePopupView.h"
#include "game/shop/sales/SalesButton.h"
#include "game/shop/sales/SalesDataModel.h"
#include "game/shop/sales/SalesSettingsModel.h"
#include "game/shop/sales/StarterBundleSettingsModel.h"
#include "game/shop/screen/ShopPopup.h"
#include "game/shop/screen/ShopTab.h"

void RegisterShop(Types& types) {
    // The name is a separate literal, so renaming a class leaves its text name as it was, and a
    // typing slip in the text still compiles. The includes do not match these lines one to one,
    // because a header can hold several classes: AdCachePopup, AdErrorPopup, AdNoConnectionPopup
    // and RequestingAdPopup all come from AdPopups.h.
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
    types.Add<PiggyBankItemView>("Vantrel.Shop.PiggyBankItemView");
    types.Add<PreExtraPayout>("Vantrel.Shop.PreExtraPayout");
    types.Add<ProductPlacementHUD>("Vantrel.Shop.ProductPlacementHUD");
    types.Add<RequestingAdPopup>("Vantrel.Shop.RequestingAdPopup");
    types.Add<SaleItemContents>("Vantrel.Shop.SaleItemContents");
    types.Add<SaleItemView>("Vantrel.Shop.SaleItemView");
    types.Add<SalePopupView>("Vantrel.Shop.SalePopupView");
    types.Add<SalesButton>("Vantrel.Shop.SalesButton");
    types.Add<ShopItemView>("Vantrel.Shop.ShopItemView");
    types.Add<ShopLoadingPopup>("Vantrel.Shop.ShopLoadingPopup");
    types.Add<ShopPopup>("Vantrel.Shop.ShopPopup");
    types.Add<ShopPurchaseInfoPopup>("Vantrel.Shop.ShopPurchaseInfoPopup");
    types.Add<ShopTab>("Vantrel.Shop.ShopTab");
    types.Add<ShopView>("Vantrel.Shop.ShopView");
    types.Add<SpotlightPayout>("Vantrel.Shop.SpotlightPayout");
    types.Add<TestAdvertPage>("Vantrel.Shop.TestAdvertPage");
    types.Add<TestStoreSheet>("Vantrel.Shop.TestStoreSheet");

    // Settings models carry the prefix "Vantrel." without the "Shop." of the views above. This
    // string is also not the settings key: AdvertsInterstitialSettingsModel declares its own
    // `key`, so changing one leaves the other alone.
    AddSettingsModel<AdvertsInterstitialSettingsModel>("Vantrel.AdvertsInterstitialSettingsModel");
    AddSettingsModel<AdvertsSettingsModel>("Vantrel.AdvertsSettingsModel");
    AddSettingsModel<FirstPurchaseBonusSettingsModel>("Vantrel.FirstPurchaseBonusSettingsModel");
    AddSettingsModel<InterstitialABTestModel>("Vantrel.InterstitialABTestModel");
    AddSettingsModel<OffersSettingsModel>("Vantrel.OffersSettingsModel");
    AddSettingsModel<SalesSettingsModel>("Vantrel.SalesSettingsModel");
    AddSettingsModel<ShopSettingsModel>("Vantrel.ShopSettingsModel");
    AddSettingsModel<StarterBundleSettingsModel>("Vantrel.StarterBundleSettingsModel");
    // The two ad save models sit under "Vantrel.Core.Ads.", unlike the save models after them, so
    // a name cannot be derived from the class or its folder. Copy the whole string when moving a
    // line.
    AddSaveModel<AdsDataModel>("Vantrel.Core.Ads.AdsDataModel");
    AddSaveModel<AdsInterstitialDataModel>("Vantrel.Core.Ads.AdsInterstitialDataModel");
    AddSaveModel<DailyRewardModel>("Vantrel.DailyRewardModel");
    // The number is chosen for each model: 1 here and for PurchaseHistoryModel, 2 for
    // SalesDataModel. The other save models pass none.
    AddSaveModel<FirstPurchaseBonusDataModel>("Vantrel.FirstPurchaseBonusDataModel", 1);
    AddSaveModel<PurchaseHistoryModel>("Vantrel.PurchaseHistoryModel", 1);
    AddSaveModel<SalesDataModel>("Vantrel.SalesDataModel", 2);
}
