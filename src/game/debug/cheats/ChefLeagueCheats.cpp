/*
 * Shows the state of the event that follows the last level and lets a tester reach it, shift its
 * barrier, win a stage or use up its time. The label and most buttons keep the event that was
 * found when the rows were built and test it before use, since it can be replaced while they are
 * on show. SkipToEndOfContent looks it up afresh.
 */
#include "ChefLeagueCheats.h"

#include "LevelCheats.h"
#include "game/events/chefleague/QJEventService.h"
#include "game/framework/Refs.h"
#include "game/framework/time/TimeUtils.h"
#include "game/hub/MetaGameHandler.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/firsthour/FTUEController.h"
#include "packages/DebugMenuSystem/DebugRows.h"

static Ref<EndOfContentEvent> TheEvent() {
    auto events = Project().MetaGameHandler->TryGetFeature<QJEventService>();
    return events ? events->EndOfContent() : nullptr;
}

void ChefLeagueCheats::SkipToEndOfContent() {
    Ref<EndOfContentEvent> event = TheEvent();
    // A level in play blocks the jump, as does a missing event; then nothing at all is changed.
    if (!event || LevelCheats::PlayedLevel()) return;
    Project().FTUEController->SkipFTUE();
    Project().TutorialController->CompleteAllTutorials();
    // The level just past the barrier: a barrier of 500 leads to 501. The jump comes before the
    // event is begun.
    LevelCheats::JumpTo(event->GetBarrier() + 1);
    event->BeginForTesters();
}

void ChefLeagueCheats::AddControls(DebugRows& rows) {
    Ref<EndOfContentEvent> event = TheEvent();
    if (!event) return void(rows.AddLabel("There is no event after the last level."));
    rows.AddLiveLabel([event] {
        if (!event) return std::string("It was made anew.");
        return fmt::format("{}. Trophies: {}. Barrier: {}. It ends in {:.1f} hours.",
                           event->IsVisible()  ? "The player is in"
                           : event->IsActive() ? "It runs"
                                               : "It rests",
                           event->GetProgress(), event->GetBarrier(),
                           std::chrono::duration<double, std::ratio<3600>>(event->TimeToFinish()).count());
    });
    rows.AddButton("Skip to the end of content", SkipToEndOfContent);
    for (int by : {-20, 20})
        rows.AddButton(fmt::format("Barrier {:+}", by), [=] {
            if (event) event->ChangeBarrier(by);
        });
    rows.AddButton("Win a stage", [event] {
        if (event) event->LevelWon();
    });
    rows.AddButton("Skip to the end of the event", [event] {
        if (!event) return;
        // Whole seconds only, added to the offset already set: with 3600 set and 90.7 seconds
        // left, the new offset is 3690.
        const auto left = std::chrono::duration_cast<std::chrono::seconds>(event->TimeToFinish()).count();
        TimeUtils::SetDebugTimeOffset(TimeUtils::GetDebugTimeOffset() + left);
    });
}
