#pragma once
#include "TutorialLibrary.h"
#include "engine/Scene.h"
#include "game/level/services/ITutorials.h"
#include "game/menu/PlayerAttention.h"
#include "game/menu/services/IHomeListener.h"

class Player;
class TutorialCanvas;
class TutorialGroupManager;
class UpdateController;

// What tutorials ask about features of later rooms.  Each connects its answer in its start-up step; until then the
// answer is that of a player who has never met it.
struct TutorialQuestions {
    std::function<bool()> isWinStreakActive = [] { return false; };
    // Of a type ("SideMapEvent") and, unless that is empty, in a state ("Announcement", "Active" or "Ending").
    std::function<bool(const std::string& type, const std::string& state)> isEventInState = [](auto&, auto&) {
        return false;
    };
    // Whether the dish's recipe can be claimed; "": the dish that home shows.  Nothing: there are no such recipes.
    std::function<std::optional<bool>(const std::string& dish)> isRecipeClaimable = [](auto&) { return std::nullopt; };
    std::map<std::string, std::function<void()>> popups;  // that tutorials open, by name
};

// Decides which tutorial plays, and plays it.  It holds one chapter: that of the home screen or of the level.  While it
// is enabled and no tutorial is current, the first one begins that the player has not been through and whose
// prerequisites are met.
//
// At home a tutorial is recorded when its last action has ended.  In a level only the win records it: until then it
// stays current, so that one plays at most, and after a loss it teaches again.
class TutorialController : public ITutorials, public IHomeListener {
public:
    // Without a player nobody learns anything, and each lesson can be played again: for the editor's test runs.
    TutorialController(UpdateController& updates, Ref<Player> player);
    TutorialQuestions questions;
    Ref<TutorialGroupManager> groups;
    bool IsInGroupA() const override;

    // ---- The chapter.  A new one ends what plays and takes it off the screen, without a completion. ----
    void Install(TutorialLibrary library);
    void LoadMainMenuTutorialLibrary();  // disabled until EnableTutorials
    void OnMenuStarted() override { LoadMainMenuTutorialLibrary(); }
    std::vector<GridIndex> LoadLevelTutorials(const LevelSource& level) override;
    void LeaveScene() { Install({}); }
    void Reset();  // the same, but the chapter stays
    void EnableTutorials() override { isEnabled = true; }
    void DisableTutorials() { isEnabled = false; }  // until the next scene enables them

    void Update();                                     // one choice; the pump calls it
    void PlayTutorial(const std::string& tutorialID);  // whatever its prerequisites say
    void BlockWithException(std::string tutorialID) { unblockedTutorial = std::move(tutorialID); }  // no other begins
    void UnblockTutorials() { unblockedTutorial.clear(); }

    // For the prerequisite WaitForRequestToPlay.  Whoever asks for one that the player has been through hears at once
    // that it is complete.
    void RequestTutorialToPlay(const std::string& tutorialID);
    bool FulfillTutorialRequest(const std::string& tutorialID) { return EraseFirst(requests, tutorialID); }
    void TryPlayTutorial(const std::string& tutorialID) override { RequestTutorialToPlay(tutorialID); }

    // ---- What plays ----
    bool IsAnyTutorialActive() const { return !currentTutorial.empty(); }  // also after its last action, in a level
    bool IsPlaying() const override { return currentActionIndex >= 0; }
    const PlayerAttention::Token& Lesson() const { return lesson; }  // what plays keeps the player busy
    std::string PlayingTutorial() const override { return IsPlaying() ? currentTutorial : ""; }
    const std::string& CurrentTutorialId() const { return currentTutorial; }
    int CurrentActionIndex() const { return currentActionIndex; }  // -1: none plays
    void SetCurrentActionIndex(int index);                         // it goes on with the one after that

    // ---- What the actions do.  It ends with the tutorial ----
    TutorialCanvas& Canvas();  // what they put on the screen
    Ref<SceneObject> stage;    // to which the canvas is confined; none: it covers the whole screen
    void TryFireFTUEAnalytic(const std::string& step);
    bool IsBoardBlocked = false;  // the player taps it in vain
    bool BlocksBoard() const override { return IsBoardBlocked; }
    void PlayAudio(const std::string& event, float delay);  // a voice; it takes the place of the one before
    void StopCurrentAudio();                                // unless the last action that could speak had no voice

    // ---- What the player has been through ----
    bool HasCompletedTutorial(const std::string& tutorialID) const;
    bool IsTutorialCompleted(const std::string& tutorialID) const override;  // or no chapter teaches it
    void SetTutorialComplete(const std::string& tutorialID);
    void MarkCurrentTutorialComplete() override;
    void OnItemUsed(const std::string& item) override;  // whoever has used a tool needs its lesson no more
    void ResetAllTutorials();                           // for testers
    void CompleteAllTutorials();                        // those of the home screen; the caller saves
    void CompleteTutorialUntilLevel(int level);         // those that wait for an earlier one

private:
    bool AreMet(const TutorialModel& tutorial);
    Routine PlayActions(std::shared_ptr<const TutorialModel> tutorial);
    void OnActionsEnded();
    void ClearScreen(bool skipAnimation);
    void Save();

    UpdateController& updates;
    Ref<Player> player;
    TutorialLibrary library;
    Ref<TutorialCanvas> canvas;
    bool isEnabled = true, recordsAtEnd = false;
    std::string currentTutorial, unblockedTutorial;
    int currentActionIndex = -1;
    Routine sequence, delayedAudio;
    PlayerAttention::Token lesson;
    std::string currentAudio;
    std::vector<std::string> requests;
    mutable std::optional<std::set<std::string>> taught;  // by any chapter
};
