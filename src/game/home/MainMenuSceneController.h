#pragma once
#include "engine/Scene.h"
#include "game/records/MiniGameData.h"

class LevelSelectPopup;
class TabMenuScreen;

// The main-menu scene as a whole.  It records the entry, and leads from the play button through the popups into a
// level.
class MainMenuSceneController : public Component {
public:
    void Initialise();  // sets the pages up, when their pictures are loaded

    void OnMatch3ButtonClicked();
    Ref<LevelSelectPopup> LaunchLevelSelectPopup(bool getLocalisedName = true);  // for the level that is loaded
    Ref<LevelSelectPopup> LaunchSideMapLevelSelectPopup();
    void TryStartLevel();  // without lives, these offer more
    void TryStartSideMapLevel();
    void OfferMiniGame(const MiniGameData& miniGame);  // whose popup starts or skips it

    void ShowElementsForFTUE(bool areShown);  // tab bar, counters and portrait, which the first-time script hides

    void Created() override;
    void Started() override;
    void Destroyed() override;

private:
    void LaunchOutOfLivesPopup();
    void LaunchSideMapOutOfLivesPopup();
    void StartLevel(std::function<void()> onLoaded);

    void LaunchTimeAttackStartPopup();
    void AskToSkipMiniGame();
    void SkipMiniGame();

    Ref<TabMenuScreen> tabMenuScreen;
    MiniGameData offeredMiniGame;
};
