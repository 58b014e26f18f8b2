// The collect shops: the player's stickers, and what was bought.
#include "game/events/collectshop/CollectShopEvent.h"
#include "game/framework/Refs.h"
#include "game/framework/text/LocalisationUtils.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class CollectShopDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<EventService> events = Project().EventService;
        bool isAny = false;
        for (const Ref<LiveEvent>& event : events ? events->GetAllEvents() : std::vector<Ref<LiveEvent>>())
            if (auto shop = event.As<CollectShopEvent>()) ShowShop(shop), isAny = true;
        if (!isAny) AddLabel("There is no collect shop. The page \"Events\" starts one.");
    }

    void ShowShop(Ref<CollectShopEvent> shop) {
        AddHeading(LocalisationUtils::GetLocalisedTextFromKey(shop->Text("CollectEventLabelRel")));
        AddLiveLabel([shop] {
            if (!shop) return std::string("It was dropped.");
            return fmt::format("{}\nSticker amount: {}\nBought: {} of {}", shop->CurrentState().Id,
                               shop->GetCurrentCurrency(), shop->NumberOfPurchasedItems(),
                               shop->GetShopItemPack().PackItems.size());
        });
        AddMultiStepItem("Stickers", shop->GetCurrentCurrency(), {1, 10, 100}, [shop](int step) {
            if (!shop) return 0;
            shop->ChangeCurrency(step);
            return shop->GetCurrentCurrency();
        });
        AddButton("As many as at the start", [this, shop] {
            if (shop) shop->ResetStickers();
            Refresh();
        });
        AddButton("Forget all but what was paid", [this, shop] {
            if (shop) shop->ResetPurchasedItems();
            Refresh();
        });
    }
};
DEBUG_PAGE(CollectShopDebugPage);
