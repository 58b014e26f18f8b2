#pragma once
#include "base/Base.h"

class AbstractPopupController;

// Leads a new player through the first levels without the home screen between them.
class IFirstTimeUser : public Tracked {
public:
    virtual bool ShouldAutoplayNextLevel(int levelIndex) const = 0;
    virtual Ref<AbstractPopupController> getNextPopup(std::function<void()> playAction) = 0;  // not launched
    virtual void TryFireFTUEAnalytic(const std::string& step) = 0;
};
