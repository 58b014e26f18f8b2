// When a tutorial may begin.  Questions about a feature of a later room stand in that room.
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/level/LevelServices.h"
#include "game/match/MatchGameController.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/guidance/ObjectRequest.h"

namespace TutorialPrerequisites {
// For a tutorial that is to begin without any condition.
struct Always : ITutorialPrerequisite {
    bool IsMet(TutorialController&) override { return true; }
};
TUTORIAL_PREREQUISITE(Always);

struct EnteredScene : ITutorialPrerequisite {  // and no ceremony is going on
    bool IsMet(TutorialController&) override {
        Ref<TransitionService> transitions = Project().TransitionService;
        // Without a transition service the answer is no. The name must match exactly, and the
        // popups are asked last, when the scene is known to be the right one.
        return transitions && !transitions->IsTransitioning() && transitions->CurrentSceneName() == SceneName
               && !IsHeldBackByPopup();
    }
    // A scene without a popup manager counts as held back, so there this prerequisite is not met.
    // A popup holds the tutorial back only if its object bears one of these names; behind others
    // it may begin.
    static bool IsHeldBackByPopup() {
        static const std::set<std::string> ceremonies = {"DebugPopup", "RecipeEventWinPopup", "EndOfContentStartPopup",
                                                         "EndOfContentLeaderboardPopup", "SimulatedLeaguePopup"};
        Ref<PopupManager> popups = CurrentScene().PopupManager;
        return !popups || (popups->CurrentPopup() && ceremonies.contains(popups->CurrentPopup()->Object().name));
    }
    void Describe(Fields& fields) override { fields("SceneName", SceneName); }
    std::string SceneName;  // "MainMenuScene"
};
TUTORIAL_PREREQUISITE(EnteredScene);

struct IsTutorialCompleted : ITutorialPrerequisite {
    bool IsMet(TutorialController& tutorials) override {
        // The flag turns the question round: with false the tutorial must have been completed,
        // with true it must not have been.
        return tutorials.HasCompletedTutorial(TutorialID) != ShouldNotBeCompleted;
    }
    void Describe(Fields& fields) override {
        fields("TutorialID", TutorialID);
        fields("ShouldNotBeCompleted", ShouldNotBeCompleted);
    }
    std::string TutorialID;
    bool ShouldNotBeCompleted = false;
};
TUTORIAL_PREREQUISITE(IsTutorialCompleted);

struct IsIntroHeraldCompleted : ITutorialPrerequisite {  // and the board takes taps
    bool IsMet(TutorialController&) override {
        const MatchGameController* match = LevelServices::Current().matchGame.MatchGameController();
        // Without a match there is no board to wait for, and the prerequisite is met.
        return !match || match->IsBoardReady();
    }
};
TUTORIAL_PREREQUISITE(IsIntroHeraldCompleted);

struct IsRequiredLevelComplete : ITutorialPrerequisite {
    bool IsMet(TutorialController&) override {
        const int level = LevelServices::Current().levels.LevelIndex();
        // With Level 5, level 7 is enough, unless ExactLevel asks for 5 alone.
        return ExactLevel ? level == Level : level >= Level;
    }
    // Strictly below: a Level of 5 is below 6 but not below 5. ExactLevel makes no difference
    // here.
    bool IsOfLevelBelow(int level) const override { return Level < level; }
    void Describe(Fields& fields) override {
        fields("Level", Level);
        fields("ExactLevel", ExactLevel);
    }
    int Level = 0;
    bool ExactLevel = false;
};
TUTORIAL_PREREQUISITE(IsRequiredLevelComplete);

struct WaitForObject : ITutorialPrerequisite {  // once there, it may go again
    // The answer is kept, so the other prerequisites may be met later, when the object has gone.
    // Once it is true, the object is not searched for again. Nothing here sets it back.
    bool IsMet(TutorialController&) override { return wasThere = wasThere || Request.Object(); }
    void Describe(Fields& fields) override { fields("Request", Request); }
    ObjectRequest Request;
    bool wasThere = false;
};
TUTORIAL_PREREQUISITE(WaitForObject);

struct InTutorialGroup : ITutorialPrerequisite {
    // Comparing the two lets one flag serve both groups: with false, those outside group A are
    // meant.
    bool IsMet(TutorialController& tutorials) override { return tutorials.IsInGroupA() == IsGroupA; }
    void Describe(Fields& fields) override { fields("IsGroupA", IsGroupA); }
    bool IsGroupA = true;
};
TUTORIAL_PREREQUISITE(InTutorialGroup);

struct WaitForRequestToPlay : ITutorialPrerequisite {  // the last one of its tutorial: it takes the request
    // Asking changes something here, unlike in most of the others: if another prerequisite failed
    // after this one, the request would be used up without a tutorial.
    bool IsMet(TutorialController& tutorials) override { return tutorials.FulfillTutorialRequest(Request); }
    void Describe(Fields& fields) override { fields("Request", Request); }
    std::string Request;
};
TUTORIAL_PREREQUISITE(WaitForRequestToPlay);

struct MigrationCheck : ITutorialPrerequisite {  // whoever knows the old tutorial is spared the new one
    bool IsMet(TutorialController& tutorials) override {
        // Whoever has not completed the old tutorial passes, and nothing is written. Otherwise the
        // new one is marked as complete and refused in the same call.
        if (!tutorials.HasCompletedTutorial(MigratedTutorialName)) return true;
        tutorials.SetTutorialComplete(TutorialName);
        return false;
    }
    void Describe(Fields& fields) override {
        fields("MigratedTutorialName", MigratedTutorialName);
        fields("TutorialName", TutorialName);
    }
    // The tutorial to be marked is named in the data and not taken from the one that asks, so
    // TutorialName must be the ID of the tutorial to which this belongs.
    std::string MigratedTutorialName, TutorialName;
};
TUTORIAL_PREREQUISITE(MigrationCheck);

struct GameMode : ITutorialPrerequisite {
    bool IsMet(TutorialController&) override {
        // Compared as text: a mode other than "SideMap" or "Normal", even one that differs only in
        // its capitals, is never met.
        return mode == (LevelServices::Current().IsPlayingSideMap() ? "SideMap" : "Normal");
    }
    void Describe(Fields& fields) override { fields("mode", mode); }
    std::string mode = "Normal";
};
TUTORIAL_PREREQUISITE(GameMode);

// ---- Features of later rooms ----

struct IsWinStreakActive : ITutorialPrerequisite {
    // The questions below are answered by functions that the controller holds, so this code needs
    // to know nothing of the features themselves.
    bool IsMet(TutorialController& tutorials) override { return tutorials.questions.isWinStreakActive(); }
};
TUTORIAL_PREREQUISITE(IsWinStreakActive);

struct WaitForEventState : ITutorialPrerequisite {
    bool IsMet(TutorialController& tutorials) override {
        // Both texts are handed on as they stand in the data; they are not checked here.
        return tutorials.questions.isEventInState(EventType, StateCategory);
    }
    void Describe(Fields& fields) override {
        fields("EventType", EventType);
        fields("StateCategory", StateCategory);
    }
    std::string EventType, StateCategory;
};
TUTORIAL_PREREQUISITE(WaitForEventState);

struct IsRecipeEventInExpectedState : ITutorialPrerequisite {
    bool IsMet(TutorialController& tutorials) override {
        // With the default of false, this is met while the dish cannot be claimed.
        return tutorials.questions.isRecipeClaimable(SpecificDishID) == CanClaim;
    }
    void Describe(Fields& fields) override {
        fields("CanClaim", CanClaim);
        fields("SpecificDishID", SpecificDishID);
    }
    bool CanClaim = false;
    std::string SpecificDishID;
};
TUTORIAL_PREREQUISITE(IsRecipeEventInExpectedState);
}
