/*
 * Plays a list of dialogues through the home screen's DialogueController, one at a time. Play
 * reuses or loads the overlay, gives it the list and closes the debug menu; the buttons then step
 * through the list from currentIdx, and ShowUI removes the overlay and brings the menu back.
 */
#include "DialoguePlayback.h"

#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/mascot/speech/DialogueController.h"
#include "packages/DebugMenuSystem/DebugMenu.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

void DialoguePlayback::Play(std::vector<DialogueData> dialogues, int index) {
    if (!MainMenu().DialogueController) return;
    auto playback = Engine::Current().Root().GetInChildren<DialoguePlayback>();
    if (!playback) playback = LoadScreen<DialoguePlayback>(path);
    playback->allData = std::move(dialogues);
    playback->PlayDialogue(index);
    ServiceManager::Get<DebugMenuService>()->CloseDebugMenu();
}

void DialoguePlayback::PlayDialogue(int index) {
    Ref<DialogueController> speech = MainMenu().DialogueController;
    if (!speech) return ShowUI();  // the player has left home
    // Stepping past an end repeats the dialogue there: of five, index 5 becomes 4 and -1 becomes
    // 0. The list must not be empty.
    currentIdx = std::clamp(index, 0, int(allData.size()) - 1);
    const DialogueData& dialogue = allData.at(std::size_t(currentIdx));
    currentlyPlayingLabel->text = "Playing:" + dialogue.DialogueId;
    // Finishing comes before unlocking, since it can set the lock that would hold up the next
    // dialogue.
    speech->FinishDialogue();
    speech->SetDialogLock(false);  // which the end of a first-time line sets
    // The plain way is the fallback when the smooth transition returns false.
    if (!speech->ShowDialogueWithSmoothTransition(dialogue)) speech->ShowDialogue(dialogue);
}

void DialoguePlayback::ShowUI() {
    Object().Destroy();
    DebugMenu& menu = ServiceManager::Get<DebugMenuService>()->Menu();
    menu.Show();
    // Any other page that the menu was left on stays open.
    if (menu.State() == DebugMenuState::LandingPage) menu.OpenPage("Dialogues");
}

void DialoguePlayback::Describe(Fields& fields) {
    fields("currentlyPlaying", currentlyPlayingLabel).Required();
    fields.Operation("PlayNext", &DialoguePlayback::PlayNext).Required();
    fields.Operation("PlayPrevious", &DialoguePlayback::PlayPrevious).Required();
    fields.Operation("ShowUI", &DialoguePlayback::ShowUI).Required();
}
