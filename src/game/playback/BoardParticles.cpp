/*
 * Creates particles for effects, moves them and draws them over the board. Emit appends them up to
 * a common limit, Advance ages them and removes those whose duration is over, and Draw looks up a
 * picture when it is first needed. A negative age means that the particle still waits for its
 * start. Particles point to their ParticleEffect, which has to outlive them.
 */
#include "BoardParticles.h"

#include "GridEntityView.h"
#include "engine/Engine.h"

#include <numbers>

static constexpr std::size_t mostParticles = 600;

void BoardParticles::Emit(const ParticleEffect& effect, const EffectSource& source) {
    Vec2 from = Transform::Of({}, source.rotation) * effect.offset;
    float turn = random.NextSingle(0, effect.spread);
    // At the limit the rest of the burst is dropped. With spread 360, count 4, angle 0 and turn
    // 30, bit 1 with a random part of 0.3 gets 30 + 360 * 1.3 / 4 = 147, less 180 makes -33
    // degrees.
    for (int i = 0; i < effect.count && particles.size() < mostParticles; ++i) {
        // Evenly around, so that few bits too fly to all sides.
        float degrees = std::fmod(turn + effect.spread * (float(i) + random.NextSingle(0, 0.6f)) / float(effect.count),
                                  effect.spread)
                        - effect.spread / 2 + effect.angle;
        // An angle of 0 gives (0, 1) and one of 90 gives (1, 0). The source's rotation runs the
        // other way round, so it is subtracted.
        float angle = (degrees - source.rotation) * std::numbers::pi_v<float> / 180;
        Vec2 direction = {std::sin(angle), std::cos(angle)};
        // For a follower, source.place goes into followedPlace and not into place, since Draw adds
        // the two.
        bool follows = effect.follows && source.view;
        particles.push_back(
            {.effect = &effect,
             .color = effect.color.value_or(source.color),
             .place = from + (follows ? Vec2() : source.place) + direction * random.NextSingle(0, effect.radius),
             .velocity = direction * (effect.speed * random.NextSingle(0.6f * (1 - effect.variety), 1)),
             .rotation = effect.spin == 0 ? source.rotation : random.NextSingle(0, 360),
             .spin = random.NextSingle(-effect.spin, effect.spin),
             .size = random.NextSingle(1 - effect.variety, 1),
             .age = -effect.delay - (effect.count > 1 ? random.NextSingle(0, 0.02f) : 0),
             .followed = follows ? source.view : nullptr,
             .followedPlace = follows ? source.place : Vec2()});
    }
}

void BoardParticles::Advance(float seconds) {
    for (Particle& particle : particles) {
        particle.age += seconds;
        // Done for waiting particles too, so that a delayed one starts where the view is by then.
        if (particle.followed) particle.followedPlace = particle.followed->GetTokenLocalPosition();
        if (particle.age < 0) continue;
        // The lower bound keeps a long step from reversing the flight: drag 4 over 0.5 seconds
        // would give a factor of -1.
        particle.velocity = particle.velocity * std::max(0.0f, 1 - particle.effect->drag * seconds);
        particle.velocity.y -= particle.effect->gravity * seconds;
        particle.place += particle.velocity * seconds;
        particle.rotation += particle.spin * seconds;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.effect->duration; });
}

void BoardParticles::Draw(Painter& painter, const Rect&) {
    Transform board = painter.transform;
    for (Particle& particle : particles) {
        if (particle.age < 0) continue;
        if (!particle.picture) particle.picture = Engine::Current().pictures.Find(particle.effect->picture);
        const ParticleEffect& effect = *particle.effect;
        float part = particle.age / effect.duration;
        float grown = EasingUtil::tweenTo(part, effect.growth);
        // Divided by the picture's width, so that effect sizes are widths on the board: size 0.5
        // with a picture 100 wide gives a scale of 0.005.
        float size = std::lerp(effect.size, effect.endSize, grown) * particle.size / particle.picture->size.x;
        painter.transform =
            board * Transform::Of(particle.followedPlace + particle.place, particle.rotation, {size, size});
        Vec2 full = particle.picture->size;
        // Full strength for the first half of the duration, then an even fade: a part of 0.75
        // gives 0.5.
        painter.Draw(*particle.picture, {-full.x / 2, -full.y / 2, full.x, full.y},
                     particle.color.Faded(std::min(1.0f, 2 - 2 * part)), effect.blend);
    }
}
