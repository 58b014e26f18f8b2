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
        const Ref<AbstractPopupController> popup = all.empty() ? nullptr : all.back();  // the newest
        if (!Engine::Current().input.touches.empty() || popup == noted) return;  // one that has waited is told again
        noted = popup;
        if (popup) visits.back().push_back(NameOf(popup->Object()));
    }
    static std::string NameOf(SceneObject& popup) {
        const Ref<SceneObject> title = popup.Find("title");
        const Ref<Label> label = title ? title->Get<Label>() : nullptr;
        return label ? fmt::format("{} \"{}\"", popup.name, label->Words()) : popup.name;
    }
    Ref<PopupManager> popups;
    Ref<AbstractPopupController> noted;
    std::vector<std::vector<std::string>> visits;
};
