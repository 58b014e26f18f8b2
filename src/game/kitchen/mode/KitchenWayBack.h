#pragma once
#include "engine/Scene.h"

class KitchenCustomizationController;

// What the player finds on the way home after furnishing: the mascot's line about the last task, the present of a
// completed group, and the completed set, in this order.  Each may be missing or fail, and the way goes on.
//
// What is still to be shown is known to the kitchen's controller and to this class, not to the routine: where that is
// stopped, the next way back begins with what is left.
class KitchenWayBack {
public:
    explicit KitchenWayBack(KitchenCustomizationController& kitchen) : kitchen(kitchen) {}

    std::string dialogueToPlay;
    bool HasPopupToShow() const;  // a present, or a set
    Routine Run();

private:
    Routine ShowDialogue();
    Ref<class AbstractPopupController> CreateRewardPopup() const;
    Ref<class AbstractPopupController> CreateSetCompletePopup();

    KitchenCustomizationController& kitchen;
};
