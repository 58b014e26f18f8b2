#pragma once
#include "SideMapProgressBar.h"
#include "game/events/sidemap/SideMapEventController.h"
#include "game/framework/popups/EscapeActions.h"
#include "game/framework/time/TimerLabel.h"
#include "game/menu/steps/HomeFlowTypes.h"

class HomeScreen;

// The side map on the home page.  The play button, the mascot and his speech bubble stay; everything else of home makes
// room for the path.
class SideMapHomeTabController : public Component, public ISideMapHome, public ISideMapHomeTab {
public:
    SideMapProgressBar& ProgressBar() const { return *progressBar; }

    void StopSteps() override;
    void ShowMap(Ref<SideMapEvent> map) override;
    void HideMap() override;
    void ShowInfo() override;
    void TellOfTheEnd() override;
    bool IsAtRest() const override;
    bool IsShown() const override { return uiRoot->IsActive(); }
    void OnEscapePressed() override;

    void Created() override;
    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void SetHomeHidden(bool isHidden);
    void ShowOtherPages(bool areShown);
    void OnInfoClosed();
    void OnReturnHomeClicked();

    std::vector<HomeFlowTypes> flowOrder;
    std::vector<Ref<SceneObject>> hideableElements, hiddenElements;
    Ref<SceneObject> uiRoot, infoPanel, mascotPlace;
    Vec2 mascotOnMap;
    float mascotScaleOnMap = 1;
    Vec2 mascotAtHome;
    float mascotScaleAtHome = 1;
    Ref<Animator> header;  // makes room while the mascot speaks
    bool isHeaderAway = false;
    Ref<AnimatedTimerLabel> timeLeft;
    Ref<SideMapProgressBar> progressBar;
    Ref<HomeScreen> home;
};
