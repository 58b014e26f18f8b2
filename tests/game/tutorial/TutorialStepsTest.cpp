// Every kind of action and prerequisite that a tutorial's file can name, once.
#include "TutorialBench.h"
#include "engine/TextEntry.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/SocialSignals.h"
#include "game/home/HomeBench.h"
#include "game/kitchen/mode/KitchenCustomizationModeController.h"

// Holds what both tests share. Each has a table with a row or more for every kind, and compares
// the kinds in it with the registered ones.
struct TutorialSteps : TutorialBench {
    // Without a dot rfind gives npos, and npos + 1 wraps to 0, so a bare name comes back whole.
    // "Vantrel.Tutorial.Prerequisite.Always" becomes "Always".
    static std::string ShortName(const std::string& name) { return name.substr(name.rfind('.') + 1); }
    // Asks the type registry for whatever derives from Step. A newly registered kind therefore
    // makes its test fail until the table has a row for it.
    template<class Step> static std::set<std::string> AllKinds() {
        std::set<std::string> kinds;
        for (const std::string& name : Types::All().Under<Step>()) kinds.insert(ShortName(name));
        return kinds;
    }
    void Install(const Json& tutorial) {
        // The tutorial is printed and parsed again, so it takes the same way as the text of a
        // file. Here a complaint is a mistake in the table and fails the test.
        tutorials.Install(TutorialLibrary::Parse(PrintJson({{"tutorials", {tutorial}}}), "test",
                                                 [](auto& complaint) { ADD_FAILURE() << complaint; }));
    }
    void CloseCurrentPopup() {
        // The popup must have come to rest before it is told to close. If it never does, the
        // ASSERT leaves this helper, so that Escape is not called on a null popup; the test itself
        // runs on.
        ASSERT_TRUE(WaitFor([] { return CurrentPopup() && CurrentPopup()->IsAtRest(); }));
        CurrentPopup()->Escape();
    }
    // What the actions ask for and home does not have.
    static void AddObjects() {
        SceneObject::Create("list").Add<ScrollView>();
        LoadScreen<Component>("Prefabs/UI/Popups/Debug/DebugTextField");
    }
};

TEST_F(TutorialSteps, EveryActionEndsWhenThePlayerDoesWhatItWaitsFor) {
    struct Action {
        // A row without data passes the text "null", which becomes a JSON null in the tutorial.
        const char *type, *data = "null";
        // Left empty for actions that end by themselves.
        std::function<void()> player = nullptr;  // what he does about it
    };
    // All rows form one tutorial, so their order matters. The press on SettingsButton opens the
    // popup that the next two rows wait for and close, and MoveToHomeTab comes after the player
    // has gone to the recipes. A new row has to fit the state that the rows above it leave behind.
    const std::vector<Action> actions = {
        {"WaitForSeconds", R"({"SecondsToWait": 0.1})"},
        {"WaitForSecondsEOCOnly", R"({"SecondsToWait": 1000})"},
        {"TriggerFtueStep", R"({"FtueStep": "Level1StartPopup"})"},
        {"JumpToIndex", R"({"KeyMet": 0, "KeyNotMet": 4, "JumpKey": "ProfanityDetected"})"},
        {"JumpToIndexBasedOnAgeGate", R"({"AgeGateToCheck": "Chat_Over18"})"},
        {"ChangeZorbelAnimation", R"({"TriggerName": "Wave"})"},

        {"AnnotatedTap", R"({"Request": "PlayButton", "Direction": "Down", "Flipped": true, "Delay": 0.1})"},
        {"AnnotatedDoubleTap", R"({"Request": "PlayButton"})"},
        {"AnnotatedSwipe", R"({"RequestA": "PlayButton", "RequestB": "HomeTabButton"})"},
        {"DismissAnnotated"},
        {"ShowArrow", R"({"Request": "PlayButton", "Animation": "BobDown", "Asset": "BlueDown", "OffsetY": 200})"},
        {"DismissArrow", R"({"Request": "PlayButton"})"},
        {"DismissAllArrows"},
        {"ShowPrompt", R"({"TextID": "Info[Tutorial_Crate]", "Position": "TopCentre", "ShowBottomText": true})"},
        {"HidePrompt"},
        {"HighlightObject", R"({"Request": "PlayButton"})"},
        {"UnHighlightObject", R"({"Request": "PlayButton"})"},
        {"RemoveAllHighlights"},
        {"HideObject", R"({"Request": "PlayButton"})"},
        {"ShowHiddenObject", R"({"Request": "PlayButton"})"},
        {"WaitForVisibleObject", R"({"ObjectID": "PlayButton"})"},

        {"BlockBoardInput"},
        {"DismissBlockBoardInput"},
        {"BlockMainMenuInput"},
        {"UnblockMainMenuInput"},
        {"BlockDragScroll", R"({"BlockDragScroll": true})"},
        {"BlockDragScroll", R"({"BlockDragScroll": false})"},
        {"MainMenuToggleScroll", R"({"Toggle": true})"},
        {"ToggleScrollListScrolling", R"({"Request": "@list", "Horizontal": true, "Toggle": true})"},
        {"ToggleKitchenCustomizationButtons", R"({"ToggleOFF": false})"},
        {"DisableButton", R"({"Request": "PlayButton"})"},
        {"EnableButton", R"({"Request": "PlayButton"})"},

        {"EnableTabButtonsDuringTutorial", R"({"Enabled": true})"},
        {"WaitForTabIndexChange", "null", [this] { Press("RecipeTabButton"); }},
        {"MoveToHomeTab"},
        {"WaitForHomeTab", R"({"TutorialName": "All"})"},

        {"EnableMainSettingsMenuDuringTutorial", R"({"Enabled": true})"},
        {"PressButton", R"({"ButtonID": "SettingsButton"})"},
        {"WaitForObject", R"({"ObjectID": "@MetaSettingsPopupView", "IsPopup": true})"},
        {"ClosePopup", R"({"PopupId": "@MetaSettingsPopupView"})"},
        {"OpenPopup", R"({"PopupID": "KitchenSetsHubPopup"})"},
        {"StartFocusedDialogue", R"({"DialogueId": "Dialogue[LongAbsence_1]", "WaitUntilNoPopupsShown": true})",
         [this] { CloseCurrentPopup(); }},

        {"WaitForButtonPress", R"({"ButtonID": "Settings#"})", [this] { Press("SettingsButton"); }},
        {"WaitForTap", R"({"IgnoreHighlights": true})", [this] { TouchAt({540, 1200}); }},
        {"WaitForGameEvent", R"({"EventID": "ChatOptionChangedSignal"})", [] { Fire(ChatOptionChangedSignal{}); }},
        {"WaitOnInputField", R"({"InputFieldID": "@entry"})",
         [this] { Find("entry")->Get<TextEntry>()->submitted.Raise("Ann"); }},
        {"WaitForKitchenCustomizationEvent", R"({"EventName": "OptionDrawerUp"})",
         [] {
             // Raises the signal itself, so the drawer need not be opened and its animation need
             // not run.
             MainMenu().KitchenCustomizationModeController->Drawer().OnOptionDrawerPoppingUpAnimationFinished.Raise();
         }},
        {"WaitForMove"}};  // at home it has nothing to wait for

    // A set, because a kind such as BlockDragScroll has more than one row.
    std::set<std::string> kinds;
    Json tutorial = {{"tutorialID", "All"}, {"actions", Json::array()}};
    for (const Action& action : actions) {
        kinds.insert(action.type);
        tutorial["actions"].push_back({{"type", action.type}, {"data", ParseJson(action.data)}});
    }
    // Fails both for a registered kind without a row and for a row whose kind is not registered,
    // before any time is spent on opening home.
    EXPECT_EQ(kinds, AllKinds<ITutorialAction>());

    OpenHome();
    // The rows press buttons and change tabs of home, so the tutorial is installed only when its
    // boot flow is over.
    ASSERT_TRUE(WaitFor([] { return HomeScreen::Current()->BootFlowCompleted(); }));
    AddObjects();
    Install(tutorial);
    // The tutorial begins in this step. Without it nothing would be playing yet and the loop below
    // would be skipped.
    Step();
    while (tutorials.IsPlaying()) {
        // The tutorial was built from the table row by row, so this index also finds the row of
        // the action that is playing.
        const int current = tutorials.CurrentActionIndex();
        Step();  // by now it listens
        // Many actions are over within the step. The player acts only if the same one still waits,
        // as otherwise he would do his part during a later action.
        if (tutorials.CurrentActionIndex() == current && actions[current].player) actions[current].player();
        // The index has to change before the next round. If it does not, the message names the
        // kind that hangs, and the ASSERT leaves the loop, which would otherwise go on with the
        // same action.
        ASSERT_TRUE(WaitFor([&] { return tutorials.CurrentActionIndex() != current; })) << actions[current].type;
    }
    EXPECT_TRUE(tutorials.HasCompletedTutorial("All"));
    // The last row, WaitForMove, finds no board at home. The warning shows that it was passed over
    // for that reason.
    EXPECT_NE(logged.Take().find("there is no board to wait for"), std::string::npos);
}

TEST_F(TutorialSteps, EveryPrerequisiteKnowsItsAnswer) {
    struct Prerequisite {
        const char *type, *data;
        // Only the rows that expect a refusal say so.
        bool isMet = true;
    };
    // The rows are asked in order of one and the same controller, and some answers change it. The
    // first WaitForRequestToPlay uses up the request "Asked", so the same question fails in the
    // next row. MigrationCheck is not met itself, but carries the completion of "Learnt" over to
    // "Newer", which the row after it finds completed.
    const std::vector<Prerequisite> prerequisites = {
        {"Always", "null"},
        {"EnteredScene", R"({"SceneName": "MainMenuScene", "MustTransition": false})"},
        {"EnteredScene", R"({"SceneName": "MatchGameScene"})", false},
        {"IsTutorialCompleted", R"({"TutorialID": "Learnt"})"},
        {"IsTutorialCompleted", R"({"TutorialID": "Learnt", "ShouldNotBeCompleted": true})", false},
        {"IsTutorialCompleted", R"({"TutorialID": "New", "ShouldNotBeCompleted": true})"},
        {"IsIntroHeraldCompleted", "null"},
        {"IsRequiredLevelComplete", R"({"level": 12})"},
        {"IsRequiredLevelComplete", R"({"Level": 11, "ExactLevel": true})", false},
        {"WaitForObject", R"({"Request": "PlayButton?Anchor=TopLeft"})"},
        {"WaitForObject", R"({"Request": "Nobody"})", false},
        {"InTutorialGroup", R"({"IsGroupA": false})", false},
        {"WaitForRequestToPlay", R"({"Request": "Asked"})"},
        {"WaitForRequestToPlay", R"({"Request": "Asked"})", false},
        {"MigrationCheck", R"({"MigratedTutorialName": "Learnt", "TutorialName": "Newer"})", false},
        {"IsTutorialCompleted", R"({"TutorialID": "Newer"})"},
        {"GameMode", R"({"mode": "SideMap"})", false},
        {"IsOnMainMenuTabOfType", R"({"TabType": "Home"})"},
        {"IsOnMainMenuTabOfType", R"({"TabType": "Kitchen"})", false},
        {"WaitForHomeTab", "null"},
        {"HasCompletedKitchenSetsOfCount", R"({"KitchenSetsCompleted": 1000})", false},
        {"HasItem", R"({"Item": "Coin"})"},
        {"IsWinStreakActive", "null", false},
        {"WaitForEventState", R"({"EventType": "ChainOfferEvent"})", false},
        {"IsRecipeEventInExpectedState", R"({"CanClaim": false})"},
        {"IsRecipeEventInExpectedState", R"({"CanClaim": true})", false},
        {"HasUnlockedRecipes", R"({"Count": 1})", false}};

    // Set before home opens. With 12 as the level to play, the row that requires level 12 is met,
    // and the one that wants exactly 11 is not.
    Project().Player->SetLevelToPlay(12);
    OpenHome();
    ASSERT_TRUE(WaitFor([] { return HomeScreen::Current()->BootFlowCompleted(); }));
    tutorials.SetTutorialComplete("Learnt");
    // Learnt stays completed through this, as the rows about it expect. The request is made only
    // afterwards.
    tutorials.Reset();
    tutorials.RequestTutorialToPlay("Asked");
    std::set<std::string> kinds;
    for (const Prerequisite& each : prerequisites) {
        kinds.insert(each.type);
        // The table has short names, the registry full ones, so the prefix is put back before the
        // object is created.
        auto made = Types::All().Create(std::string("Vantrel.Tutorial.Prerequisite.") + each.type);
        // Null data leaves the prerequisite with its defaults. The keys are matched in any case,
        // since the rows write both "level" and "Level".
        if (const Json data = ParseJson(each.data); !data.is_null()) FromJson(data, *made, {.anyCase = true});
        // The cast is to a reference, so a type that is no prerequisite throws instead of giving
        // null. The message has the data too, because several rows share a type.
        EXPECT_EQ(dynamic_cast<ITutorialPrerequisite&>(*made).IsMet(tutorials), each.isMet) << each.type << each.data;
    }
    EXPECT_EQ(kinds, AllKinds<ITutorialPrerequisite>());
}
