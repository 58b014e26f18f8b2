#pragma once
#include "ObjectRequest.h"
#include "engine/Animator.h"
#include "engine/Template.h"
#include "engine/Widgets.h"

// An arrow beside an object.  Its clips are the ways in which it moves: "BobDown", "SlideLeft" and so on.
class TutorialArrow : public Component {
public:
    void Show(const std::string& animation,
              const std::string& picture);  // "RedUp", "BlueLeft": the one picture, turned
    void Describe(Fields& fields) override { fields("arrow", arrow).Required(); }

private:
    Ref<Image> arrow;
};

// The hand that shows what to tap or where to drag, and the arrows.  They follow their objects.  The hand waits until
// its object is there; when that is lost, it goes and stays away.
class TutorialPointerController : public Component {
public:
    enum class Gesture { Tap, DoubleTap, Swipe };
    struct Pointing {
        Gesture gesture = Gesture::Tap;
        std::vector<ObjectRequest> requests;  // two for a swipe
        bool pointsDown = false, isFlipped = false;
        Vec2 offset = {};
        float delay = 0;  // in seconds, from the moment it is there
    };
    void Point(Pointing pointing);  // in place of the one before
    void DismissPointer();
    bool PointerDisplaying() const { return hand->IsActiveSelf(); }  // until it has faded out

    void AddArrow(ObjectRequest request, const std::string& animation, const std::string& picture, Vec2 offset);
    void DismissArrow(const std::string& key);  // of its query, without the parameters
    void DismissAllArrows();
    void Dismiss(bool skipAnimation);  // the hand and all arrows

    std::optional<Vec2> Target();  // on the canvas, where the player is to tap now
    bool PointsInto(const SceneObject& parent);

    void Created() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    struct Arrow {
        ObjectRequest request;
        Vec2 offset;
        Ref<TutorialArrow> view;
    };
    void Show();
    void OnClipDone(const std::string& clip);
    Vec2 PlaceOfHand(const std::vector<Vec2>& targets) const;

    std::optional<Pointing> pointing;
    std::vector<Arrow> arrows;
    Ref<SceneObject> hand, turned;  // the latter is turned and flipped, so that the hand keeps clear of the edge
    Ref<Animator> animator;
    Curve drag = Curve::FromText("0 0, 0.3 0, 1.1 1, 1.4 1");
    Template<TutorialArrow> arrowTemplate;
    float seconds = 0;  // since the hand was placed
};
