#pragma once
#include "game/framework/popups/AbstractPopupWithSignInPanel.h"
#include "game/menu/DifficultyTheme.h"

class Label;
class ObjectivesDisplay;

// What the next level asks for, and the boosts to take along.  Whoever opens it looks at the lives and begins the
// level.
class LevelSelectPopup : public AbstractPopupWithSignInPanel {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/LevelSelectPopup";
    static constexpr auto SideMapPopupPath = "Prefabs/UI/Popups/SideMapLevelSelectPopup";
    Event<> OnPlayAction;

    struct Options {
        bool getLocalisedName = true;  // else the name of the level's file, for testers
        bool showCloseButton = true;   // else the only way is on
    };
    void Setup(Options options);  // for the level of the configuration, or that of the side map while it is played
    void PlayButtonPressed();

    void Update(float seconds) override;
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void ShowTitle(bool getLocalisedName);
    void ShowGoals();
    void ShowBoostersAsPreview();
    void ShowEvents();
    void AskForBoostsTutorial();
    void OnClosingBegins();
    void StopWinStreakParticles();

    Ref<Label> titleText;
    std::string localisationKeyTitle = "Heading[LevelNumber]";
    Ref<ObjectivesDisplay> objectivesDisplay;
    Ref<SceneObject> boosters, boostersHeading, buttonClose;
    IDifficultyThemablePopup theme;
    // Places for the widgets of features and events.
    Ref<SceneObject> multiplierRewardTagView, attemptPanelContainer, giveawayProgressBarView, winStreakButtonAddon;
    float updateIntervalSeconds = 1, sinceUpdate = 0;
};
