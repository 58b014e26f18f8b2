#pragma once
#include "InboxItem.h"
#include "engine/Template.h"
#include "game/framework/popups/AbstractPopupController.h"

class ListView;
class TimerLabel;

// Lists the gifts of the inbox, and follows it.  A tap opens a gift, which flies to its counter; the next one can be
// opened when it has landed.  The gift is paid and saved at the tap, so the popup may close at any moment.
class LivesInboxPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/LivesInboxPopup";
    Event<> OnGoingToSocialTab;

    void Show() override;

    void OnAwake() override;
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void UpdateGifts();
    void AddRow(const GiftInventoryModel& gift);
    void CloseRow(Ref<InboxItem> row);
    void OpenGift(Ref<InboxItem> row);
    void FlyToCounter(const InboxItem& row);
    void OnGiftLanded();
    void OnAskForLivesPressed();
    void HighlightLives(bool isHighlighted);

    Template<InboxItem> inboxItemPrefab;
    Ref<ListView> list;
    Ref<SceneObject> askForLivesButton, hint;
    Ref<TimerLabel> timeUntilAsking;
    float animationDelay = 0.1f;  // seconds between two flying pieces

    std::vector<Ref<InboxItem>> currentInboxItems;  // without those that are closing
    Ref<InboxItem> opening;                         // whose gift is flying
};
