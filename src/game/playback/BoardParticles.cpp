#include "BoardParticles.h"

#include "engine/Engine.h"

#include <numbers>

static constexpr std::size_t mostParticles = 600;

void BoardParticles::Emit(const ParticleEffect& effect, Vec2 place, Color color) {
    float turn = random.NextSingle(0, effect.spread);
    for (int i = 0; i < effect.count && particles.size() < mostParticles; ++i) {
        // Evenly around, so that few bits too fly to all sides.
        float degrees = std::fmod(turn + effect.spread * (float(i) + random.NextSingle(0, 0.6f)) / float(effect.count),
                                  effect.spread)
                        - effect.spread / 2;
        float angle = degrees * std::numbers::pi_v<float> / 180;
        Vec2 direction = {std::sin(angle), std::cos(angle)};
        particles.push_back({.effect = &effect,
                             .color = effect.color.value_or(color),
                             .place = place + direction * random.NextSingle(0, effect.radius),
                             .velocity = direction * (effect.speed * random.NextSingle(0.6f, 1)),
                             .rotation = effect.spin == 0 ? 0 : random.NextSingle(0, 360),
                             .spin = random.NextSingle(-effect.spin, effect.spin),
                             .age = -random.NextSingle(0, 0.02f)});
    }
}

void BoardParticles::Advance(float seconds) {
    for (Particle& particle : particles) {
        particle.age += seconds;
        particle.velocity.y -= particle.effect->gravity * seconds;
        particle.place += particle.velocity * seconds;
        particle.rotation += particle.spin * seconds;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.effect->duration; });
}

void BoardParticles::Draw(Painter& painter, const Rect&) {
    Transform board = painter.transform;
    for (Particle& particle : particles) {
        if (!particle.picture) particle.picture = Engine::Current().pictures.Find(particle.effect->picture);
        const ParticleEffect& effect = *particle.effect;
        float part = std::max(0.0f, particle.age / effect.duration);
        float size = std::lerp(effect.size, effect.endSize, part) / particle.picture->size.x;
        painter.transform = board * Transform::Of(particle.place, particle.rotation, {size, size});
        Vec2 full = particle.picture->size;
        painter.Draw(*particle.picture, {-full.x / 2, -full.y / 2, full.x, full.y},
                     particle.color.Faded(std::min(1.0f, 2 - 2 * part)), effect.blend);
    }
}
