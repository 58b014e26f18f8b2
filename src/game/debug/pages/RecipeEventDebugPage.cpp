// The recipe challenge: the stars of its dish, and the time at which the kitchen serves another.
#include "game/framework/Refs.h"
#include "game/framework/time/TimeUtils.h"
#include "game/level/LevelServices.h"
#include "game/progression/recipechallenge/RecipeEventPopup.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class RecipeEventDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto event = LevelServices::Current().metaGame->TryGetFeature<RecipeEventController>();
        // Read once for the star buttons, which all give to this dish. The label below asks for
        // the dish each time.
        const std::string dish = event->DishToCook();
        AddLiveLabel([=] {
            return fmt::format("{} from level {}\n{}: {} of {} stars{}", event->IsActive() ? "Active" : "Not active",
                               event->UnlockLevel(), event->DishToCook(), event->GetStarsForDish(event->DishToCook()),
                               event->GetStarsMaxCountForDish(event->DishToCook()),
                               event->IsWon(event->DishToCook()) ? ", won" : "");
        });
        AddButton("Activate until the next start", [=] { event->ForceActive(); });
        AddButton("Give 1 star", [=] { event->GiveStars(dish, 1); });
        // The maximum is asked for at the press, not at the opening.
        AddButton("Give all stars", [=] { event->GiveStars(dish, event->GetStarsMaxCountForDish(dish)); });
        AddButton("Give the stars of an advert", [=] { event->GiveAdStars(dish); });
        AddButton("Serve the next dish", [] {
            // Moves the game's debug clock just past the change of dish: with an offset of 0 and
            // 3600 to go, it becomes 3601. It adds to the present offset, so earlier skips are
            // kept.
            TimeUtils::SetDebugTimeOffset(TimeUtils::GetDebugTimeOffset() + 1
                                          + MainMenu().FeaturedDishController->GetTimeUntilNextDish());
        });
        // Left out in scenes that have no popup manager when the page opens.
        if (CurrentScene().PopupManager)
            AddButton("Open the popup", [] {
                // The menu goes first, so that it does not stand over the popup.
                CloseDebugMenu();
                RecipeEventPopup::Open("DEBUG");
            });
    }
};
DEBUG_PAGE(RecipeEventDebugPage);
