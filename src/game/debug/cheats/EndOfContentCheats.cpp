/*
 * Adds rows that watch and steer the event after the last level. The event is looked up once, as
 * the rows are built, and the callbacks share that Ref, testing it at each use because they
 * outlive this call. Without an event, a single label takes the place of the controls.
 */
#include "EndOfContentCheats.h"

#include "TestUtils.h"
#include "game/events/endofcontent/QJEventService.h"
#include "game/framework/Refs.h"
#include "game/framework/time/TimeUtils.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "packages/DebugMenuSystem/DebugRows.h"

// Visibility is tested before activity, so an event that is both reads as the player being in. The
// time is in fractional hours: 5400 seconds read 1.5.
static std::string Describe(const EndOfContentEvent& event) {
    return fmt::format("{}, {:.1f} hours left\nTrophies collected: {}\nCurrent content barrier: {}",
                       event.IsVisible()  ? "The player is in"
                       : event.IsActive() ? "It runs"
                                          : "It rests",
                       std::chrono::duration<double, std::ratio<3600>>(event.TimeToFinish()).count(),
                       event.GetProgress(), event.GetBarrier());
}

void EndOfContentCheats::AddControls(DebugRows& rows) {
    auto events = LevelServices::Current().metaGame->TryGetFeature<QJEventService>();
    Ref<EndOfContentEvent> event = events ? events->EndOfContent() : nullptr;
    if (!event) return void(rows.AddLabel("There is no event after the last level."));
    rows.AddHeading("VIP League Event");
    rows.AddLiveLabel([event] { return event ? Describe(*event) : "It was made anew."; });
    for (int by : {-20, 20})
        rows.AddButton(fmt::format("Barrier {:+}", by), [=] {
            if (event) event->ChangeBarrier(by);
        });
    rows.AddButton("Win a stage", [event] {
        if (event) event->LevelWon();
    });
    rows.AddButton("Skip to end of event", [event] {
        if (!event) return;
        // The time left is added to the offset already set, so earlier jumps are kept: with 600
        // seconds set and 90 left, it becomes 690.
        const auto left = std::chrono::duration_cast<std::chrono::seconds>(event->TimeToFinish()).count();
        TimeUtils::SetDebugTimeOffset(TimeUtils::GetDebugTimeOffset() + left);
    });
    rows.AddButton("Progress to EOC Start", TestUtils::BeginEndOfContentEvent);
}
