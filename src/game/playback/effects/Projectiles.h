#pragma once
// What flies off a special.  It has a view and a clock of its own, and goes on when the special is gone.
#include "game/playback/grid/GridView.h"

class Projectile : public Component {
public:
    struct Flight {
        Vec2 target;
        float duration = 0;
        TweenType easingFunction = TweenType::Linear;
        float waitTimeForDestruction = 0;  // after it has arrived
        std::function<void()> onDestinationReached;
    };
    void Animate(float seconds) override;

protected:
    template<class T> static void Launch(GridView& gridView, const EntityViewTemplate& look, Vec2 start, Flight flight);
    virtual void Begin() {}
    virtual void MoveTo(float part) = 0;  // of the way
    virtual void Arrive() {}

    Ref<GridView> gridView;
    Ref<GridEntityView> view;
    Vec2 start;
    Flight flight;
    float elapsed = 0;
    bool hasArrived = false;
};

// Flies straight on until nobody sees it.
class AnimatedRocket : public Projectile {
public:
    static void Launch(GridView& gridView, const EntityViewTemplate& look, Vec2 start, float degrees, float speed);

private:
    void Begin() override;
    void MoveTo(float part) override;
};

// Flies to its target in an arc that is never the same.
class AnimatedRocketCurve : public Projectile {
public:
    struct Settings : BaseTokenPlaybackInformation {           // of its view: "AnimatedRocketCurve"
        float theta = 45;                                      // degrees between the way and how it sets off
        float triangleOffset = 1.5f, hypotenuseLength = 1.5f;  // how far it swings out: at least, and by chance
        float minimumCPDistance = 1;                           // of the two points that shape the arc
        TweenType easingFunction = TweenType::Sine_EaseInOut;
        EffectRef endExplosionParticle;
        ViewRef targetEffectPrefab;  // marks where it will land
        void Describe(Fields& fields) override;
    };
    static void Launch(GridView& gridView, const EntityViewTemplate& look, Vec2 start, Vec2 target, float duration,
                       std::function<void()> onDestinationReached = {});

private:
    void Begin() override;
    void MoveTo(float part) override;
    void Arrive() override;
    Vec2 controlPoint1, controlPoint2;
    Ref<GridEntityView> targetEffect;
};

// Grows until it touches its target, and then holds it.
class ScalingBeam : public Projectile {
public:
    static void Launch(GridView& gridView, const EntityViewTemplate& look, Vec2 start, Flight flight);

private:
    void Begin() override;
    void MoveTo(float part) override;
};
