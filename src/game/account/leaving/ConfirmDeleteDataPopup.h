#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"

ENUM(DeletionState, Prompt, Progress, Confirm, Failure);

// Asks whether the player really wants to leave for good; in the scene of its own, where nothing else is going on, it
// asks the server, and says how that ended.
class ConfirmDeleteDataPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ConfirmDeleteDataPopup";
    static constexpr auto deletionScene = "Assets/Scenes/DeletePlayerDataScene.kavon";

    void Setup(bool isInDeletionScene);
    void OnCloseButtonPressed() override;
    void InitWithSpoofData() override { SetState(DeletionState::Prompt); }
    void Describe(Fields& fields) override;

private:
    void SetState(DeletionState next);
    Task<> AskServer();
    void OnPressedDelete();
    void OnSuccessContinueButtonPressed();
    void OnFailureContinueButtonPressed();

    DeletionState state = DeletionState::Prompt;
    std::vector<Ref<SceneObject>> panels;  // one for each state
    Ref<SceneObject> closeButton;
    float minTimeToWaitSeconds = 0;
};

// The scene's controller.
class DeletePlayerDataSceneController : public Component {
public:
    void Started() override { StartRoutine(OpenPopup()); }

private:
    Routine OpenPopup();
};
