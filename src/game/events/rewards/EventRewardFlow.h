#pragma once
#include "BaseEventRewardHamperPopup.h"
#include "game/framework/Flow.h"

// The way of an event's reward to the player, as a step of the home screen or by itself.  It ends at once for a reward
// that can't be claimed.
struct EventRewardFlow : Flow {
    EventRewardFlow(Ref<SharedEvent> event, const std::string& rewardId, EventRewardLook look,
                    const char* popup = BaseEventRewardHamperPopup::PopupPath)
        : EventRewardFlow(event, EventPrize::RewardOf(event, rewardId), std::move(look), popup) {}
    EventRewardFlow(Ref<SharedEvent> event, EventPrize prize, EventRewardLook look,
                    const char* popup = BaseEventRewardHamperPopup::PopupPath)
        : event(event),
          prize(std::move(prize)),
          look(std::move(look)),
          popupPath(popup) {}
    std::string GetFlowName() const override { return "EventRewardFlow"; }
    Routine Run() override;  // waits until the player is free
    Routine ShowNext();      // the player has pressed "Claim": it opens before the game says anything else

private:
    Ref<AbstractPopupController> MakePopup() const;
    const Ref<SharedEvent> event;
    const EventPrize prize;
    const EventRewardLook look;
    const char* const popupPath;
};
