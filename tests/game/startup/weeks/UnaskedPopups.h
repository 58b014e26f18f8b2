#pragma once
#include "game/Bot.h"
#include "game/framework/popups/PopupManager.h"

// Notes what opens by itself on each visit home: the popups of frames in which nobody touches the screen.
class UnaskedPopups : public Tracked {
public:
    void Follow() {  // from scene to scene; called now and then
        const bool isHome = Engine::Current().scenes.ActiveName() == "MainMenuScene";
        Ref<PopupManager> here;
        if (isHome) here = CurrentScene().PopupManager;
        if (here == popups) return;
        popups = here;
        if (!popups) return;
        visits.emplace_back();
        popups->OnPopupLaunchedEvent.Add(this, &UnaskedPopups::Note);
    }
    const std::vector<std::vector<std::string>>& Visits() const { return visits; }

private:
    void Note() {
        const auto all = Engine::Current().Root().GetAll<AbstractPopupController>(true);
        if (Engine::Current().input.touches.empty() && !all.empty())
            visits.back().push_back(all.back()->Object().name);  // the newest
    }
    Ref<PopupManager> popups;
    std::vector<std::vector<std::string>> visits;
};
