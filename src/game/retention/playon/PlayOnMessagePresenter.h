/*
 * Keeps the state of one open offer between showing and closing: the popup, both callbacks, and
 * the entry that the player took.
 */
#pragma once
#include "PlayOnMessagePopup.h"

// Shows the last offer of one level, and tells the level how the player has decided.
class PlayOnMessagePresenter : public IPlayOnMessagePresenter {
public:
    // Both arguments are kept by reference and must outlive the presenter.
    PlayOnMessagePresenter(const PlayOnMessages& messages, LevelAccountData& account)
        : messages(messages),
          account(account) {}
    Ref<AbstractPopupController> TryShowPopup(Accepted accepted, std::function<void()> rejected,
                                              bool showOffer) override;
    Ref<SceneObject> OfferPanelRoot() const override { return popup ? popup->OfferPanelRoot() : nullptr; }

private:
    Ref<PlayOnMessagePopup> CreatePopup(bool showOffer) const;
    void Take(const PlayOnEntry& entry, bool isAd);
    void OnPopupClosed();

    const PlayOnMessages& messages;
    LevelAccountData& account;
    Ref<PlayOnMessagePopup> popup;
    // Empty until a purchase goes through; if it is still empty when the popup closes, the player
    // has declined.
    std::optional<PlayOnEntry> taken;
    bool isForAd = false;
    Accepted accepted;
    std::function<void()> rejected;
};
