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

Routine ShowUntilClosed(Ref<AbstractPopupController> popup) {
    const Ref<CollectionManager> flights = CurrentScene().CollectionManager;
    while (popup && flights && !flights->IsIdle()) {  // what flies is above popups
        popup->Object().SetActive(false);
        co_await NextFrame();
    }
    if (!popup) co_return;
    Task<> closed = popup->WhenClosed();
    CurrentScene().PopupManager->LaunchPopup(popup);
    co_await closed;
}
