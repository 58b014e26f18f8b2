#pragma once
#include "RecipeEventController.h"
#include "game/menu/services/IHomeListener.h"

// Shows a dish that is ready, or that has taken the place of another one.  When all is over that follows, an ad may
// come.
class RecipeEventNews : public IHomeListener {
public:
    RecipeEventNews(RecipeEventController& event, std::function<bool()> isTutorialDue)
        : event(event),
          isTutorialDue(std::move(isTutorialDue)) {}
    void OnHomeIdle() override;

private:
    bool IsDue() const;
    RecipeEventController& event;
    const std::function<bool()> isTutorialDue;
    bool isAdDue = false, isCeremonyDue = false;
};
