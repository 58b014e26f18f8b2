#pragma once
#include "EntityViewTable.h"
#include "base/RandomNumberProvider.h"

// All bits and lights that fly over the board.  Their chance is not that of the rules.
class BoardParticles : public Component {
public:
    void Emit(const ParticleEffect& effect, Vec2 place, Color color);
    void Advance(float seconds);
    void Draw(Painter& painter, const Rect& rect) override;

private:
    struct Particle {
        const ParticleEffect* effect;
        std::shared_ptr<const Picture> picture;
        Color color;
        Vec2 place, velocity;
        float rotation, spin, age = 0;
    };
    std::vector<Particle> particles;
    RandomNumberProvider random;
};
