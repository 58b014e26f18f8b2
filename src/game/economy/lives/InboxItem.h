#pragma once
#include "GiftsInventoryModel.h"
#include "engine/Widgets.h"
#include "game/framework/effects/AnimatedGameComponent.h"

class AvatarView;
class IGiftSenders;

// A row of the inbox: who has sent a gift, and what it is.
class InboxItem : public AnimatedGameComponent {
public:
    Event<> OnAccepted;  // the player has tapped it
    Event<> OnRemoved;   // after its closing clip; the row is no longer laid out

    void SetMailItem(GiftInventoryModel gift, Ref<IGiftSenders> senders);
    const GiftInventoryModel& Gift() const { return gift; }
    Ref<SceneObject> FlightStart() const { return &itemImage->Object(); }

    void PlayLivesFullAnimation() { PlayAlert(livesFullLocKey); }
    void PlayLivesInfiniteAnimation() { PlayAlert(livesInfiniteLocKey); }
    void PlayOpenAnimation();  // from here on it takes no tap
    void PlayCloseAnimation();

    void Describe(Fields& fields) override;

private:
    void ShowSender(Ref<IGiftSenders> senders);
    std::string GiftImageFor(RewardType type) const;
    void PlayAlert(const std::string& key);
    void AcceptMail() { OnAccepted.Raise(); }
    void RemoveFromInbox();

    Ref<Label> senderText, messageText, alertText;
    Ref<AvatarView> portrait;
    Ref<Image> itemImage;
    Ref<SceneObject> newMarker;
    std::map<RewardType, std::string> giftImages;
    std::string livesFullLocKey, livesInfiniteLocKey;
    GiftInventoryModel gift;
};
