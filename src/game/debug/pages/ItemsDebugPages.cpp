// The cheats for gifts and time-limited items.
#include "game/economy/lives/GiftController.h"
#include "game/economy/lives/PlayerLivesController.h"
#include "game/economy/lives/UnlimitedResourcesHelper.h"
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/framework/Refs.h"
#include "game/framework/text/LocalizationManager.h"
#include "game/menu/MenuServices.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Gives and claims gifts on one page, and lengthens or resets the time-limited items on the other.
// The gifts go through the GiftController, the items through UnlimitedResourcesHelper and the
// player's inventory. Live labels ask for the count or the time left themselves, so no button has
// to refresh its page.
class GiftDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<GiftController> gifts = MenuServices::Current().gifts.As<GiftController>();
        AddLiveLabel([=] { return fmt::format("Gifts in the inbox: {}", gifts->GiftCount()); });
        AddButton("Add mock gift", [=] {
            gifts->GiveGiftsWithUniqueId("Info[Inbox_XPLevelUp]", {"Heart", 1}, RewardType::eAny);
            // The save is asked for after the gift is given, so that the gift can be part of it.
            Project().Player->RequestWriteProgressSaveDataToExternal("Inbox");
        });
        AddButton("Claim all gifts", [=] { gifts->ClaimAllGifts(); });
    }
};
DEBUG_PAGE(GiftDebugPage);

class UnlimitedResourcesDebugPage : public DebugMenuPage {
    static IPlayerInventory& Inventory() { return Project().Player->Inventory; }

    static std::string TimeLeft(const std::string& item) {
        const Duration left = UnlimitedResourcesHelper::GetInfiniteResourceTimeRemaining(Inventory(), item);
        // Anything under a second counts as run out, so 999 ms already reads as inactive.
        if (left < 1s) return "Inactive";
        return "Time Left: " + LocalizationManager::LocalizeTimeSpan(left, TimeFormatType::MixedVariable);
    }

    void AddItem(const std::string& item) {
        // The id serves as the heading for all items but the infinite lives.
        AddHeading(item == ItemCurrencyId::InfiniteLives ? "Infinite Lives" : item);
        AddLiveLabel([=] { return TimeLeft(item); });
        BeginRow();
        // The amounts are in seconds, so a day is 24 * 3600 = 86400.
        for (auto [caption, seconds] : {std::pair{"+1 min", 60}, {"+1 hour", 3600}, {"+1 day", 86400}})
            AddButton(caption, [=] { UnlimitedResourcesHelper::AddInfiniteResource(Inventory(), item, seconds); });
        AddButton("Reset", [=] { UnlimitedResourcesHelper::ResetInfiniteResource(Inventory(), item); });
    }

    void OnPageOpened() override {
        AddButton("Reset all", [] {
            for (const char* item : ItemCurrencyId::AllTimeLimitedItems)
                UnlimitedResourcesHelper::ResetInfiniteResource(Inventory(), item);
        });
        for (const char* item : ItemCurrencyId::AllTimeLimitedItems) AddItem(item);
    }
};
DEBUG_PAGE(UnlimitedResourcesDebugPage);
