/*
 * Checks the mascot's speech on the idle home screen: the bubble's letters and pages, what taps
 * do, the zoom, and the gestures that go with a line. The fixture opens home and records the
 * controller's reports as words in one string, which Told hands over and clears. Tests show a line
 * by its id or wait for him to speak, let time pass, and compare the reports with what is on the
 * screen. The bubble must be showing before it is tapped, as the tap goes to its current centre.
 */
#include "engine/PagedText.h"
#include "game/home/HomeBench.h"
#include "game/mascot/dialogue/DialogueProvider.h"
#include "game/mascot/figure/ZorbelAnimationController.h"
#include "game/mascot/speech/DialogueController.h"
#include "game/mascot/speech/MainMenuZorbelAnimationController.h"
#include "packages/Localisation/LocalisationManager.h"

namespace {
// The mascot on the home screen, and a finger on his speech bubble or beside it.
struct Speech : HomeBench {
    void SetUp() override {
        OpenIdleHome();
        speech = MainMenu().DialogueController;
        // Added before any listener of a test, so the word is already written when a later
        // listener looks at it.
        speech->OnDialogueEnded.Add(speech.Get(),
                                    [this](bool wasSkipped) { told += wasSkipped ? "skipped " : "ended "; });
        speech->Stage->OnZoomOutAnimationEnded.Add(speech.Get(), [this] { told += "zoomedOut "; });
    }
    void Tap(Vec2 place) {
        Finger(TouchPhase::Began, place);
        Finger(TouchPhase::Ended, place);
    }
    void TapBubble() { Tap(Find("speechBubble")->Bounds().Center()); }
    void TapBeside() { Tap({540, 900}); }
    // Throws if the text has no limit on its letters, so it is meant for a line that has been
    // shown.
    int Letters() { return Find("speechText")->Get<PagedText>()->maxVisibleLetters.value(); }
    std::string Told() { return std::exchange(told, ""); }

    Ref<DialogueController> speech;
    std::string told;
};
}

TEST_F(Speech, LettersComeOneByOneAndTheLineEndsByItself) {
    ASSERT_TRUE(speech->ShowDialogue("Dialogue[Win_1]"));
    EXPECT_TRUE(home.IsShowingDialogue());
    Wait(0.5f);
    const int early = Letters();
    Wait(0.5f);
    // Two samples half a second apart show that the letters are still coming and were not all
    // there at once.
    EXPECT_GT(early, 0);
    EXPECT_GT(Letters(), early);
    EXPECT_TRUE(WaitFor([&] { return !speech->IsShowingDialogue(); }));
    EXPECT_EQ(Told(), "ended ");
    EXPECT_FALSE(Find("speechBubble")->IsActive());
}

TEST_F(Speech, EveryFactThatALineNamesIsKnown) {
    const DialogueProvider& mascot = *Project().DialogueProvider;
    for (const DialogueGroupData& group : mascot.Model.DialogueGroups())
        for (const DialogueData& line : group.Dialogues)
            EXPECT_FALSE(mascot.Texts.GetDialogueText(line.DialogueId).contains('{')) << line.DialogueId;
}

TEST_F(Speech, TheBubbleCoversNoMedallionAndIsWiderWhileTheyAreOutOfSight) {
    // Fills the left column far enough to reach the bubble's part of the screen.
    for (int count = 0; count < 8; ++count) HomePage().AddMedallion({mockMedallion, HudColumnPosition::Left});
    Step();
    const SceneObject& bubble = *Find("speechBubble");
    speech->ShowDialogue("Dialogue[Win_1]");
    Wait(0.5f);
    for (SceneObject* medallion : Find("topLeftColumn")->Children())
        EXPECT_EQ(medallion->Bounds().Intersection(bubble.Bounds()).Area(), 0);
    // Measured before the next line, which zooms in, takes the medallions out of sight and so
    // leaves the bubble more room.
    const float narrow = bubble.Bounds().width;
    speech->ShowDialogue("Dialogue[LongAbsence_1]");
    Wait(0.5f);
    EXPECT_GT(bubble.Bounds().width, narrow + 50);
}

TEST_F(Speech, ATapOnTheBubbleCompletesAndEndsTheLineAndOneBesideItEndsItAtOnce) {
    speech->ShowDialogue("Dialogue[Win_1]");
    Wait(0.6f);
    TapBubble();
    // The first tap only brings out the remaining letters; the second one ends the line.
    EXPECT_EQ(Letters(), int(TextOf("speechText").size()));
    TapBubble();
    Wait(0.5f);
    EXPECT_FALSE(speech->IsShowingDialogue());
    // Two taps bring two reports for one line, so a listener must not count on hearing just one.
    EXPECT_EQ(Told(), "ended ended ");

    speech->ShowDialogue("Dialogue[LongAbsence_1]");
    EXPECT_TRUE(speech->Stage->IsZoomedIn());
    Wait(0.5f);
    EXPECT_EQ(Find("tapToSkip")->alpha, 1);
    TapBeside();
    Wait(1);
    EXPECT_FALSE(speech->IsShowingDialogue());
    // A tap beside the bubble skips the line without completing it first, and the report comes
    // before the end of the zoom.
    EXPECT_EQ(Told(), "skipped zoomedOut ");
    EXPECT_EQ(Find("environments")->scaleX, 1);
    // Home has to take presses again once the zoom is over.
    Press("PlayButton");
    EXPECT_TRUE(CurrentPopup());
}

TEST_F(Speech, TheLineThatAListenerShowsIsNotEndedByTheOneBefore) {
    speech->ShowDialogue("Dialogue[Win_1]");
    Wait(0.6f);
    // The first report starts another line from within the call. By the next report the string has
    // grown, so the condition keeps the listener from starting it again.
    speech->OnDialogueEnded.Add(this, [this] {
        if (told == "ended ") speech->ShowDialogue("Dialogue[KitchenTask_Stove]");
    });
    TapBubble();
    Wait(3);
    // The line before must finish its own ending without closing the new one.
    EXPECT_TRUE(speech->IsShowingDialogue());
    EXPECT_EQ(TextOf("speechText").substr(0, 7), "A stove");
}

TEST_F(Speech, ALineWithoutWordsLeavesHomeAsItIs) {
    auto& texts = ServiceManager::Get<LocalisationManager>()->TextLocalisationManager;
    // Makes the texts come out blank, so that the line has an id but no words.
    texts.QABuild = texts.OutputBlank = true;
    EXPECT_FALSE(speech->ShowDialogue("Dialogue[LongAbsence_1]"));
    // The line has to be refused before the zoom starts, as no ending would follow to undo it.
    EXPECT_FALSE(speech->Stage->IsZoomedIn());
    EXPECT_TRUE(logged.Take().contains("Dialogue[LongAbsence_1]"));
}

TEST_F(Speech, ALongTextHasPagesWhichTapsTurn) {
    // A low bubble forces the text onto several pages.
    speech->Object().height = 150;
    speech->ShowDialogue("Dialogue[SideMapCutOff]");
    Wait(0.6f);
    auto& text = *Find("speechText")->Get<PagedText>();
    const int pages = int(text.Pages().size());
    ASSERT_GT(pages, 1);
    for (int page = 0; page < pages; ++page) {
        EXPECT_EQ(text.page, page);
        // The sign for more is shown on every page but the last: with three pages, on 0 and 1.
        EXPECT_EQ(Find("speechMore")->IsActive(), page + 1 < pages);
        TapBubble();  // completes it
        TapBubble();
        Wait(0.1f);
    }
    // The number of reports does not grow with the pages; it is the same two as for a line of one
    // page.
    EXPECT_EQ(Told(), "ended ended ");
}

TEST_F(Speech, NothingStaysShiftedWhateverIsPressedMeanwhile) {
    auto places = [this] {
        // Written out as text, the values are compared without tolerance, so even a small leftover
        // shift fails.
        std::string text = fmt::format("{} {} ", Find("environments")->scaleX, Find("tapToSkip")->alpha);
        for (const char* name : {"environments", "playButton", "topLeftColumn", "rightColumn", "kitchenTasks"})
            text += fmt::format("{} {}, ", Find(name)->x, Find(name)->y);
        return text;
    };
    const std::string atRest = places();
    for (const char* button : {"PlayButton", "SettingsButton", "ProfileButton"})
        for (float moment : {0.1f, 0.4f, 1.5f}) {
            // Each of the nine rounds starts where the last one ended, so a shift left behind by
            // one would also show in the next.
            speech->ShowDialogue("Dialogue[LongAbsence_1]");
            Wait(moment);
            Tap(PlaceOfButton(button));  // ends the line
            Wait(0.2f);
            Tap(PlaceOfButton(button));  // on its way back
            Wait(1.5f);
            // The second tap may or may not have opened a popup, depending on how far the way back
            // had come; both have to end at rest.
            if (CurrentPopup()) PressBack();
            Wait(1.5f);
            EXPECT_EQ(places(), atRest) << button << " after " << moment;
            EXPECT_FALSE(CurrentPopup());
        }
}

TEST_F(Speech, HeSpeaksByHimselfWithGesturesAndReturnsToHisRest) {
    MainMenuZorbelAnimationController& zorbel = *MainMenu().MainMenuZorbelAnimationController;
    ZorbelAnimationController& figure = *zorbel.Object().GetInChildren<ZorbelAnimationController>();
    std::set<std::string> seen;
    auto watch = [&](bool isSpeaking) {
        return WaitFor([&] {
            // The check also collects: every time it is asked it notes the current clip, so seen
            // holds what was played while waiting.
            seen.insert(figure.CurrentAnimationPlaying());
            return speech->IsShowingDialogue() == isSpeaking && zorbel.IsBusy() == isSpeaking;
        });
    };
    EXPECT_FALSE(zorbel.IsBusy());
    Project().Player->SetLevelToPlay(7);  // so far he has nothing to say to a new player
    EXPECT_TRUE(WaitFor([&] { return speech->IsShowingDialogue(); }, 40));
    EXPECT_TRUE(zorbel.IsBusy());
    EXPECT_TRUE(watch(false));
    // The speech can be over before he is back in his usual clip, so that is waited for
    // separately.
    EXPECT_TRUE(WaitFor([&] { return zorbel.IsPlayingDefaultAnimation(); }));
    // Leaves only the idle clips that belong to a gesture, without the one he rests in.
    std::erase_if(seen, [](const std::string& name) { return name == "Home_idle" || !name.ends_with("_idle"); });
    EXPECT_EQ(seen.size(), 1u) << "the gesture of the speech";

    seen.clear();
    speech->ShowDialogue("Dialogue[BackToday_1]");
    // Checked without a wait: the intro has to replace the resting clip in the same call.
    EXPECT_EQ(figure.CurrentAnimationPlaying(), "waving");
    EXPECT_TRUE(watch(false));
    EXPECT_FALSE(seen.contains("Home_talk_IN")) << "that is the way in without an intro";
    EXPECT_FALSE(seen.contains("")) << "he never stands still";
}

TEST_F(Speech, TheFirstTimeScriptEndsItsLinesItselfAndThenHeKeepsQuiet) {
    speech->ShowDialogue("Dialogue[FTUE_Welcome1A]");
    Wait(8);
    // Eight seconds pass and the line is still there, since lines of this script wait for
    // FinishDialogue.
    EXPECT_TRUE(speech->IsShowingDialogue());
    speech->FinishDialogue();
    Wait(1);
    EXPECT_FALSE(speech->IsShowingDialogue());
    // The script's line leaves the dialogue locked, so others are refused until the lock is taken
    // off.
    EXPECT_FALSE(speech->ShowDialogue("Dialogue[Win_1]"));
    speech->SetDialogLock(false);
    EXPECT_TRUE(speech->ShowDialogue("Dialogue[Win_1]"));
    EXPECT_FALSE(speech->ShowDialogue("Dialogue[Odd]"));
    // Only the unknown id is logged; the refusal by the lock is not an error.
    EXPECT_EQ(logged.Take(), "Failed to load dialogueData for Dialogue[Odd]\n");
}
