// What puts the hand, the arrows, the bubble and the darkness on the screen, and takes them away again.
#include "Waits.h"
#include "game/match/LevelData.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/guidance/TutorialCanvas.h"

namespace TutorialActions {
using Pointer = TutorialPointerController;

// ---- The hand ----

static Routine Point(Ref<TutorialController> tutorials, Pointer::Pointing pointing, bool waits = true) {
    // Shared by the tap, double tap and swipe. It hands the pointing over first and then, if asked
    // to, waits for a target. The parameters are taken by value because the routine outlives the
    // call that made it.
    Pointer& pointer = *tutorials->Canvas().pointer;
    pointer.Point(std::move(pointing));
    const double start = MainLoop::Current().time;
    // Ends on a target or when patience runs out, counted from the moment of the request. A query
    // that matches nothing therefore can't hold the lesson for good.
    auto isOver = [&] { return pointer.Target() || MainLoop::Current().time - start >= ScreenMaskingSystem::patience; };
    // Asked once before awaiting, so a hand that already has its target doesn't go through Until.
    if (waits && !isOver()) co_await Until(isOver);
    // The wait can also end by time, so the target is asked for again to tell the two apart. A
    // timeout is logged and the lesson goes on.
    if (waits && !pointer.Target()) Log(LogLevel::Warn, "The hand of a tutorial finds nothing to show");
}

struct AnnotatedTap : ITutorialAction {  // goes on when the hand is there
    // Returns the routine of Point instead of awaiting it, so this is a plain function. Skip is
    // passed inverted: true means that the lesson goes on without waiting for the hand and without
    // a warning if it finds nothing.
    Routine Invoke(Ref<TutorialController> tutorials) override {
        return Point(tutorials,
                     {.requests = {Request},
                      .pointsDown = Direction == "Down",
                      .isFlipped = Flipped,
                      .offset = {OffsetX, OffsetY},
                      .delay = Delay},
                     !Skip);
    }
    void Describe(Fields& fields) override {
        fields("Request", Request);
        fields("OffsetX", OffsetX);
        fields("OffsetY", OffsetY);
        fields("Direction", Direction);
        fields("Flipped", Flipped);
        fields("Skip", Skip);
        fields("Delay", Delay);
    }
    ObjectRequest Request;
    // Compared exactly with "Down". Other text, including "down" or none, gives a hand that
    // doesn't point down.
    std::string Direction;
    float OffsetX = 0, OffsetY = 0, Delay = 0;
    bool Flipped = false, Skip = false;
};
TUTORIAL_ACTION(AnnotatedTap);

struct AnnotatedDoubleTap : ITutorialAction {
    Routine Invoke(Ref<TutorialController> tutorials) override {
        return Point(tutorials, {.gesture = Pointer::Gesture::DoubleTap, .requests = {Request}});
    }
    void Describe(Fields& fields) override { fields("Request", Request); }
    ObjectRequest Request;
};
TUTORIAL_ACTION(AnnotatedDoubleTap);

struct AnnotatedSwipe : ITutorialAction {
    // Both requests go to the pointer in the order RequestA, RequestB, so exchanging them changes
    // the gesture.
    Routine Invoke(Ref<TutorialController> tutorials) override {
        return Point(tutorials, {.gesture = Pointer::Gesture::Swipe, .requests = {RequestA, RequestB}});
    }
    void Describe(Fields& fields) override {
        fields("RequestA", RequestA);
        fields("RequestB", RequestB);
    }
    ObjectRequest RequestA, RequestB;
};
TUTORIAL_ACTION(AnnotatedSwipe);

// Shared end of the dismissing actions. It orders nothing itself, so the caller must have told the
// pointer to dismiss something first, or the wait may not end. The lambda refers to the parameter,
// which lives in the routine as long as the wait does.
static Routine UntilHandHasGone(Ref<Pointer> pointer) {
    if (pointer->PointerDisplaying()) co_await Until([&pointer] { return !pointer->PointerDisplaying(); });
}

struct DismissAnnotated : ITutorialAction {
    // Not a coroutine itself: the hand is dismissed during the call to Invoke, and the returned
    // routine is just the wait for it to disappear.
    Routine Invoke(Ref<TutorialController> tutorials) override {
        Ref<Pointer> pointer = tutorials->Canvas().pointer;
        pointer->DismissPointer();
        return UntilHandHasGone(pointer);
    }
};
TUTORIAL_ACTION(DismissAnnotated);

// ---- Arrows ----

struct ShowArrow : ITutorialAction {
    void Do(TutorialController& tutorials) override {
        tutorials.Canvas().pointer->AddArrow(Request, Animation, Asset, {OffsetX, OffsetY});
    }
    void Describe(Fields& fields) override {
        fields("Request", Request);
        fields("Animation", Animation);
        fields("Asset", Asset);
        fields("OffsetX", OffsetX);
        fields("OffsetY", OffsetY);
    }
    ObjectRequest Request;
    std::string Animation, Asset;
    float OffsetX = 0, OffsetY = 0;
};
TUTORIAL_ACTION(ShowArrow);

struct DismissArrow : ITutorialAction {
    Routine Invoke(Ref<TutorialController> tutorials) override {
        Ref<Pointer> pointer = tutorials->Canvas().pointer;
        pointer->DismissArrow(Request);
        return UntilHandHasGone(pointer);
    }
    void Describe(Fields& fields) override { fields("Request", Request); }
    // Plain text rather than an ObjectRequest. This action searches for nothing and passes the
    // text on to name the arrow.
    std::string Request;
};
TUTORIAL_ACTION(DismissArrow);

struct DismissAllArrows : ITutorialAction {
    Routine Invoke(Ref<TutorialController> tutorials) override {
        Ref<Pointer> pointer = tutorials->Canvas().pointer;
        pointer->DismissAllArrows();
        return UntilHandHasGone(pointer);
    }
};
TUTORIAL_ACTION(DismissAllArrows);

// ---- The bubble ----

struct ShowPrompt : SpokenAction {  // in place of the one before; goes on when it is there
    // Starts the voice and reports the step before the bubble appears, so neither is held up by
    // its animation. Waiting for the voice to end is not part of this action.
    Routine Invoke(Ref<TutorialController> tutorials) override {
        tutorials->PlayAudio(AudioId, AudioDelay);
        // The id of the text also serves as the name of the analytics step, so renaming a text
        // renames the step.
        tutorials->TryFireFTUEAnalytic(TextID);
        TutorialPromptController& prompt = *tutorials->Canvas().prompt;
        prompt.Show(TextID, Position.value, {OffsetX, OffsetY}, SkipAnimation);
        // Comes after Show, because the bottom text belongs to the prompt that has just been put
        // up.
        if (ShowBottomText) prompt.ShowBottomText(BottomTextYOffset);
        // The wait is for the movement alone. A prompt that stands still already lets the lesson
        // go on without awaiting.
        if (prompt.IsMoving()) co_await Until([&prompt] { return !prompt.IsMoving(); });
    }
    void Describe(Fields& fields) override {
        fields("TextID", TextID);
        fields("Position", Position);
        fields("OffsetX", OffsetX);
        fields("OffsetY", OffsetY);
        fields("SkipAnimation", SkipAnimation);
        fields("ShowBottomText", ShowBottomText);
        fields("BottomTextYOffset", BottomTextYOffset);
        SpokenAction::Describe(fields);
    }
    // Wraps the position so that Describe can read it from text with rules of its own.
    struct Place {  // any letter case; the whole screen for what is none
        WidgetPosition value{};
        std::string ToText() const { return fmt::format("{}", value); }
        static Place FromText(const std::string& text) {
            Place place;
            // A position that can't be read costs a warning and leaves the default place, so one
            // bad word in a lesson doesn't stop it.
            try {
                FromJson(Json(text), place.value, {.anyCase = true});
            } catch (const DataError& error) {
                Log(LogLevel::Warn, std::string("The place of a tutorial's prompt: ") + error.what());
            }
            return place;
        }
    };
    std::string TextID;
    Place Position;
    float OffsetX = 0, OffsetY = 0, BottomTextYOffset = 0;
    bool SkipAnimation = false, ShowBottomText = false;
};
TUTORIAL_ACTION(ShowPrompt);

struct HidePrompt : ITutorialAction {
    Routine Invoke(Ref<TutorialController> tutorials) override {
        TutorialPromptController& prompt = *tutorials->Canvas().prompt;
        // Dismiss comes before the question whether the prompt moves. The other way round, a
        // resting prompt would end the action before its animation had begun.
        prompt.Dismiss(SkipAnimation);
        if (prompt.IsMoving()) co_await Until([&prompt] { return !prompt.IsMoving(); });
    }
    void Describe(Fields& fields) override { fields("SkipAnimation", SkipAnimation); }
    bool SkipAnimation = false;
};
TUTORIAL_ACTION(HidePrompt);

// ---- The darkness ----

struct HighlightObject : ITutorialAction {
    void Do(TutorialController& tutorials) override {
        // The request is added before the alpha is set, so the object is already registered when
        // the darkness changes. The alpha belongs to the mask and not to the request: after
        // highlights with 0.5 and then 0.8, the mask is at 0.8.
        tutorials.Canvas().mask->AddUnmaskedObjectRequest(Request, SpecialMask);
        tutorials.Canvas().mask->SetAlpha(Alpha);
    }
    // Answers from the query alone, so the cells can be asked for before the action has run or the
    // board exists.
    std::vector<GridIndex> HighlightedCells() const override { return Request.AvoidedCells(); }
    void Describe(Fields& fields) override {
        fields("Request", Request);
        fields("SpecialMask", SpecialMask);
        fields("Alpha", Alpha);
    }
    ObjectRequest Request;
    std::string SpecialMask;
    float Alpha = 0.5f;
};
TUTORIAL_ACTION(HighlightObject);

struct UnHighlightObject : ITutorialAction {
    void Do(TutorialController& tutorials) override { tutorials.Canvas().mask->RemoveUnmaskedObjectRequest(Request); }
    void Describe(Fields& fields) override { fields("Request", Request); }
    // Text again, as in DismissArrow: the mask is told which request to drop, and no object is
    // looked up.
    std::string Request;
};
TUTORIAL_ACTION(UnHighlightObject);

struct RemoveAllHighlights : ITutorialAction {
    void Do(TutorialController& tutorials) override { tutorials.Canvas().mask->ClearUnmaskedObjectRequests(); }
};
TUTORIAL_ACTION(RemoveAllHighlights);

// ---- Other objects ----

struct ChangeVisibility : ITutorialAction {
    // Common body of HideObject and ShowHiddenObject, which differ in the alpha they pass.
    explicit ChangeVisibility(float alpha) : alpha(alpha) {}
    Routine Invoke(Ref<TutorialController>) override {
        ObjectRequest request = Request;
        co_await UntilFound(request);
        // Changes the alpha and leaves the object active. That matters for ShowHiddenObject: a
        // search drops inactive objects but still finds one whose alpha is 0.
        request.Object()->alpha = alpha;
    }
    void Describe(Fields& fields) override { fields("Request", Request); }
    const float alpha;
    ObjectRequest Request;
};
struct HideObject : ChangeVisibility {
    HideObject() : ChangeVisibility(0) {}
};
TUTORIAL_ACTION(HideObject);
struct ShowHiddenObject : ChangeVisibility {
    // Sets full alpha, not the value from before HideObject. An object that was half transparent
    // comes back opaque.
    ShowHiddenObject() : ChangeVisibility(1) {}
};
TUTORIAL_ACTION(ShowHiddenObject);
}
