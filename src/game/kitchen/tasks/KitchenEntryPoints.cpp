/*
 * Leads other features into the kitchen and brings the player back afterwards.
 * TryOpenKitchenCustomization holds the conditions for entering, and OpenKitchenAt builds on it by
 * setting the popup queue aside and going to one look. The bonus and season classes are thin
 * adapters over the controller that end in OpenKitchenAt, then scroll back to the home page where
 * that is still needed.
 */
#include "KitchenEntryPoints.h"

#include "KitchenCashPopups.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/kitchen/IKitchenMode.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/pages/IMenuPager.h"
#include "game/menu/steps/StepWaits.h"

bool TryOpenKitchenCustomization(const std::string& context, int navigationIndex) {
    auto kitchen = KitchenCustomizationController::Find();
    auto home = HomeServices::Current().screen;
    auto tutorials = LevelServices::Current().tutorials;
    // The checks run from left to right, so the null tests have to stay ahead of the uses of mode
    // and home. A missing tutorials service does not block the way.
    if (!kitchen || !kitchen->mode || !home || (tutorials && tutorials->IsPlaying()) || kitchen->mode->PopupQueued()
        || home->Pager().FTUEActive || CurrentScene().PopupManager->CurrentPopup() || !kitchen->HasReachedUnlockLevel())
        return false;
    kitchen->mode->EnterExitCustomizationMode(navigationIndex, context, /*calledFromExitButton=*/false);
    return true;
}

void OpenKitchenAt(const std::string& optionId, const std::string& context, std::function<void()> onLeft) {
    auto kitchen = KitchenCustomizationController::Find();
    auto* look = kitchen ? kitchen->GetOptionData(optionId) : nullptr;
    // Without data for the look there is no slot to go to. The caller still gets its onLeft,
    // before the queue has been touched.
    if (!look) return onLeft();
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    popups->CacheCurrentPopupQueue();
    // Shared by both ways out: a refusal runs it at once, a successful entry when the player
    // leaves. The queue comes back before onLeft runs.
    auto resume = [popups, onLeft = std::move(onLeft)] {
        if (popups) popups->UseCachedPopupQueue();
        onLeft();
    };
    if (!TryOpenKitchenCustomization(context, kitchen->inScene.GetCategoryIndex(look->CustomizationCategory)))
        return resume();
    kitchen->mode->RegisterFlowExitAction(resume);
    kitchen->mode->GoToKitchenFromTaskUnlock(look->CustomizationCategory, optionId);
}

void OpenKitchenSetsHub(const std::string& themeId) {
    auto kitchen = KitchenCustomizationController::Find();
    auto home = HomeServices::Current().screen;
    auto tutorials = LevelServices::Current().tutorials;
    if (!kitchen || !home) return;
    // One completed set is enough for the hub. While the pager scrolls, the press is dropped
    // without a popup.
    if (!kitchen->GetCompletedSetIds().empty()) {
        if (kitchen->mode && !home->Pager().ScrollActive()) kitchen->mode->KitchenSetsHubButtonPressed(themeId);
    } else if (!tutorials || !tutorials->IsPlaying())
        CurrentScene().PopupManager->Open<CustomizationLockedCategoryPopup>();
}

// The way out of the kitchen leads to the page of the kitchens, but home has more to show.
static void ReturnToHomePage() {
    auto home = HomeServices::Current().screen;
    if (home && !home->BootFlowCompleted())
        home->Pager().AutoScrollToTab(TabIconType::Home, /*force=*/true, IMenuPager::usualTimeScale, /*panning=*/false);
}

static bool IsKnownAndLocked(const KitchenCustomizationController& kitchen, const std::string& option) {
    // An option without a model counts as not locked, so false does not prove that the player owns
    // it.
    return kitchen.GetOptionModel(option) && !kitchen.HasOptionUnlocked(option);
}

// ---- The first purchase ----

std::string BonusKitchen::NameOf(const std::string& option) const {
    auto* look = kitchen.GetOptionData(option);
    return look ? look->OptionName : "";
}

bool BonusKitchen::IsLocked(const std::string& option) const { return IsKnownAndLocked(kitchen, option); }

void BonusKitchen::UnlockOption(const std::string& option) { kitchen.UnlockOption(option); }

void BonusKitchen::OpenAt(const std::string& option) {
    OpenKitchenAt(option, "FirstTimePurchaseController.OpenKitchenCustomization", &ReturnToHomePage);
}

// ---- Seasons ----

int SeasonalKitchen::SeasonalOptionsUnlockLevel() const { return kitchen.SeasonalOptionsUnlockLevel(); }

bool SeasonalKitchen::IsLocked(const std::string& option) const { return IsKnownAndLocked(kitchen, option); }

Task<> SeasonalKitchen::GiveSeasonalOptions(std::vector<std::string> optionIds) {
    bool letsGo = false;
    // The options are unlocked in the same callback that creates the popup, so they belong to the
    // player whatever the answer is.
    co_await Announce([&] {
        for (const std::string& option : optionIds) kitchen.UnlockOption(option);
        auto popup = LoadScreen<CustomizationNewSeasonalOptionsPopup>(CustomizationNewSeasonalOptionsPopup::PopupPath);
        // The answer is copied out when closing begins, so the popup is not needed afterwards.
        // letsGo lives in this coroutine's frame, which lasts across the await.
        popup->OnPopupClosingBegins.Add(popup.Get(), [&letsGo, popup] { letsGo = popup->HasPressedLetsGo(); });
        return popup;
    });
    if (!letsGo) co_return;
    // Only the first option is shown; of three, the other two are just unlocked. No onLeft is
    // passed, as the loop below waits for the mode to end before the return home.
    OpenKitchenAt(optionIds.front(), "New Seasonal Options");
    while (kitchen.mode && kitchen.mode->Mode() != CustomizationMode::eNone) co_await NextFrame();
    ReturnToHomePage();
}
