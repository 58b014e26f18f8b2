// The daily event: in levels, on the home page and for the mascot.
#include "EventControllerSteps.h"
#include "game/analytics/AnalyticsService.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/kitchen/recipes/PicturesOfRecipes.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/mascot/dialogue/DialogueProvider.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/progression/dailyevent/DailyEventUserProperties.h"
#include "game/progression/dailyevent/ProcessDailyEventCollectionFlow.h"

// Hands over functions rather than values, so each number is worked out when it is asked for. They
// hold a reference to the event, which therefore has to live as long as the mascot's conditions.
static void TellMascot(DialogueConditionsController& mascot, DailyEventController& event) {
    mascot.AddNumber("Event_Active", [&event] { return event.IsEventPlayable(); });
    // Drops to 0 when the event is not playable, so leftovers do not show: 12 collected count as
    // 12 while it can be played and as 0 afterwards.
    mascot.AddNumber("Event_Progress_Made",
                     [&event] { return event.IsEventPlayable() ? event.GetCollectedQuantity() : 0; });
    mascot.AddNumber("Event_Time_Remaining",
                     [&event] { return event.IsEventPlayable() ? event.GetTimeRemainingForCurrentEvent() : 0; });
    // The name is added before the handler that sets it to 1.
    mascot.AddEvent("New_Event_Has_Started_Since_Last_Session");
    event.OnEventStarted.Add(&mascot, [&mascot] { mascot.Set("New_Event_Has_Started_Since_Last_Session", 1); });
}

static void TellMascot(DialogueTexts& texts, DailyEventController& event) {
    texts.Add("ActiveEventName", [&event] {
        // There may be no current settings; the test keeps titleLocKey from being read through a
        // null pointer.
        const DailyEventSettings* today = event.GetCurrentEventSettings();
        return today ? LocalisationUtils::GetLocalisedTextFromKey(today->titleLocKey) : "";
    });
    texts.Add("XTimeRemaining", [&event] {
        // No playable event counts as zero seconds, and zero or less gives a plain "0" instead of
        // a formatted time: 90 seconds are formatted, 0 and -5 are not.
        const std::chrono::seconds left(event.IsEventPlayable() ? event.GetTimeRemainingForCurrentEvent() : 0);
        return left > 0s ? LocalisationUtils::GetLocalisedTimeFormat(left) : "0";
    });
}

STARTUP_STEP(AddDailyEventController) {
    auto& payouts = *RewardServices::Current().payouts;
    // One number for each day in the settings, in their order and with duplicates kept; no days
    // give an empty list.
    startup.Get<PicturesOfRecipes>().numbersOfDays = [] {
        std::vector<int> numbers;
        for (auto& day : Project().GlobalRemoteSettingsProvider->GetDataModelCopy<DailyEventSettingsModel>().eventData)
            numbers.push_back(day.recipeNumber);
        return numbers;
    };
    auto& dishes = startup.Make<RecipesDependencyLoader>(*Project().ContentSystem, "DailyEvent",
                                                         std::set{RecipeKind::DailyEvents});
    auto& event = AddEventController<DailyEventController>(
        startup, DailyEventController::Neighbours{.level = LevelServices::Current(),
                                                  .payouts = payouts,
                                                  .recipes = *Project().RecipeController,
                                                  .dishes = dishes});
    LevelServices::Current().createCollectedIcon =
        std::bind_front(&DailyEventController::TryCreateInGameCollectedIcon, &event);
    TellMascot(Project().DialogueProvider->Texts, event);
    TellMascot(startup.Get<DialogueConditionsController>(), event);
    startup.Get<AnalyticsService>().AddUserPropertyProvider(startup.Make<DailyEventUserProperties>(event));

    HomeServices& home = HomeServices::Current();
    // One ceremony plays three parts: the home's daily dish, a listener, and a partner of the
    // collection flow. It has to be the same object in all of them, so that what one part changes
    // the others see.
    auto& ceremony = startup.Make<DailyEventCeremony>(event, home, payouts);
    home.dailyDish = &ceremony;
    home.listeners.push_back(&ceremony);
    home.medallions.push_back({"Prefabs/UI/MainMenuSceneButtons/DailyEventHUD", HudColumnPosition::Left, 10});
    // Runs after this step has returned. event and ceremony are references, so [&] reaches the
    // objects that startup made; a local held by value would be gone by then.
    home.steps.Add(HomeFlowTypes::eProcessDailyEventCollectibles, [&](IHomeScreenContext& page) {
        return std::make_shared<ProcessDailyEventCollectionFlow>(event, ceremony, page.Find<DailyEventHUD>(),
                                                                 &page.PlayButtonObject());
    });
}
