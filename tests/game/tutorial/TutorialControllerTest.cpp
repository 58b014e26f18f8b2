/*
 * Installs tutorials written as JSON text, lets the game run with Step or Wait, and checks which
 * one plays, how far it has come and what is logged. The controller starts the first tutorial in
 * the list whose prerequisites are all met, and plays one at a time. What the parser objects to is
 * gathered by the fixture instead of failing the test, so that a test can ask for it. The later
 * tests cover the services that actions lean on: finding a point by a query, delayed voices, and
 * signals to screens.
 */
#include "TutorialBench.h"
#include "game/tutorial/guidance/TutorialEventListener.h"
#include "packages/FileManagement/TemporaryFolder.h"

#include <fstream>

// A failure carries the whole text, so the report shows what was really logged and not just that a
// part of it was missing.
static testing::AssertionResult Says(const std::string& text, const std::string& part) {
    return (text.contains(part) ? testing::AssertionSuccess() : testing::AssertionFailure()) << text;
}

struct Tutorials : TutorialBench {
    void Install(const std::string& text) {
        tutorials.Install(
            TutorialLibrary::Parse(text, "test", [this](const std::string& each) { complaints += each + "\n"; }));
    }
    // Grows with each Install of a test, so whoever installs twice clears it in between to see
    // only the new complaints.
    std::string complaints;
};

TEST_F(Tutorials, AMistakeCostsItsTutorialOnlyAndIsNamed) {
    // A names a kind that does not exist, and B gives a list where a number belongs. C has only an
    // unknown parameter, and its keys TutorialId and secondstowait are in another case than usual.
    // The complaints count from 0, so B's second action is "tutorial 1: Action 1".
    Install(R"({"tutorials": [
        {"tutorialID": "A", "prerequisites": [{"type": "Never"}]},
        {"tutorialID": "B", "actions": [{"type": "WaitForTap"}, {"type": "WaitForSeconds", "data": {"SecondsToWait": []}}]},
        {"TutorialId": "C", "actions": [{"type": "WaitForSeconds", "data": {"secondstowait": 60, "Since1.33": 1}}]}]})");
    EXPECT_TRUE(Says(complaints, "test: tutorial 0: Prerequisite 0, Never: "));
    EXPECT_TRUE(Says(complaints, "test: tutorial 1: Action 1, WaitForSeconds: "));
    EXPECT_TRUE(Says(complaints, "test: tutorial 2: Action 0, WaitForSeconds: there is no parameter Since1.33"));
    Step();
    // C is the third in the list but the first that survives parsing. Its 60 seconds keep it
    // playing while the test looks.
    EXPECT_EQ(tutorials.PlayingTutorial(), "C");
    complaints.clear();
    // Text that is not JSON at all still replaces the old chapter, with an empty one, so C stops.
    Install("{");
    EXPECT_TRUE(Says(complaints, "test: "));
    EXPECT_FALSE(tutorials.IsPlaying());
}

TEST_F(Tutorials, TheFirstBeginsWhosePrerequisitesAreMetAndARequestWaitsForThoseBeforeIt) {
    // Second stands first in the list but needs both First's completion and a request, so the
    // order of the file alone does not decide.
    Install(R"({"tutorials": [
        {"tutorialID": "Second", "prerequisites": [{"type": "IsTutorialCompleted", "data": {"TutorialID": "First"}},
            {"type": "WaitForRequestToPlay", "data": {"Request": "Second"}}], "actions": [{"type": "WaitForTap"}]},
        {"tutorialID": "First", "actions": [{"type": "WaitForTap"}]}]})");
    tutorials.RequestTutorialToPlay("Second");
    Step();
    EXPECT_EQ(tutorials.PlayingTutorial(), "First");
    // This records First as completed but does not end it: it goes on playing, and Second has to
    // wait although it could begin by now.
    tutorials.SetTutorialComplete("First");
    Step();
    EXPECT_EQ(tutorials.PlayingTutorial(), "First") << "one at a time";
    tutorials.MarkCurrentTutorialComplete();
    tutorials.RequestTutorialToPlay("Second");
    Step();
    EXPECT_EQ(tutorials.PlayingTutorial(), "Second");
    // Reset keeps the record of completed tutorials, so First is not begun again. Second would be,
    // if its request still counted.
    tutorials.Reset();
    Wait(0.1f);
    EXPECT_FALSE(tutorials.IsAnyTutorialActive()) << "the request was used up";
}

TEST_F(Tutorials, ARestrictionGoesWithItsChapter) {
    const char* chapter = R"({"tutorials": [{"tutorialID": "A", "actions": [{"type": "WaitForTap"}]}]})";
    Install(chapter);
    // Nothing but B may begin now, which holds up A. Installing the same text once more lifts the
    // block, so a block cannot outlive the chapter for which it was set.
    tutorials.BlockWithException("B");
    Step();
    EXPECT_FALSE(tutorials.IsPlaying());
    Install(chapter);
    Step();
    EXPECT_TRUE(tutorials.IsPlaying());
}

TEST_F(Tutorials, WhoHasPassedALevelIsSparedWhatWaitsForIt) {
    TemporaryFolder pack;
    std::filesystem::create_directories(pack.path + "/Tutorials");
    // Level9 has another prerequisite ahead of the one about the level, so looking at the first
    // prerequisite alone would miss it.
    std::ofstream(pack.path + "/Tutorials/MainMenu.json") << R"({"tutorials": [
        {"tutorialID": "Level9", "prerequisites": [{"type": "Always"}, {"type": "IsRequiredLevelComplete", "data": {"Level": 9}}]},
        {"tutorialID": "Level10", "prerequisites": [{"type": "IsRequiredLevelComplete", "data": {"Level": 10}}]}]})";
    game.engine.Mount(pack.path);
    // The bound itself is left out: 9 is below 10 and its tutorial counts as completed, while the
    // one that waits for level 10 is still to be played.
    tutorials.CompleteTutorialUntilLevel(10);
    EXPECT_TRUE(tutorials.HasCompletedTutorial("Level9"));
    EXPECT_FALSE(tutorials.HasCompletedTutorial("Level10"));
}

TEST_F(Tutorials, WhatIsNotThereHoldsNobodyUp) {
    // The first four actions have no prompt, annotation, board or object to work on. Each must let
    // the tutorial go on, so that it arrives at index 4, the tap that nobody makes.
    Install(R"({"tutorials": [{"tutorialID": "A", "actions": [
        {"type": "HidePrompt"}, {"type": "DismissAnnotated"}, {"type": "WaitForMove"},
        {"type": "HighlightObject", "data": {"Request": "Nobody"}}, {"type": "WaitForTap"}]}]})");
    Wait(1);
    EXPECT_EQ(tutorials.CurrentActionIndex(), 4);
    // After one second the mask still blocks touches, since the object might yet appear. Within
    // the next ten the search is given up, the touches are let through and a warning is logged,
    // while the tutorial itself plays on.
    EXPECT_TRUE(tutorials.Canvas().mask->IsBlocking());
    EXPECT_TRUE(Says(logged.Take(), "there is no board to wait for"));
    Wait(10);
    EXPECT_FALSE(tutorials.Canvas().mask->IsBlocking());
    EXPECT_TRUE(Says(logged.Take(), "A tutorial wants to show what is not there: Nobody"));
    EXPECT_TRUE(tutorials.IsPlaying());
}

TEST_F(Tutorials, ACircleOfJumpsDoesNotHoldUpTheGame) {
    // Without the key the jump leads back, and neither action takes any time. Were the circle
    // followed to its end within one step of the game, Wait would never return. With the key "Out"
    // the jump leads past the last action, which ends the tutorial.
    Install(R"({"tutorials": [{"tutorialID": "A", "actions": [
        {"type": "HidePrompt"}, {"type": "JumpToIndex", "data": {"KeyMet": 2, "KeyNotMet": -3, "JumpKey": "Out"}}]}]})");
    Wait(0.5f);
    EXPECT_TRUE(tutorials.IsPlaying());
    tutorials.CurrentJumpKey = "Out";
    Wait(0.1f);
    EXPECT_FALSE(tutorials.IsPlaying());
}

TEST_F(Tutorials, KindsMayBeWrittenInEveryFormThatFilesHave) {
    // A kind may be a name in any case, a number, a number in quotes, or be left out of a
    // prerequisite. Index 3 after half a second means that the prerequisites were met and the
    // first three actions are over, the wait of 0.1 seconds among them.
    Install(R"({"tutorials": [{"tutorialID": "A", "prerequisites": [{}, {"type": 0}, {"type": "always"}], "actions": [
        {"type": "3"}, {"type": "hideprompt"}, {"type": 13, "data": {"SecondsToWait": 0.1}}, {"type": "WAITFORTAP"}]}]})");
    EXPECT_EQ(complaints, "");
    Wait(0.5f);
    EXPECT_EQ(tutorials.CurrentActionIndex(), 3);
}

TEST_F(Tutorials, APartOfAQueryThatMakesNoSenseCostsOnlyItself) {
    // The pot reaches from 450 to 550 both ways, with y pointing up. The lid lies 100 above it, so
    // both together reach up to 650 and have their middle at (500, 550).
    SceneObject& pot = SceneObject::Create("pot");
    pot.Resize({100, 100});
    pot.SetPosition({500, 500});
    SceneObject& lid = SceneObject::Create("lid", &pot);
    lid.Resize({100, 100});
    lid.y = 100;
    struct {
        const char* query;
        Vec2 point;
        // An empty warning means that the query must log nothing. A pair of numbers is a share of
        // the size: 0.25,1 gives 450 + 25 = 475 and 450 + 100 = 550. A bad anchor falls back to
        // the middle of the pot, and parts after a bad one still count.
        const char* warning = "";
    } const cases[] = {
        {"@pot", {500, 500}},
        {"@pot?Anchor=TopLeft", {450, 550}},
        {"@pot?Anchor=5", {550, 500}},
        {"@pot?Anchor=12", {450, 450}},
        {"@pot?Anchor=0.25,1", {475, 550}},
        {"@pot?Anchor=topleft", {500, 500}, "malformed anchor topleft\n"},
        {"@pot?Anchor=", {500, 500}, "malformed query part Anchor=\n"},
        {"@pot?Pulse&ChildPolicy=Encapsulate", {500, 550}, "a query has no parameter Pulse\n"},
        {"@pot?Pulse=1&Anchor=TopLeft", {450, 550}, "a query has no parameter Pulse\n"},
        {"@pot?ChildPolicy=Everything", {500, 550}, "malformed child policy Everything\n"},
    };
    for (auto& [query, point, warning] : cases) {
        const Vec2 found = ObjectRequest::FromText(query).Position().value_or(Vec2());
        EXPECT_LT((found - point).Length(), 0.01f) << query << ": " << found.x << " " << found.y;
        // Take empties the log, so each query answers only for its own warnings.
        EXPECT_EQ(logged.Take(), warning) << query;
    }
}

TEST_F(Tutorials, AVoiceThatStillWaitsIsHeardUnlessAnotherBeginsOrItIsStopped) {
    struct : Tracked {
        std::string text;
        void Hear(const std::string& sound) { text += sound + " "; }
    } heard;
    game.engine.sounds.played.Add(&heard, &decltype(heard)::Hear);
    // The voice without a sound does not replace the waiting chirp, and the stop then applies to
    // that silent one, so the chirp is heard. In the last part nothing comes between the chirp and
    // the stop, and it stays silent.
    tutorials.PlayAudio("vo/chirp", 0.2f);
    tutorials.PlayAudio("", 0);  // a wait for the player without a voice of its own
    tutorials.StopCurrentAudio();
    Wait(0.5f);
    EXPECT_EQ(std::exchange(heard.text, ""), "vo/chirp ");
    tutorials.PlayAudio("vo/chirp", 0.2f);
    // The second voice comes while the first still waits out its 0.2 seconds, and takes its place
    // instead of queueing behind it.
    tutorials.PlayAudio("ui/popup", 0.2f);
    Wait(0.5f);
    EXPECT_EQ(std::exchange(heard.text, ""), "ui/popup ");
    tutorials.PlayAudio("vo/chirp", 0.2f);
    tutorials.StopCurrentAudio();
    Wait(0.5f);
    EXPECT_EQ(heard.text, "");
}

TEST_F(Tutorials, AScreenHearsThatOneBeginsAndEnds) {
    struct : Tracked {
        std::string text;
        void Begin() { text += "begins "; }
        void End() { text += "ends "; }
    } heard;
    auto& listener = SceneObject::Create("listener").Add<TutorialEventListener>();
    listener.OnPlaying.Add(&heard, &decltype(heard)::Begin);
    listener.OnCompleted.Add(&heard, &decltype(heard)::End);
    // The second round installs the same id again. Having ended once does not keep it from playing
    // in a newly installed chapter, but within one chapter it begins once.
    for (int i = 0; i < 2; ++i) {
        Install(R"({"tutorials": [{"tutorialID": "A", "actions": [{"type": "WaitForSeconds"}]}]})");
        Wait(0.5f);
    }
    EXPECT_EQ(heard.text, "begins ends begins ends ");
}
