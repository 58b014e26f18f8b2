#pragma once
#include "engine/Widgets.h"

// A picture that clips swap.  Each look is a number from 0 to 1, and the largest is shown, so that also a cross-fade
// between two clips swaps it in one frame.  Where no clip asks for a look, the image has its own picture, which may
// change.
class ZorbelLook : public Component {
public:
    void LateUpdate(float seconds) override;
    void Describe(Fields& fields) override;

protected:
    ZorbelLook(std::string prefix, std::vector<const char*> looks)
        : prefix(std::move(prefix)),
          looks(std::move(looks)),
          weights(this->looks.size()) {}

private:
    std::string prefix;  // of the pictures' names
    std::vector<const char*> looks;
    std::vector<float> weights;
    std::string usual, shown;  // pictures
};

// His moods: <Track object="face" won="1 1, 1.1 1, 1.1 0"/>
class ZorbelFace : public ZorbelLook {
public:
    ZorbelFace() : ZorbelLook("cat-", {"won", "reward", "joke", "sly", "alarmed", "lost", "cross"}) {}
};

class ZorbelPaw : public ZorbelLook {
public:
    ZorbelPaw() : ZorbelLook("zorbel-paw-", {"fist", "thumb"}) {}
};

// Clips move Zorbel's paws, his head and his body.  This lets the sleeves follow the paws with bent elbows, and the hat
// lag behind the head.
class ZorbelSkeleton : public Component {
public:
    void LateUpdate(float seconds) override;
    void Describe(Fields& fields) override;

private:
    struct Arm {
        Ref<SceneObject> paw, hand, upperArm, foreArm;  // the hand turns with the sleeve, the paw on top of that
    };
    struct Spring {  // how far something hangs behind what carries it
        std::optional<float> carrier;
        float lag = 0, speed = 0;
        float Follow(float carriedTo, float seconds);
    };
    static void Bend(const Arm& arm);

    Arm left, right;
    Ref<SceneObject> head, hatSwing;
    Spring tilt, height;
};
