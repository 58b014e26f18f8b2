#include "StepWaits.h"

#include "game/framework/Refs.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/popups/PopupManager.h"

Routine UntilCalledBack(std::function<void(std::function<void()>)> begin) {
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

Routine UntilAllHasLanded() {
    const Ref<CollectionManager> flights = CurrentScene().CollectionManager;
    while (flights && !flights->IsIdle()) co_await NextFrame();
}

Routine ShowUntilClosed(Ref<AbstractPopupController> popup) {
    if (!popup) co_return;
    popup->Object().SetActive(false);  // until it is launched
    co_await UntilAllHasLanded();
    if (!popup) co_return;
    Task<> closed = popup->WhenClosed();
    CurrentScene().PopupManager->LaunchPopup(popup);
    co_await closed;
}
