// What holds a tutorial until something has happened.  A wait for the player has no time limit; one that nothing could
// end is over at once, and says so in the log.
#include "Waits.h"

#include "engine/Engine.h"
#include "engine/TextEntry.h"
#include "engine/Widgets.h"
#include "game/framework/Refs.h"
#include "game/framework/application/EventNotifier.h"
#include "game/framework/input/Gestures.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/level/LevelServices.h"
#include "game/match/MatchGameController.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/guidance/ObjectRequest.h"

namespace TutorialActions {
struct WaitForSeconds : ITutorialAction {
    Routine Invoke(Ref<TutorialController>) override { co_await Seconds(SecondsToWait); }
    void Describe(Fields& fields) override { fields("SecondsToWait", SecondsToWait); }
    float SecondsToWait = 0;
};
TUTORIAL_ACTION(WaitForSeconds);

struct WaitForMove : ITutorialAction {  // that the board has taken
    Routine Invoke(Ref<TutorialController> tutorials) override {
        // Lives in the routine, so the subscription ends with it, also when the lesson is cut off.
        Heard move;
        MatchGameController* match = LevelServices::Current().matchGame.MatchGameController();
        // Without a match no move could ever be raised, so this throws instead of waiting for
        // good.
        if (!match) throw std::runtime_error("there is no board to wait for");
        // Subscribed when the action starts, so a move made earlier doesn't count.
        match->level.events.OnPlayerSuccessfulMove.Add(&move, &Heard::OnRaised);
        co_await Until([&] { return move.isRaised; });
        tutorials->StopCurrentAudio();
    }
};
TUTORIAL_ACTION(WaitForMove);

struct WaitForTap : ITutorialAction {  // beside the interface; with the flag anywhere, also on the darkness
    Routine Invoke(Ref<TutorialController> tutorials) override {
        // Declared before the gesture that reports to it. Locals are destroyed in reverse order,
        // so the gesture goes first.
        Heard touch;
        TapGesture tap;
        tap.OnTappedEvent.Add(&touch, &Heard::OnRaised);
        Project().GestureService->AddGesture(&tap);
        // Adds a second source for the same flag. The tap gesture stays registered, and whichever
        // comes first ends the wait.
        if (IgnoreHighlights) Project().GestureService->AddToAnyTouch(&touch, &Heard::OnRaised);
        co_await Until([&] { return touch.isRaised; });
        Engine::Current().sounds.Play("ui/select");
        tutorials->StopCurrentAudio();
    }
    void Describe(Fields& fields) override { fields("IgnoreHighlights", IgnoreHighlights); }
    bool IgnoreHighlights = false;
};
TUTORIAL_ACTION(WaitForTap);

// Of any of the objects, also of those that come while it waits.  A toggle is a button, and so is a text entry here.
struct WaitForButtonPress : SpokenAction {
    Routine Invoke(Ref<TutorialController> tutorials) override {
        tutorials->PlayAudio(AudioId, AudioDelay);
        Heard press;
        ObjectRequest request = ButtonID;
        std::vector<Ref<SceneObject>> watched;
        // Looks at the objects again in each frame and subscribes to the new ones until one is
        // pressed. Finding none is no error here; the loop just goes on.
        while (!press.isRaised) {
            for (auto& object : request.Objects()) {
                // Without this list an object would be subscribed to again in each frame.
                // Objects() returns everything it has found, not just what is new.
                if (Contains(watched, object)) continue;
                watched.push_back(object);
                // One press on one of the objects is enough, since they all raise the same flag.
                // An object that is neither button nor text entry ends the wait with an error.
                if (auto button = object->Get<Button>())
                    button->click.Add(&press, &Heard::OnRaised);
                else if (auto entry = object->Get<TextEntry>())
                    entry->selected.Add(&press, &Heard::OnRaised);
                else
                    throw std::runtime_error("nobody can press " + ButtonID.ToText());
            }
            // Running each frame costs little, because the request itself limits how often it
            // searches the scene.
            co_await NextFrame();
        }
        tutorials->StopCurrentAudio();
    }
    void Describe(Fields& fields) override {
        fields("ButtonID", ButtonID);
        SpokenAction::Describe(fields);
    }
    ObjectRequest ButtonID;
};
TUTORIAL_ACTION(WaitForButtonPress);

struct WaitOnInputField : ITutorialAction {  // until the player has finished an edit
    Routine Invoke(Ref<TutorialController>) override {
        Heard end;
        ObjectRequest request = InputFieldID;
        co_await Until([&] { return bool(request.Object()); });
        auto entry = request.Object()->Get<TextEntry>();
        if (!entry) throw std::runtime_error("nobody can write into " + InputFieldID.ToText());
        // Leaving the field and submitting the text both count as the end of the edit, so both
        // raise the same flag.
        entry->deselected.Add(&end, &Heard::OnRaised);
        entry->submitted.Add(&end, &Heard::OnRaised);
        // The entry may be destroyed while the player is writing. No event could come from it
        // then, so its disappearance ends the wait too.
        co_await Until([&] { return end.isRaised || !entry; });
    }
    void Describe(Fields& fields) override { fields("InputFieldID", InputFieldID); }
    ObjectRequest InputFieldID;
};
TUTORIAL_ACTION(WaitOnInputField);

struct WaitForGameEvent : SpokenAction {
    // Hears all events of the notifier and picks out its own by id. The id is copied in before the
    // subscription.
    struct Listener : Heard {
        std::string eventID;
        // The |= keeps a hit. With eventID "a", the events "a" and then "b" give true and again
        // true, where a plain assignment would lose the first before the wait looks.
        void OnEvent(const std::string& raised) { isRaised |= raised == eventID; }
    };
    Routine Invoke(Ref<TutorialController> tutorials) override {
        tutorials->PlayAudio(AudioId, AudioDelay);
        Listener listener;
        listener.eventID = EventID;
        Project().EventNotifier->OnEventFiredEvent.Add(&listener, &Listener::OnEvent);
        co_await Until([&] { return listener.isRaised; });
        tutorials->StopCurrentAudio();
    }
    void Describe(Fields& fields) override {
        fields("EventID", EventID);
        SpokenAction::Describe(fields);
    }
    std::string EventID;
};
TUTORIAL_ACTION(WaitForGameEvent);

struct WaitForObject : ITutorialAction {  // and, if it is a popup, until that has come to rest
    Routine Invoke(Ref<TutorialController>) override {
        ObjectRequest request = ObjectID;
        co_await Until([&] {
            Ref<SceneObject> object = request.Object();
            // The popup stays null if IsPopup is off or if no parent is a popup. Finding the
            // object is then enough.
            auto popup = object && IsPopup ? object->GetInParents<AbstractPopupController>() : nullptr;
            // Object and popup are looked up anew at each check, so an object that vanishes before
            // its popup has come to rest must be found again.
            return object && (!popup || popup->IsAtRest());
        });
    }
    void Describe(Fields& fields) override {
        fields("ObjectID", ObjectID);
        fields("IsPopup", IsPopup);
    }
    ObjectRequest ObjectID;
    bool IsPopup = false;
};
TUTORIAL_ACTION(WaitForObject);

struct WaitForVisibleObject : ITutorialAction {  // until it has faded in
    Routine Invoke(Ref<TutorialController>) override {
        ObjectRequest request = ObjectID;
        co_await Until([&] {
            Ref<SceneObject> object = request.Object();
            // Compares with exactly 1, so a fade has to end on that value; 0.99 still waits. The
            // alpha is the object's own, and its parents are not asked.
            return object && object->alpha == 1;
        });
    }
    void Describe(Fields& fields) override { fields("ObjectID", ObjectID); }
    ObjectRequest ObjectID;
};
TUTORIAL_ACTION(WaitForVisibleObject);
}
