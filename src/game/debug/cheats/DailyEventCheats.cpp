/*
 * Shows the daily event's progress and lets a tester add to it, take from it or reset it. Whether
 * the event exists and is active is decided once, when the rows are built; after that the live
 * label reads the event anew and the buttons act on the same object.
 */
#include "DailyEventCheats.h"

#include "game/framework/Refs.h"
#include "game/level/LevelServices.h"
#include "game/progression/dailyevent/DailyEventController.h"
#include "packages/DebugMenuSystem/DebugRows.h"

static std::string Describe(const DailyEventController& event) {
    const DailyEventSettings* today = event.GetCurrentEventSettings();
    if (!today) return "There is no dish for today.";
    // The stage is the completion in whole percent divided by 20 without remainder: a ratio of 0.5
    // gives 50 / 20 = 2, and a full one gives 5.
    return fmt::format("Progress: {}/{}\nStage: {}\n{}, ends in {} s{}{}", event.GetCollectedQuantity(),
                       today->collectibleQuantity, int(event.GetCompletionRatio() * 100) / 20,
                       std::string(ToJson(today->collectibleType)), event.GetTimeRemainingForCurrentEvent(),
                       event.IsEventPlayable() ? "" : ", not playable", event.IsEventCompleted() ? ", served" : "");
}

void AddDailyEventControls(DebugRows& rows) {
    auto event = LevelServices::Current().metaGame->TryGetFeature<DailyEventController>();
    if (!event || !event->IsActive()) return void(rows.AddLabel("The daily event comes with a later level."));
    rows.AddLiveLabel([=] { return Describe(*event); });
    for (int progress : {1, 3, 5}) {
        // Taking away goes through AddProgress too, with a negative amount.
        rows.AddButton(fmt::format("-{} progress", progress), [=] { event->AddProgress(-progress); });
        rows.AddButton(fmt::format("+{} progress", progress), [=] { event->AddProgress(progress); });
    }
    rows.AddButton("Reset", [=] { event->ForceResetEvent(); });
}
