/*
 * Takes the player from the question to the end of a deletion, with one popup used twice. The
 * first asks, and a press on delete changes to the deletion scene, where a second one starts at
 * Progress and asks the server at once. That ends either in Confirm, whose button restarts the
 * engine, or in Failure, which leads to the main menu. The state alone decides which panel is seen
 * and whether the popup can be closed.
 */
#include "ConfirmDeleteDataPopup.h"

#include "PlayerDeletion.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/account/AccountServices.h"
#include "game/account/consent/GdprService.h"
#include "game/account/web/NoConnectionPopup.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"

void ConfirmDeleteDataPopup::Setup(bool isInDeletionScene) {
    SetState(isInDeletionScene ? DeletionState::Progress : DeletionState::Prompt);
    // Nobody waits for this task; it tells its result through SetState.
    if (isInDeletionScene) (void)AskServer();
}

void ConfirmDeleteDataPopup::SetState(DeletionState next) {
    state = next;
    // The state's number is the index, so the panels must stand in the order of DeletionState. A
    // state without a panel would show none.
    for (int i = 0; i < int(panels.size()); ++i) panels[i]->SetActive(i == int(state));
    // There is no way to close while the server is being asked, nor after success, where the
    // restart is the only way on.
    closeButton->SetActive(state == DeletionState::Prompt || state == DeletionState::Failure);
}

// Behind a failure there is nothing in this scene to go back to.
void ConfirmDeleteDataPopup::OnCloseButtonPressed() {
    if (state == DeletionState::Failure) return OnFailureContinueButtonPressed();
    AbstractPopupController::OnCloseButtonPressed();
}

void ConfirmDeleteDataPopup::OnPressedDelete() {
    if (IsClosing()) return;
    // Without a connection the prompt stays as it is, and no scene is changed.
    if (!ServiceManager::Get<ConnectivityService>()->ConnectionStatus())
        return NoConnectionPopup::Open("Info[Generic_ConnectToContinue]");
    Project().TransitionService->StartTransition({.target = deletionScene});
}

// Nothing is removed before the server has forgotten the player.  The answer never flashes by.
Task<> ConfirmDeleteDataPopup::AskServer() {
    // Made before the request and awaited after it, so the result is shown only when both the
    // answer and the shortest wait are over.
    Routine shortestWait = Seconds(minTimeToWaitSeconds);
    AccountServices& account = AccountServices::Current();
    // Both references are used again after the waits below, so the account services must outlive
    // this task.
    const auto& playerFolder = account.playerFolder;
    PlayerDeletion::NoteRequest(playerFolder);
    co_await ServiceManager::Get<ConnectivityService>()->UntilMayAsk();
    bool isForgotten = co_await Project().GdprService->StartGDPRDeletionRequest();
    // The answer may be missing, or another device may have asked before.  Nobody can then ask as this player any more,
    // but a login tells that he is gone.
    if (!isForgotten && !account.gameManager.AuthenticatedAndOnline())
        isForgotten = co_await account.gameManager.Connect() == ResponseType::OfflinePlayerDeleted;
    // The mark is left only when the player is forgotten, as the right side is not run otherwise.
    // If the disk refuses it, the player sees Failure even though the server has forgotten him.
    bool isMarked = isForgotten && PlayerDeletion::Mark(playerFolder);
    co_await shortestWait;
    SetState(isMarked ? DeletionState::Confirm : DeletionState::Failure);
}

// The player's files are still there now. The mark is what lets PlayerDeletion::Finish remove them
// later.
void ConfirmDeleteDataPopup::OnSuccessContinueButtonPressed() { Engine::Current().Restart(); }

void ConfirmDeleteDataPopup::OnFailureContinueButtonPressed() {
    Project().TransitionService->StartTransition({.target = Project().SceneSettings->mainMenuScene});
}

void ConfirmDeleteDataPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("panels", panels).Required();
    fields("closeButton", closeButton).Required();
    fields("minTimeToWaitSeconds", minTimeToWaitSeconds);
    fields.Operation("OnPressedDelete", &ConfirmDeleteDataPopup::OnPressedDelete).Required();
    fields.Operation("OnSuccessContinueButtonPressed", &ConfirmDeleteDataPopup::OnSuccessContinueButtonPressed)
        .Required();
    fields.Operation("OnFailureContinueButtonPressed", &ConfirmDeleteDataPopup::OnFailureContinueButtonPressed)
        .Required();
}

Routine DeletePlayerDataSceneController::OpenPopup() {
    co_await Until([] { return !Project().TransitionService->IsTransitioning(); });  // or nobody sees the progress
    CurrentScene().PopupManager->OpenAbove<ConfirmDeleteDataPopup>(/*isInDeletionScene=*/true);
}
