/*
 * Runs a last offer from its creation to the player's answer. TryShowPopup builds the popup and
 * stores both callbacks, Take only notes the purchase and closes the popup, and OnPopupClosed then
 * calls one of the two callbacks, depending on whether something was taken. When TryShowPopup
 * returns nothing, no popup was opened and the callbacks it was given are dropped.
 */
#include "PlayOnMessagePresenter.h"

#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"

Ref<AbstractPopupController> PlayOnMessagePresenter::TryShowPopup(Accepted onAccepted, std::function<void()> onRejected,
                                                                  bool showOffer) {
    // While an offer is open, a second call returns empty before it can replace the callbacks of
    // the first.
    if (popup || !(popup = CreatePopup(showOffer))) return {};
    accepted = std::move(onAccepted), rejected = std::move(onRejected);
    // A purchase left from an earlier offer would turn a later decline into an acceptance.
    taken.reset();
    popup->OnPurchaseCallback.Add(this, &PlayOnMessagePresenter::Take);
    popup->OnPopupClosed.Add(this, &PlayOnMessagePresenter::OnPopupClosed);
    CurrentScene().PopupManager->Open(popup);
    return popup;
}

void PlayOnMessagePresenter::OnPopupClosed() {
    // Cleared before the callbacks run, since TryShowPopup shows nothing while popup is set.
    popup = nullptr;
    if (taken)
        accepted(*taken, isForAd ? "ContextualAdPlayOnPopup" : "ContextualPlayOnPopup");
    else
        rejected();
}

Ref<PlayOnMessagePopup> PlayOnMessagePresenter::CreatePopup(bool showOffer) const {
    const LevelServices& services = LevelServices::Current();
    const auto message = messages.TryGetMessage();
    const auto playOnEntry = services.playOns.TryGetPlayOnEntry();
    if (!message || !playOnEntry) return {};
    const auto content = messages.LoadContent(message->model);
    if (!content) {
        Log(LogLevel::Error, content.ErrorMessage);
        return {};
    }
    auto created = LoadScreen<PlayOnMessagePopup>(PlayOnMessagePopup::PopupPath);
    try {
        // Setup may throw while it loads or fills the screen. The half-built popup is then logged
        // and destroyed, and the level goes on as if there were no offer.
        created->Setup(*message, content, {playOnEntry, services.playOns.TryGetAdPlayOnEntry(), showOffer, &account});
        return created;
    } catch (...) { LogError(std::current_exception(), "the screen of a message"); }
    created->Object().Destroy();
    return {};
}

// The level takes the coins when the popup has closed.
void PlayOnMessagePresenter::Take(const PlayOnEntry& entry, bool isAd) {
    const LevelServices& services = LevelServices::Current();
    // With too few coins the popup stays open and taken stays empty: at a cost of 900, 899 coins
    // lead to the shop and 900 are enough.
    if (services.inventory->GetQuantity("Coin") < entry.cost)
        return services.OpenShop("ContextualPlayOnPopup", "PlayOn");
    taken = entry, isForAd = isAd;
    popup->OnCloseButtonPressed();
}
