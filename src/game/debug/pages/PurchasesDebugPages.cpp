// What the player has bought, and what is offered to him for it.
#include "game/debug/cheats/SaleCheats.h"
#include "game/framework/Refs.h"
#include "game/framework/time/TimeUtils.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/shop/catalogue/ShopSettingsModel.h"
#include "game/shop/firstpurchase/FirstTimePurchaseController.h"
#include "game/shop/purchases/IAPManager.h"
#include "game/shop/purchases/PurchaseHistoryTracker.h"
#include "game/shop/sales/SalesController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class IapPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<IAPManager> purchases = Project().IAPManager;
        if (!purchases) return void(AddLabel("There is no shop yet."));
        AddToggle("Grant each purchase twice", purchases->EnableDoublePurchase,
                  [=](bool isOn) { purchases->EnableDoublePurchase = isOn; });
        AddAverage(&purchases->History());
        const std::vector<PurchaseHistoryEntry>& all = purchases->History().GetAllPurchases();
        // The count and the list are those of the opening; a later purchase shows when the page is
        // opened again.
        AddHeading(all.empty() ? "No Purchase History" : fmt::format("Purchases: {}", all.size()));
        for (const PurchaseHistoryEntry& purchase : all) AddLabel(purchase.PurchaseHistoryID());
    }

    // The offers that suit a spender are chosen by it.
    void AddAverage(Ref<PurchaseHistoryTracker> history) {
        // Read once, so the label and the slider's first value use the same number of purchases.
        const int count = CountedPurchases();
        auto average = [=] { return history->GetAveragePurchaseValueOverLastTime(0, count); };
        AddLiveLabel([=] { return fmt::format("Average of last {} purchases: {:.2f}", count, average()); });
        // Starts at the present average. Its own handler does nothing, because the value counts
        // only when Override is pressed and reads it.
        auto dollars = AddSlider("In dollars", float(average()), 0, 100, [](float) {});
        AddButton("Override", [=] { history->DebugPurchaseHistory.debugAverage = dollars->value; });
        // Puts the whole debug record back to its defaults, not only the average that Override
        // sets.
        AddButton("Reset", [=] { history->DebugPurchaseHistory = {}; });
    }

    // Finds how many of the last purchases the shop's rules look at. The first selection with an
    // AveragePurchase rule decides and later ones are not read: with no rule, then 3, then 10, the
    // answer is 3. If none has such a rule, it is 5.
    static int CountedPurchases() {
        const auto shop = Project().GlobalRemoteSettingsProvider->GetDataModelCopy<ShopSettingsModel>();
        for (const CuratedShopViewConfig& selection : shop.curatedShopConfigurations)
            if (const auto& rule = selection.ValidationCriteria.AveragePurchase) return rule->NumberOfLastPurchases;
        return 5;
    }
};
DEBUG_PAGE(IapPage);

class PurchasingPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto offer = LevelServices::Current().metaGame->TryGetFeature<FirstTimePurchaseController>();
        if (!offer) return void(AddLabel("There is no offer for the first purchase."));
        AddLiveLabel([=] {
            // Empty when there is no time to tell; the text then ends after "on offer" or "not on
            // offer".
            const std::optional<int> seconds = offer->SecondsLeft();
            return fmt::format("{}: {}{}", offer->ItemId(), offer->CanDisplayOffer() ? "on offer" : "not on offer",
                               seconds ? fmt::format(", {} s left", *seconds) : "");
        });
        AddButton("Offer it anew", [=] { offer->DebugReset(/*setTo20sRemaining=*/false); });
        AddButton("Let it end in 20 s", [=] { offer->DebugReset(/*setTo20sRemaining=*/true); });
    }
};
DEBUG_PAGE(PurchasingPage);

class SaleValidationPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<SalesController> sales = LevelServices::Current().metaGame->TryGetFeature<SalesController>();
        // Without the controller, or without a targeted sale, the countdown is left out, but the
        // checks below are added all the same.
        if (sales)
            for (const SaleItem& sale : sales->AvailableSalesItems())
                if (sale.saleType == SaleType::eTargeted) {
                    // Copies the number, since the label is read long after the loop's reference
                    // to the sale has gone. One label is enough, so the loop stops at the first
                    // targeted sale.
                    AddLiveLabel([cooldown = sale.targetedSaleCooldown] { return CooldownText(cooldown); });
                    break;
                }
        AddSaleValidationChecks(*this);
    }
    // Adds the cooldown to the end of the player's last targeted sale and takes off the present
    // time. With an end of 1000 and a cooldown of 300, it tells 200 at time 1100, and 0 from 1300
    // on, as the result is held at zero.
    static std::string CooldownText(int cooldown) {
        const std::int64_t end = Project().Player->Model<PlayerBehaviour>()->LastTargetedSaleEndDate + cooldown;
        return fmt::format("Targeted Sale Cooldown ends in: {}",
                           std::max<std::int64_t>(end - TimeUtils::GetUtcNow(), 0));
    }
};
DEBUG_PAGE(SaleValidationPage);
