#pragma once
// Small pictures that are born at their object, fly and fade: crumbs, sparkles, confetti.
#include "Animator.h"
#include "Painter.h"
#include "base/RandomNumberProvider.h"

class Particles : public Component {
public:
    std::vector<std::string> pictures;  // each particle shows one of them, in one of the colours
    std::vector<Color> colors;
    Blend blend = Blend::Normal;

    int burst = 0;       // born at once
    float rate = 0;      // born a second after that,
    float duration = 0;  // for so long; 0 is endless
    float delay = 0;     // before all that
    Vec2 area;           // where they are born, about the middle of the object

    // From and to; each particle draws its own.  Angles are degrees to the left, a speed of angle 90 leads upwards.
    Vec2 life = {1, 1}, speed, angle = {0, 360}, size = {40, 40}, rotation, spin;
    Vec2 tumble;               // turns a second about its own width, like paper in the air
    float gravity = 0;         // pixels a second, each second, downwards
    float drag = 0;            // part of the speed that it loses in a second
    Curve growth, fade;        // of size and alpha, over its life from 0 to 1; without them they stay as they are
    bool staysBehind = false;  // where they were born, when the object moves on

    Event<> died;  // the last one is gone, and no more will come
    bool IsAlive() const { return isAlive; }
    int Count() const { return int(particles.size()); }

    void Enabled() override;
    void Disabled() override;
    void Animate(float seconds) override;
    void Draw(Painter& painter, const Rect& rect) override;
    void Describe(Fields& fields) override;

private:
    struct Particle {
        Vec2 position, speed;
        float age, life, size, rotation, spin, tumble;
        std::size_t picture;
        Color color;
    };
    float In(Vec2 range) { return std::lerp(range.x, range.y, random.NextSingle()); }
    void Bear();
    RandomNumberProvider random;
    std::vector<Particle> particles;
    float time = 0, owed = 0;  // since it began; particles that are due
    bool isAlive = false;
};
