// What decides which action comes next, and what does something for the player or holds him back.
#include "Waits.h"
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/level/LevelServices.h"
#include "game/tutorial/TutorialController.h"

namespace TutorialActions {
// ---- Jumps: to an action, counted from 0 ----

struct JumpToIndex : ITutorialAction {
    // Chooses between two targets by comparing the controller's current jump key with JumpKey. The
    // comparison is exact, and a key that doesn't match leads to KeyNotMet.
    void Do(TutorialController& tutorials) override {
        // The exchange reads the key and clears it in one step, whether it matches or not. Without
        // the clearing, an old key could decide a later jump as well.
        const bool isMet = std::exchange(tutorials.CurrentJumpKey, "") == JumpKey;
        // One less than the target is stored, so that stepping on from here arrives at it. A
        // target of 3 stores 2, and a target of 0 stores -1, so the index has to stay signed.
        tutorials.SetCurrentActionIndex((isMet ? KeyMet : KeyNotMet) - 1);
    }
    void Describe(Fields& fields) override {
        fields("JumpKey", JumpKey);
        fields("KeyMet", KeyMet);
        fields("KeyNotMet", KeyNotMet);
    }
    std::string JumpKey;
    int KeyMet = 0, KeyNotMet = 0;
};
TUTORIAL_ACTION(JumpToIndex);

struct TriggerFtueStep : ITutorialAction {  // for analytics
    void Do(TutorialController& tutorials) override { tutorials.TryFireFTUEAnalytic(FtueStep); }
    void Describe(Fields& fields) override { fields("FtueStep", FtueStep); }
    std::string FtueStep;
};
TUTORIAL_ACTION(TriggerFtueStep);

// ---- The board ----

struct BlockBoardInput : ITutorialAction {
    // The flag outlasts this action. A lesson that sets it needs DismissBlockBoardInput further on
    // to give the board back.
    void Do(TutorialController& tutorials) override { tutorials.IsBoardBlocked = true; }
};
TUTORIAL_ACTION(BlockBoardInput);

struct DismissBlockBoardInput : ITutorialAction {
    void Do(TutorialController& tutorials) override { tutorials.IsBoardBlocked = false; }
};
TUTORIAL_ACTION(DismissBlockBoardInput);

struct ChangeZorbelAnimation : ITutorialAction {  // of the cook who watches the level
    void Do(TutorialController&) override {
        // The controller may be null, in which case the action does nothing and the lesson goes
        // on.
        if (auto zorbel = LevelServices::Current().matchGame.InGameZorbelAnimationController)
            zorbel->TriggerTutorialAnimationChange(TriggerName);
    }
    void Describe(Fields& fields) override { fields("TriggerName", TriggerName); }
    std::string TriggerName;
};
TUTORIAL_ACTION(ChangeZorbelAnimation);

// ---- Other objects.  They wait until the object is there ----

template<class Widget> static Ref<Widget> WidgetOf(ObjectRequest& request) {
    // The request must have found its object already, because the result is dereferenced
    // unchecked. Callers therefore await UntilFound first.
    Ref<Widget> widget = request.Object()->Get<Widget>();
    // An object of the wrong kind won't change by waiting, so this throws and names the query.
    if (!widget) throw std::runtime_error(request.ToText() + " is nothing of that kind");
    return widget;
}

// Shared body of EnableButton and DisableButton. The constructor fixes the value, which is why
// Describe lists the request but not isOn.
struct SwitchButton : ITutorialAction {
    explicit SwitchButton(bool isOn) : isOn(isOn) {}
    Routine Invoke(Ref<TutorialController>) override {
        // Searching changes a request, since it keeps what it found and when it looked. The copy
        // keeps that state in this run and leaves the action's own request as it was read.
        ObjectRequest request = Request;
        co_await UntilFound(request);
        WidgetOf<Button>(request)->interactable = isOn;
    }
    void Describe(Fields& fields) override { fields("Request", Request); }
    const bool isOn;
    ObjectRequest Request;
};
struct EnableButton : SwitchButton {
    EnableButton() : SwitchButton(true) {}
};
TUTORIAL_ACTION(EnableButton);
struct DisableButton : SwitchButton {
    DisableButton() : SwitchButton(false) {}
};
TUTORIAL_ACTION(DisableButton);

struct PressButton : ITutorialAction {  // for the player, who sees it go down
    Routine Invoke(Ref<TutorialController>) override {
        ObjectRequest request = ButtonID;
        co_await UntilFound(request);
        Ref<Button> button = WidgetOf<Button>(request);
        // Starts the touch without a press, so that the button is seen held down for
        // buttonDownTime before anything happens.
        button->TouchBegan({});
        co_await Seconds(buttonDownTime);
        // Half a second has passed, and the button may have gone with its screen. The Ref is then
        // null and there is nothing left to press.
        if (!button) co_return;
        // The touch is cancelled rather than ended, and the press comes from the explicit call
        // after it. Keep this order, so that the touch is over before the press can change the
        // screen.
        button->TouchCancelled();
        button->Press();
    }
    void Describe(Fields& fields) override { fields("ButtonID", ButtonID); }
    // In seconds.
    static constexpr float buttonDownTime = 0.5f;
    ObjectRequest ButtonID;
};
TUTORIAL_ACTION(PressButton);

struct ToggleScrollListScrolling : ITutorialAction {
    Routine Invoke(Ref<TutorialController>) override {
        ObjectRequest request = Request;
        co_await UntilFound(request);
        Ref<ScrollView> list = WidgetOf<ScrollView>(request);
        // Vertical and Horizontal choose the axes, and Toggle is the value they get. With Vertical
        // set and Toggle false, vertical scrolling stops and the horizontal setting stays as it
        // is.
        if (Horizontal) list->isHorizontal = Toggle;
        if (Vertical) list->isVertical = Toggle;
    }
    void Describe(Fields& fields) override {
        fields("Request", Request);
        fields("Toggle", Toggle);
        fields("Vertical", Vertical);
        fields("Horizontal", Horizontal);
    }
    ObjectRequest Request;
    bool Toggle = false, Vertical = false, Horizontal = false;
};
TUTORIAL_ACTION(ToggleScrollListScrolling);

// ---- Popups ----

struct OpenPopup : ITutorialAction {
    void Do(TutorialController& tutorials) override {
        // The table maps an id to a function that opens the popup. An unknown id is logged and the
        // lesson goes on without it.
        auto open = tutorials.questions.popups.find(PopupID);
        if (open == tutorials.questions.popups.end()) return Log(LogLevel::Warn, "Popup id not recognized.");
        open->second();
    }
    void Describe(Fields& fields) override { fields("PopupID", PopupID); }
    std::string PopupID;
};
TUTORIAL_ACTION(OpenPopup);

struct ClosePopup : ITutorialAction {
    Routine Invoke(Ref<TutorialController>) override {
        ObjectRequest request = PopupId;
        co_await UntilFound(request);
        // The search goes up through the parents, so the query may name an object inside the
        // popup, such as a button.
        auto popup = request.Object()->GetInParents<AbstractPopupController>();
        if (!popup) throw std::runtime_error(PopupId.ToText() + " is no popup");
        // Uses the popup's handler for its close button, so whatever that handler does for a
        // player's press happens here too.
        popup->OnCloseButtonPressed();
    }
    void Describe(Fields& fields) override { fields("PopupId", PopupId); }
    ObjectRequest PopupId;
};
TUTORIAL_ACTION(ClosePopup);
}
