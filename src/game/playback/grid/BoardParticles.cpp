/*
 * Emit turns an effect into particles, Advance ages and moves them and drops those whose time is
 * up, and Draw paints them as pictures or rings. An age below zero means that a particle still
 * waits, so both later steps pass over it. Particles point to their effect without owning it, so
 * the effect must outlive them.
 */
#include "BoardParticles.h"

#include "GridEntityView.h"
#include "engine/Engine.h"

#include <numbers>

static constexpr std::size_t mostParticles = 600;

void BoardParticles::Emit(const ParticleEffect& effect, const EffectSource& source) {
    auto* part = source.view && !effect.pictureOf.empty() ? source.view->Look().FindPart(effect.pictureOf) : nullptr;
    const std::string& name = part ? part->picture : effect.picture;
    // With neither a picture nor a ring there is nothing to draw.
    if (name.empty() && effect.ringWidth <= 0) return;
    Vec2 from = Transform::Of({}, source.rotation) * effect.offset;
    // One random turn for the whole burst. With a spread of 360 and 4 bits, each has a step of 90
    // degrees and strays up to 54 into it. The remainder wraps it back into the spread, which is
    // then centred on the effect's angle.
    float turn = random.NextSingle(0, effect.spread);
    for (int i = 0; i < effect.count && particles.size() < mostParticles; ++i) {
        // Evenly around, so that few bits too fly to all sides.
        float degrees = std::fmod(turn + effect.spread * (float(i) + random.NextSingle(0, 0.6f)) / float(effect.count),
                                  effect.spread)
                        - effect.spread / 2 + effect.angle;
        // Zero degrees points up and 90 along x, hence the sine for x. The source's rotation
        // counts the other way, so it is subtracted.
        float angle = (degrees - source.rotation) * std::numbers::pi_v<float> / 180;
        Vec2 direction = {std::sin(angle), std::cos(angle)};
        bool follows = effect.follows && source.view;
        // A variety of 0.5 gives sizes from 0.5 to 1 and speeds from 0.3 to 1 of the effect's.
        // Several bits wait up to 0.02 seconds more than the delay, so that they do not all start
        // at once.
        particles.push_back(
            {.effect = &effect,
             .pictureName = name,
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
        // Done before the age is tested, so that a waiting particle starts where its view is by
        // then. Once there is no view to follow, the last place stays.
        if (particle.followed) particle.followedPlace = particle.followed->GetTokenLocalPosition();
        if (particle.age < 0) continue;
        // A drag of 2 over 0.1 seconds leaves 0.8 of the velocity. The floor of zero keeps a long
        // frame from turning it round.
        particle.velocity = particle.velocity * std::max(0.0f, 1 - particle.effect->drag * seconds);
        particle.velocity.y -= particle.effect->gravity * seconds;
        particle.place += particle.velocity * seconds;
        particle.rotation += particle.spin * seconds;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.effect->duration; });
}

// Brightest near its outer edge.
void BoardParticles::DrawRing(Painter& painter, float radius, float width, Color color, Blend blend) {
    static constexpr std::uint32_t steps = 48, across = 3;
    static const auto triangles = [] {
        std::vector<std::uint32_t> all;
        for (std::uint32_t step = 0; step < steps; ++step)
            for (std::uint32_t band = 0; band + 1 < across; ++band) {
                // The last step joins up with the first again, which closes the ring.
                std::uint32_t here = step * across + band, next = (step + 1) % steps * across + band;
                all.insert(all.end(), {here, here + 1, next, next, here + 1, next + 1});
            }
        return all;
    }();
    std::array<Vertex, steps * across> corners;
    for (std::uint32_t step = 0; step < steps; ++step) {
        Vec2 way = Transform::Of({}, 360.0f * float(step) / steps) * Vec2(1, 0);
        // With a radius of 100 and a width of 20 the three circles lie at 80, 97 and 100, and only
        // the middle one has colour. The floor keeps a wide ring from passing through its centre.
        corners[step * across] = {way * std::max(0.0f, radius - width), {}, color.Faded(0)};
        corners[step * across + 1] = {way * std::max(0.0f, radius - width * 0.15f), {}, color};
        corners[step * across + 2] = {way * radius, {}, color.Faded(0)};
    }
    painter.Draw(nullptr, corners, triangles, blend);
}

void BoardParticles::Draw(Painter& painter, const Rect&) {
    Transform board = painter.transform;
    for (Particle& particle : particles) {
        if (particle.age < 0) continue;
        const ParticleEffect& effect = *particle.effect;
        float part = particle.age / effect.duration;
        float size = std::lerp(effect.size, effect.endSize, EasingUtil::tweenTo(part, effect.growth)) * particle.size;
        // Fading is the last share of the life: at 0.25, a particle that is 0.9 through has 0.4 of
        // its colour left.
        Color color =
            effect.fading > 0 ? particle.color.Faded(std::min(1.0f, (1 - part) / effect.fading)) : particle.color;
        float rotation = effect.isAligned
                             ? std::atan2(particle.velocity.y, particle.velocity.x) * 180 / std::numbers::pi_v<float>
                             : particle.rotation;
        painter.transform = board * Transform::Of(particle.followedPlace + particle.place, rotation);
        if (effect.ringWidth > 0) {
            DrawRing(painter, size / 2, effect.ringWidth, color, effect.blend);
            continue;
        }
        if (!particle.picture) particle.picture = Engine::Current().pictures.Find(particle.pictureName.ToText());
        // The size is the width; the height follows from the picture's proportions.
        Vec2 full = particle.picture->size * (size / particle.picture->size.x);
        painter.Draw(*particle.picture, {-full.x / 2, -full.y / 2, full.x, full.y}, color, effect.blend);
    }
}
