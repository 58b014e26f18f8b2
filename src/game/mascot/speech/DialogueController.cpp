/*
 * Runs one spoken line at a time with separate routines for letters, page timer, fade and voice.
 * ShowDialogue stops what the previous line left running, prepares the first page and fades the
 * bubble in. The end of that fade starts the letters, their end starts the page timer, and the
 * timer calls NextPage just as a tap on the bubble does, until EndLastPage. `speaking` is held
 * from ShowDialogue until a fade-out has finished, and taps count only in that time. Style, speed,
 * delays and voice are all read from `currentDialogue`, so it is set before any of them is needed.
 */
#include "DialogueController.h"

#include "MainMenuZorbelAnimationController.h"
#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/pages/Tab.h"
#include "game/save/Player.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/settings/models/FTUESettingsModel.h"

namespace {
struct DialogueStyle {
    bool zoomsIn = false;
    bool fadesOut = true, zoomsOut = false;  // at the end of the last page
    bool staysAudible = false;               // the voice may outlast the line
    bool keepsButtons = false;               // a tutorial points at them
};
}
static const DialogueStyle& StyleOf(const DialogueData& dialogue) {
    // Indexed by the number of the enum value, so the rows must keep the order of
    // DialogueStyleEnum, and a new style needs a row here. Fields that are left out take the
    // defaults above: Normal fades out, does not zoom and cuts the voice off.
    static constexpr DialogueStyle styles[] = {
        /* Normal */ {},
        /* Focused */ {.zoomsIn = true, .zoomsOut = true},
        /* FTUEFocused */ {.zoomsIn = true, .fadesOut = false},
        /* DailyEventFocused */ {.zoomsIn = true, .zoomsOut = true, .staysAudible = true},
        /* DailyEventFocusedTutorial */ {.zoomsIn = true, .zoomsOut = true, .staysAudible = true, .keepsButtons = true},
        /* DailyEventZoomIn */ {.zoomsIn = true, .staysAudible = true},
        /* DailyEventZoomOut */ {.zoomsOut = true, .staysAudible = true}};
    return styles[int(dialogue.StyleEnum)];
}

void DialogueController::Created() {
    provider = Project().DialogueProvider;
    // Alpha 0 also makes the first fade-in use the pop, which Fade keeps for a fully hidden
    // bubble.
    bubble->alpha = 0;
    bubble->SetActive(false);
}

// Some of his animations mark the moment at which the voice begins.
void DialogueController::Started() {
    if (auto& zorbel = MainMenu().MainMenuZorbelAnimationController)
        zorbel->OnSkeletonEventFired.Add(this, [this](const std::string& event) {
            // Outside a line the event is ignored, since currentDialogue would still be the
            // previous one.
            if (event == "StartVO" && speaking) StartVoiceOverAudio();
        });
}

static void EndDialogueAnimations() {
    if (auto& zorbel = MainMenu().MainMenuZorbelAnimationController) zorbel->EndDialogueAnimations();
}

// ---- Showing a line ----

bool DialogueController::ShowDialogue(const std::string& dialogueId, bool playAnimations, float inTime,
                                      bool forceDelays) {
    const DialogueData* dialogue = provider ? provider->GetDialogueById(dialogueId) : nullptr;
    if (dialogue) return ShowDialogue(*dialogue, playAnimations, inTime, forceDelays);
    Log(LogLevel::Error, "Failed to load dialogueData for " + dialogueId);
    return false;
}

bool DialogueController::ShowDialogueWithSmoothTransition(const DialogueData& dialogue) {
    auto& zorbel = MainMenu().MainMenuZorbelAnimationController;
    // The dialogue is captured by value, because the callback may run after the caller's reference
    // has ended. True means only that the request was taken: ShowDialogue can still refuse the
    // line when the moment comes.
    return zorbel && zorbel->RequestDialogueSmoothTransitionFrame([self = Ref(this), dialogue] {
        if (self) self->ShowDialogue(dialogue);
    });
}

bool DialogueController::ShowDialogue(const DialogueData& dialogue, bool playAnimations, float inTime,
                                      bool forceDelays) {
    const HomeServices& home = HomeServices::Current();
    if (isDialogueLocked && home.RefreshFTUEState() == FTUEState::eFTUEFinished) return false;
    const std::string text = provider->Texts.GetDialogueText(dialogue.DialogueId);
    if (Trimmed(text).empty()) {  // nobody would zoom out again
        Log(LogLevel::Error, "There are no words for " + dialogue.DialogueId);
        return false;
    }
    // Every refusal comes before this point, so a line that cannot be shown leaves the present one
    // undisturbed.
    StopLine();
    OnDialogueStarted.Raise();
    Player& player = *Project().Player;
    player.TryFireFTUEAnalytic(dialogue.DialogueId, player.ReachedLevel());

    currentDialogue = dialogue;
    displayTextInTime = inTime;
    forceFTUEDelays = forceDelays;
    hasTriggeredVoiceOver = false;
    // Successive lines in a zoomed view do not start the zoom again.
    if (StyleOf(dialogue).zoomsIn && !Stage->IsZoomedIn()) Stage->StartZoomIn(StyleOf(dialogue).keepsButtons);
    if (auto& zorbel = MainMenu().MainMenuZorbelAnimationController; zorbel && playAnimations)
        zorbel->PlayDialogueAnimations(dialogue.IntroAnim, dialogue.LoopAnim);
    // Has to follow StartZoomIn, which changes IsZoomedIn at once: the room for the bubble depends
    // on whether the buttons are about to leave.
    FindRoom();
    speechLabel->text = text;
    speech->page = 0;
    // With no letter visible the page counts as unrevealed, and so the end of the fade-in starts
    // the letters.
    speech->maxVisibleLetters = 0;
    speaking = HomeServices::Current().attention.Take("a line of the mascot");
    if (home.screen && home.screen->TopUIin()) home.screen->PlayerHudAnimateOut();
    SpeechFadeIn();
    return true;
}

// The bubble covers no button that stays; its tail still points at the mascot.
void DialogueController::FindRoom() {
    const bool doButtonsStay = !Stage->IsZoomedIn() || StyleOf(currentDialogue).keepsButtons;
    const Rect whole = Object().Bounds(), free = doButtonsStay ? Stage->BetweenButtons(whole) : whole;
    // Bounds are divided by the screen scale to get this object's own units. If the whole runs
    // from 0 to 1000, the free part from 200 to 900 and the scale is 2, shift is 25 and the width
    // becomes -150, a difference from the full width.
    const float scale = Object().ToScreen().Scale(), shift = (free.Center().x - whole.Center().x) / scale;
    bubble->width = (free.width - whole.width) / scale;
    // Needs the bubble's old x, so it must run before the next line. When the bubble goes from 0
    // to 25, the tail's x falls by 25.
    tail->x += bubble->x - shift;
    bubble->x = shift;
}

// The fade is stopped too: a fade-out left running would switch the bubble off and release
// `speaking` in the middle of the next line.
void DialogueController::StopLine() {
    for (Routine* routine : {&letters, &pageTimer, &fading, &voice}) routine->Stop();
    StopVoice();
}

// ---- The bubble ----

void DialogueController::SpeechFadeIn() {
    canSkip = true;
    fading.Stop();
    fading = StartRoutine(Fade(/*isIn=*/true));
}

// canSkip goes off at once, but `speaking` stays until Fade has ended; between the two,
// IsFadingOut is true and taps are ignored.
void DialogueController::SpeechFadeOut() {
    if (!speaking) return;
    canSkip = false;
    fading.Stop();
    fading = StartRoutine(Fade(/*isIn=*/false));
    auto& screen = HomeServices::Current().screen;
    if (screen && !screen->TopUIin()) (void)screen->PlayerHudAnimateInAfterDialogue();
}

// Starts from the present alpha, so a fade that is turned round does not jump. The curve gives
// progress in both directions: fading out from 0.4, a progress of 0.5 gives 0.2. The values after
// the loop make the end exact, wherever the last frame fell.
Routine DialogueController::Fade(bool isIn) {
    bubble->SetActive(true);
    const float before = bubble->alpha, length = fade.keys.empty() ? 0 : fade.keys.back().time;
    for (float time = 0; time <= length; time += Engine::Current().delta) {
        bubble->alpha = std::lerp(before, float(isIn), std::clamp(fade.At(time, 0), 0.0f, 1.0f));
        // A bubble that is still partly visible comes back without the pop.
        if (isIn && before == 0) bubble->scale = pop.At(time, 1);
        co_await NextFrame();
    }
    bubble->alpha = isIn;
    bubble->scale = 1;
    if (isIn) {
        if (!IsPageRevealed()) StartTextAnimation();  // a tap may have been faster
        StartVoiceOverAudio();
    } else {
        bubble->SetActive(false);
        speaking.reset();
    }
}

// ---- Letters and pages ----

PagedText::Page DialogueController::ShownPage() const {
    const auto pages = speech->Pages();
    return pages[std::size_t(std::clamp(speech->page, 0, int(pages.size()) - 1))];
}

bool DialogueController::IsLastPage() const { return speech->page + 1 >= int(speech->Pages().size()); }

// Letters are counted from the start of the whole text, not of the page, and endLetter is one past
// the page's last. No limit at all counts as revealed, hence INT_MAX.
bool DialogueController::IsPageRevealed() const {
    return speech->maxVisibleLetters.value_or(INT_MAX) >= ShownPage().endLetter;
}

void DialogueController::RevealPage() {
    letters.Stop();
    speech->maxVisibleLetters = ShownPage().endLetter;
}

void DialogueController::StartTextAnimation() {
    letters.Stop();
    letters = StartRoutine(RevealLetters());
}

Routine DialogueController::RevealLetters() {
    const PagedText::Page page = ShownPage();
    // A given time is spread over each page anew: with 2 seconds, a page of 40 letters takes 0.05
    // seconds for each.
    const float secondsForLetter = displayTextInTime > 0 ? displayTextInTime / float(page.endLetter - page.firstLetter)
                                                         : secondsToShowNextLetter[int(currentDialogue.SpeedEnum)];
    int shown = page.firstLetter;
    // `next` is the moment at which the next letter is due, so a slow frame catches up: at 0.07
    // seconds a letter, a frame of 0.2 seconds shows 3. If the time for a letter is 0, the loop is
    // passed over and the page appears whole.
    for (double next = MainLoop::Current().time; secondsForLetter > 0 && shown < page.endLetter;) {
        for (; next < MainLoop::Current().time && shown < page.endLetter; next += secondsForLetter) ++shown;
        speech->maxVisibleLetters = shown;
        co_await NextFrame();
    }
    speech->maxVisibleLetters = page.endLetter;
    StartPageTimer();
}

void DialogueController::StartPageTimer() {
    pageTimer.Stop();
    pageTimer = StartRoutine(WaitForNextPage(PageTime()));
}

Routine DialogueController::WaitForNextPage(float seconds) {
    co_await Seconds(seconds);
    NextPage();
}

// Seconds for which a revealed page stays. The count is one less than the page's letters: first 10
// and end 31 give 20, which at 0.5 seconds each makes 10 seconds of reading. forceFTUEDelays goes
// before the rule of the style.
float DialogueController::PageTime() const {
    const PagedText::Page page = ShownPage();
    const float letterCount = float(page.endLetter - 1 - page.firstLetter);
    const float readingTime = displayDurationPerCharacter * letterCount;
    if (forceFTUEDelays) return FTUEPageTime(letterCount);
    switch (currentDialogue.StyleEnum) {
        using enum DialogueStyleEnum;
    case Normal:
    case Focused: return readingTime + fixedTimeUntilNextPage;
    case FTUEFocused: return FTUEPageTime(letterCount);
    // dailyEventPageTime is a floor for these two styles and a ceiling for the tutorial: 10
    // seconds of reading stay 10 here, but become 1.5 there.
    case DailyEventFocused:
    case DailyEventZoomIn: return std::max(readingTime, dailyEventPageTime);
    case DailyEventFocusedTutorial: return std::min(readingTime, dailyEventPageTime);
    case DailyEventZoomOut: return readingTime;
    }
    return readingTime;
}

// Each line of the first-time script has its own pace; a line that is not part of it has that of the last one.
float DialogueController::FTUEPageTime(float letterCount) const {
    const auto steps = Project().GlobalRemoteSettingsProvider->GetDataModelCopy<FTUESettingsModel>().ftueDialogueSteps;
    // An id that is not among the steps gives steps.size(). With 5 steps and 3 entries in a list,
    // that 5 is held to index 2; an empty list gives the usual value.
    const auto step = std::size_t(std::ranges::find(steps, currentDialogue.DialogueId) - steps.begin());
    auto of = [step](const std::vector<float>& list, float usual) {
        return list.empty() ? usual : list[std::min(step, list.size() - 1)];
    };
    return of(displayDurationPerCharacterFTUE, displayDurationPerCharacter) * letterCount
           + of(fixedTimeUntilNextFTUE, fixedTimeUntilNextPage);
}

void DialogueController::NextPage() {
    pageTimer.Stop();
    if (!IsPageRevealed()) {
        RevealPage();
        // RevealPage has stopped the routine that starts this timer after its last letter, so it
        // is started here.
        StartPageTimer();
        // Completing the last page already reports the end; EndLastPage reports it again when the
        // page is left.
        if (IsLastPage()) OnDialogueEnded.Raise(false);
    } else if (!IsLastPage()) {
        ++speech->page;
        StartTextAnimation();
    } else
        EndLastPage();
}

// FTUEFocused is the one style that does not fade out: its bubble, animations and `speaking` stay
// until another line or FinishDialogue. The event comes last, so that a listener who shows the
// next line at once finds this one's zoom and voice settled.
void DialogueController::EndLastPage() {
    const DialogueStyle& style = StyleOf(currentDialogue);
    letters.Stop();
    if (style.fadesOut) {
        SpeechFadeOut();
        EndDialogueAnimations();
    }
    if (style.zoomsOut) Stage->StartZoomOut(style.keepsButtons);
    if (!style.staysAudible) StopVoice();
    OnDialogueEnded.Raise(false);
}

// ---- Ending it early ----

void DialogueController::FinishDialogue() {
    pageTimer.Stop();
    letters.Stop();
    voice.Stop();
    SpeechFadeOut();
    EndDialogueAnimations();
    const bool isFTUE = currentDialogue.StyleEnum == DialogueStyleEnum::FTUEFocused;
    // Once the first-time script is finished, this makes ShowDialogue refuse further lines until
    // SetDialogLock(false).
    if (isFTUE) isDialogueLocked = true;
    if (isFTUE || StyleOf(currentDialogue).zoomsOut) Stage->StartZoomOut(StyleOf(currentDialogue).keepsButtons);
}

// A first-time line only has its page completed and keeps its bubble; others are finished. Both
// report the end with true, where NextPage reports false.
void DialogueController::Skip() {
    if (currentDialogue.StyleEnum == DialogueStyleEnum::FTUEFocused) {
        RevealPage();
        FTUEDialogueSkipped.Raise();
    } else
        FinishDialogue();
    StopVoice();
    OnDialogueEnded.Raise(true);
}

// Taps count wherever a tutorial may hold them back, but not those on a popup.
void DialogueController::Update(float) {
    if (!speaking) return;
    nextPage->SetActive(!IsLastPage());
    const Ref<Tab> page = Object().GetInParents<Tab>();
    const bool isInFront = (!page || page->IsFocused()) && !CurrentScene().PopupManager->CurrentPopup();
    if (!canSkip || !isInFront) return;
    Engine& engine = Engine::Current();
    for (const Touch& touch : engine.input.touches) {
        if (touch.phase != TouchPhase::Began || touch.finger < Touch::mouse) continue;
        const bool isOnBubble = TapAreaToAdvanceDialogue->Bounds().Contains(engine.ToCanvas(touch.position));
        // Returning after the first new touch keeps two fingers that land together from turning a
        // page and skipping the line in one frame.
        return isOnBubble ? NextPage() : Skip();
    }
}

// ---- His voice ----

// Once a line: an animation may start it before the bubble has come.
void DialogueController::StartVoiceOverAudio() {
    if (std::exchange(hasTriggeredVoiceOver, true)) return;
    voice.Stop();
    voice = StartRoutine(Speak());
}

Routine DialogueController::Speak() {
    if (currentDialogue.VoiceOverDelay > 0) co_await Seconds(currentDialogue.VoiceOverDelay);
    // Noted only after the delay, so that a line stopped while it waits leaves StopVoice nothing
    // to stop.
    lastTriggeredVoiceOverAudio = currentDialogue.VoiceOverEvent;
    if (!lastTriggeredVoiceOverAudio.empty() && !HomeServices::Current().IsFurnishing())
        Engine::Current().sounds.Play(lastTriggeredVoiceOverAudio);
}

// The name is cleared as it is read, so a second call, such as that of the next line's StopLine
// after a Skip, does nothing.
void DialogueController::StopVoice() {
    const std::string event = std::exchange(lastTriggeredVoiceOverAudio, "");
    if (!event.empty()) Engine::Current().sounds.StopSound(event);
}

void DialogueController::Describe(Fields& fields) {
    fields("Stage", Stage).Required();
    fields("speech", speech).Required();
    fields("speechLabel", speechLabel).Required();
    fields("bubble", bubble).Required();
    fields("tail", tail).Required();
    fields("TapAreaToAdvanceDialogue", TapAreaToAdvanceDialogue).Required();
    fields("nextPage", nextPage).Required();
    fields("fade", fade);
    fields("pop", pop);
    fields("secondsToShowNextLetterNormal", secondsToShowNextLetter[int(DialogueSpeedEnum::Neutral)]);
    fields("secondsToShowNextLetterSlow", secondsToShowNextLetter[int(DialogueSpeedEnum::Slow)]);
    fields("secondsToShowNextLetterFast", secondsToShowNextLetter[int(DialogueSpeedEnum::Fast)]);
    fields("fixedTimeUntilNextPage", fixedTimeUntilNextPage);
    fields("displayDurationPerCharacter", displayDurationPerCharacter);
    fields("fixedTimeUntilNextFTUE", fixedTimeUntilNextFTUE);
    fields("displayDurationPerCharacterFTUE", displayDurationPerCharacterFTUE);
}
