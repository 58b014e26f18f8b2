#include "TutorialBench.h"
#include "packages/FileManagement/TemporaryFolder.h"

#include <fstream>

static testing::AssertionResult Says(const std::string& text, const std::string& part) {
    return (text.contains(part) ? testing::AssertionSuccess() : testing::AssertionFailure()) << text;
}

struct Tutorials : TutorialBench {
    void Install(const std::string& text) {
        tutorials.Install(
            TutorialLibrary::Parse(text, "test", [this](const std::string& each) { complaints += each + "\n"; }));
    }
    std::string complaints;
};

TEST_F(Tutorials, AMistakeCostsItsTutorialOnlyAndIsNamed) {
    Install(R"({"tutorials": [
        {"tutorialID": "A", "prerequisites": [{"type": "Never"}]},
        {"tutorialID": "B", "actions": [{"type": "WaitForTap"}, {"type": "WaitForSeconds", "data": {"SecondsToWait": []}}]},
        {"TutorialId": "C", "actions": [{"type": "WaitForSeconds", "data": {"secondstowait": 60, "Since1.33": 1}}]}]})");
    EXPECT_TRUE(Says(complaints, "test: tutorial 0: Prerequisite 0, Never: "));
    EXPECT_TRUE(Says(complaints, "test: tutorial 1: Action 1, WaitForSeconds: "));
    EXPECT_TRUE(Says(complaints, "test: tutorial 2: Action 0, WaitForSeconds: there is no parameter Since1.33"));
    Step();
    EXPECT_EQ(tutorials.PlayingTutorial(), "C");
    complaints.clear();
    Install("{");
    EXPECT_TRUE(Says(complaints, "test: "));
    EXPECT_FALSE(tutorials.IsPlaying());
}

TEST_F(Tutorials, TheFirstBeginsWhosePrerequisitesAreMetAndARequestWaitsForThoseBeforeIt) {
    Install(R"({"tutorials": [
        {"tutorialID": "Second", "prerequisites": [{"type": "IsTutorialCompleted", "data": {"TutorialID": "First"}},
            {"type": "WaitForRequestToPlay", "data": {"Request": "Second"}}], "actions": [{"type": "WaitForTap"}]},
        {"tutorialID": "First", "actions": [{"type": "WaitForTap"}]}]})");
    tutorials.RequestTutorialToPlay("Second");
    Step();
    EXPECT_EQ(tutorials.PlayingTutorial(), "First");
    tutorials.SetTutorialComplete("First");
    Step();
    EXPECT_EQ(tutorials.PlayingTutorial(), "First") << "one at a time";
    tutorials.MarkCurrentTutorialComplete();
    tutorials.RequestTutorialToPlay("Second");
    Step();
    EXPECT_EQ(tutorials.PlayingTutorial(), "Second");
    tutorials.Reset();
    Wait(0.1f);
    EXPECT_FALSE(tutorials.IsAnyTutorialActive()) << "the request was used up";
}

TEST_F(Tutorials, ARestrictionGoesWithItsChapter) {
    const char* chapter = R"({"tutorials": [{"tutorialID": "A", "actions": [{"type": "WaitForTap"}]}]})";
    Install(chapter);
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
    std::ofstream(pack.path + "/Tutorials/MainMenu.json") << R"({"tutorials": [
        {"tutorialID": "Level9", "prerequisites": [{"type": "Always"}, {"type": "IsRequiredLevelComplete", "data": {"Level": 9}}]},
        {"tutorialID": "Level10", "prerequisites": [{"type": "IsRequiredLevelComplete", "data": {"Level": 10}}]}]})";
    game.engine.Mount(pack.path);
    tutorials.CompleteTutorialUntilLevel(10);
    EXPECT_TRUE(tutorials.HasCompletedTutorial("Level9"));
    EXPECT_FALSE(tutorials.HasCompletedTutorial("Level10"));
}

TEST_F(Tutorials, WhatIsNotThereHoldsNobodyUp) {
    Install(R"({"tutorials": [{"tutorialID": "A", "actions": [
        {"type": "HidePrompt"}, {"type": "DismissAnnotated"}, {"type": "WaitForMove"},
        {"type": "HighlightObject", "data": {"Request": "Nobody"}}, {"type": "WaitForTap"}]}]})");
    Wait(1);
    EXPECT_EQ(tutorials.CurrentActionIndex(), 4);
    EXPECT_TRUE(tutorials.Canvas().mask->IsBlocking());
    EXPECT_TRUE(Says(logged.Take(), "there is no board to wait for"));
    Wait(10);
    EXPECT_FALSE(tutorials.Canvas().mask->IsBlocking());
    EXPECT_TRUE(Says(logged.Take(), "A tutorial wants to show what is not there: Nobody"));
    EXPECT_TRUE(tutorials.IsPlaying());
}
