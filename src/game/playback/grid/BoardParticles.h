#pragma once
#include "base/RandomNumberProvider.h"
#include "game/playback/templates/EntityViewTable.h"

class GridEntityView;

// From where an effect comes.
struct EffectSource {
    Vec2 place;
    Color color;
    float rotation = 0;             // of its "up"
    Ref<GridEntityView> view = {};  // what it may follow
};

// All bits and lights that fly over the board.  Their chance is not that of the rules.
class BoardParticles : public Component {
public:
    void Emit(const ParticleEffect& effect, const EffectSource& source);
    void Advance(float seconds);
    void Draw(Painter& painter, const Rect& rect) override;

private:
    struct Particle {
        const ParticleEffect* effect;
        Name pictureName;
        std::shared_ptr<const Picture> picture;  // found when it is first drawn
        Color color;
        Vec2 place, velocity;
        float rotation, spin, size, age;
        Ref<GridEntityView> followed;
        Vec2 followedPlace;
    };
    static void DrawRing(Painter& painter, float radius, float width, Color color, Blend blend);

    std::vector<Particle> particles;
    RandomNumberProvider random;
};
