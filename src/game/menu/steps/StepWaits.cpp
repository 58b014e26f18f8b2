/*
 * Turns callbacks, popups and passing states into routines that a step can await. Waits for a
 * callback or a state look again each frame, while OpenAndWait awaits the popup's own closing.
 */
#include "StepWaits.h"

#include "game/framework/Refs.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/popups/PopupManager.h"
#include "game/menu/HomeServices.h"

Routine UntilCalledBack(std::function<void(std::function<void()>)> begin) {
    // Shared with the callback, which may be called after this routine has gone.
    auto wasCalled = std::make_shared<bool>(false);
    begin([wasCalled] { *wasCalled = true; });
    while (!*wasCalled) co_await NextFrame();
}

Routine FlyUntil(Landing landing, CollectionInfo flight) {
    if (!CurrentScene().CollectionManager) co_return;
    co_await UntilCalledBack([&](std::function<void()> done) {
        (landing == Landing::First ? flight.OnFirstComplete : flight.OnLastComplete) = flight.OnEnded = done;
        CurrentScene().CollectionManager->CollectItem(std::move(flight));
    });
}

void FlyMeanwhile(CollectionInfo flight) {
    if (CurrentScene().CollectionManager) CurrentScene().CollectionManager->CollectItem(std::move(flight));
}

Routine UntilPlayerIsFree() {
    const HomeServices& home = HomeServices::Current();
    while (!home.screen || !HomeServices::Current().attention.IsFree(home.runningSteps)) co_await NextFrame();
}

Routine UntilLoginHasEnded() {
    constexpr double longestWait = 5;  // of all steps together, as nobody can play meanwhile
    // The limit counts from the login's start: if that was at 100, a step that asks at 103 waits 2
    // seconds at most, and one at 106 not at all.
    while (IsLoginUnderWay() && MainLoop::Current().time < Project().DeferredConnector->begunAt + longestWait)
        co_await NextFrame();
}

Routine Announce(std::function<Ref<AbstractPopupController>()> makePopup) {
    // Lives until the routine ends, so through both the wait and the popup.
    const auto beforeNews = HomeServices::Current().attention.Await();
    co_await UntilPlayerIsFree();
    co_await OpenAndWait(makePopup());
}

Routine OpenAndWait(Ref<AbstractPopupController> popup, bool launchInstantly) {
    if (!popup) co_return;
    // Taken before the launch, so that even a popup that closes at once is noticed.
    Task<> closed = popup->WhenClosed();
    CurrentScene().PopupManager->LaunchPopup(popup, launchInstantly, /*replaceCurrent=*/false);
    co_await closed;
}
