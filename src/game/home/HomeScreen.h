#pragma once
#include "HomeAnnouncer.h"
#include "PlayerHud.h"
#include "game/home/backdrop/HomeEnvironments.h"
#include "game/home/medallions/MedallionController.h"
#include "game/home/playbutton/PlayButton.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/pages/Tab.h"

class TabMenuScreen;

// The home page: backdrop, play button, medallions and the player's portrait.  On each visit a HomeAnnouncer runs the
// boot flow, the steps that show what the last level has left behind.
class HomeScreen : public Tab, public IHomeScreenContext, public IMedallionControllerProvider {
public:
    // Null outside the main menu.
    static Ref<HomeScreen> Current() { return HomeServices::Current().screen.As<HomeScreen>(); }

    void Setup();  // shows the backdrop and makes the steps; they start when the scene is revealed

    // ---- Sequences of steps ----
    bool BootFlowCompleted() const override { return announcer && announcer->AreStepsOver(); }
    bool IsFlowBusy() const { return announcer && announcer->HasStepsToCome(); }
    // Each replaces the present sequence.  The side map passes an order of its own.
    void BuildBootFlow() { BuildBootFlow(flowOrder); }
    void BuildBootFlow(const std::vector<HomeFlowTypes>& order) { announcer->PrepareSteps(order, bootFlowTimeout); }
    void BuildEndOfContentEndedFlow() override;
    void StopSteps() { announcer->StopSteps(); }  // the menu stays locked until there are others
    void OnPositiveBreak(InterstitialBreaks moment) override;
    void TellNews() { announcer->TellNews(); }
    bool LockTabMenuScrolling() const override;

    // ---- For steps and medallions ----
    SceneObject& Page() const override { return Object(); }
    SceneObject& PlayButtonObject() const override { return playButton->Object(); }
    SceneObject& MedallionParent() const override { return *topLeftColumn; }
    IMenuPager& Pager() const override { return *Owner; }
    bool TakesFreePresses() const override;
    IMedallionController& GetHomeTabMedallionController() override { return *medallionController; }
    Ref<SceneObject> AddMedallion(const MedallionRow& row);
    ::PlayButton& PlayButton() const { return *playButton; }
    Ref<TabMenuScreen> TabMenu() const;
    void SwitchEnvironment(HomeScreenEnvironmentEnum type) override { environments->SwitchEnvironment(type); }
    void ShowOwnEnvironment() { environments->InitializeEnvironment(); }  // that fits the player's state

    // ---- Buttons ----
    void OnPlayButtonPressed();
    void PlayOnceReady() override;
    void OnEditProfilePressed();
    void OpenRecipe(const std::string& dishId, std::string dialogueId) override;

    PlayerHud playerHud{*this};
    void PlayerHudAnimateIn();
    void PlayerHudAnimateOut(float normalisedTime = 0) override;
    Routine PlayerHudAnimateInAfterDialogue() override;
    bool TopUIin() const override { return playerHud.IsIn(); }

    // ---- For the first-time script ----
    bool DialogueFocused = false;
    void SetPlayerProfileStatus(bool isShown);
    void ShowMascot(bool isShown);  // also while the kitchen has the screen for itself
    void ShowMiddleContent(bool isShown) { middleContent->SetActive(isShown); }
    void ShowTopLeftContent(bool isShown) { topLeftColumn->SetActive(isShown); }
    void ShowBottomLeftContent(bool isShown) { bottomLeftColumn->SetActive(isShown); }
    void ShowTasksButton(bool isShown) { kitchenTasks->SetActive(isShown); }

    void Enable() override { isEnabled = true; }
    void Disable() override { isEnabled = false; }
    void Focused(FocusState state) override;
    void Created() override;
    void Update(float seconds) override;
    void LateUpdate(float seconds) override;
    void Destroyed() override { announcer->End(); }
    void Describe(Fields& fields) override;

private:
    void OnShowingScene();

    std::vector<HomeFlowTypes> flowOrder;
    float bootFlowTimeout = 0.5f;
    Ref<::PlayButton> playButton;
    Ref<HomeEnvironments> environments;
    Ref<SceneObject> topLeftColumn, middleColumn, rightColumn, bottomLeftColumn, middleContent, playerProfile,
        mascotLayer, kitchenTasks;

    Ref<HomeServices> services;
    std::optional<MedallionController> medallionController;
    std::optional<HomeAnnouncer> announcer;
    PlayerAttention::Token promisedLevel;  // by the "Play" of a popup that has closed; it comes before any news
    bool isEnabled = false, hasBeenUnfocused = false;
    std::string dialogueToPlayAfterRecipe;
};
