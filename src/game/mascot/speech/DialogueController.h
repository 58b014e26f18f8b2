#pragma once
#include "DialogueStage.h"
#include "engine/PagedText.h"
#include "game/mascot/dialogue/DialogueProvider.h"
#include "game/menu/PlayerAttention.h"

// The mascot's speech bubble on the home screen.  It shows a dialogue page by page and letter by letter, with his
// animations and voice.  A tap on the bubble completes or turns the page, a tap beside it ends the line.
//
// Every ShowDialogue returns whether a line shows: without one, no end of it will be reported.
class DialogueController : public Component {
public:
    Event<> OnDialogueStarted;
    Event<bool> OnDialogueEnded;  // true: the player has skipped it.  May come twice for a line that nothing follows
    Event<> FTUEDialogueSkipped;  // a line of the first-time script, which stays until FinishDialogue

    bool ShowDialogue(const std::string& dialogueId, bool playAnimations = true, float inTime = 0,
                      bool forceFTUEDelays = false);
    // `inTime`: the seconds for the letters of a page, 0 for the dialogue's own speed.
    bool ShowDialogue(const DialogueData& dialogue, bool playAnimations = true, float inTime = 0,
                      bool forceFTUEDelays = false);
    // When the mascot's present motion has come round.  False: he is busy.
    bool ShowDialogueWithSmoothTransition(const DialogueData& dialogue);
    bool IsShowingDialogue() const { return bool(speaking); }
    bool IsFadingOut() const { return speaking && !canSkip; }

    void NextPage();
    void FinishDialogue();  // at once
    void SpeechFadeIn();
    void SpeechFadeOut();

    // While it is on, he says nothing; the first-time script is not held back.  Each visit begins with it off.
    void SetDialogLock(bool isLocked) { isDialogueLocked = isLocked; }

    Ref<DialogueStage> Stage;  // zoom and buttons, with their events

    void Created() override;
    void Started() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void StopLine();  // letters, timer, fade and voice
    void FindRoom();
    Routine Fade(bool isIn);
    void Skip();

    PagedText::Page ShownPage() const;
    bool IsLastPage() const;
    bool IsPageRevealed() const;
    void RevealPage();
    void StartTextAnimation();
    Routine RevealLetters();
    void StartPageTimer();
    Routine WaitForNextPage(float seconds);
    float PageTime() const;
    float FTUEPageTime(float letterCount) const;
    void EndLastPage();

    void StartVoiceOverAudio();
    Routine Speak();
    void StopVoice();

    Ref<PagedText> speech;
    Ref<Label> speechLabel;
    Ref<SceneObject> bubble, tail, TapAreaToAdvanceDialogue, nextPage;
    Curve fade, pop;  // of the bubble's opacity and size, over seconds

    // Seconds: for a letter, by DialogueSpeedEnum; then for a page to be read.
    std::array<float, 3> secondsToShowNextLetter = {0.07f, 0.12f, 0.01f};
    float fixedTimeUntilNextPage = 0, displayDurationPerCharacter = 0.5f;
    static constexpr float dailyEventPageTime = 1.5f;
    std::vector<float> fixedTimeUntilNextFTUE, displayDurationPerCharacterFTUE;  // by line of the first-time script

    Ref<DialogueProvider> provider;
    DialogueData currentDialogue;
    Routine letters, pageTimer, fading, voice;
    std::string lastTriggeredVoiceOverAudio;
    float displayTextInTime = 0;
    PlayerAttention::Token speaking;  // while a line shows
    bool canSkip = false, isDialogueLocked = false;
    bool forceFTUEDelays = false, hasTriggeredVoiceOver = false;
};
