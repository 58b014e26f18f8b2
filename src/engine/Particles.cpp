/*
 * Runs a small simulation for one object and draws it. Enabled sets the clock back by the delay
 * and puts the burst into `owed`; Animate moves the particles, removes the old ones, adds what the
 * rate brings and calls Bear for each whole particle owed. When no more will come and the last has
 * gone, it raises `died` and rests until it is enabled again. Draw derives size, alpha and
 * tumbling from the age alone.
 */
#include "Particles.h"

#include "Engine.h"

#include <numbers>

void Particles::Enabled() {
    isAlive = true;
    time = -delay;
    owed = float(burst);
}

// Ends everything at once, without raising `died`.
void Particles::Disabled() {
    particles.clear();
    isAlive = false;
}

void Particles::Bear() {
    float way = In(angle) * std::numbers::pi_v<float> / 180;
    Particle particle = {.position = Vec2{random.NextSingle() - 0.5f, random.NextSingle() - 0.5f} * area,
                         .speed = Vec2{std::cos(way), std::sin(way)} * In(speed),
                         .age = 0,
                         .life = In(life),
                         .size = In(size),
                         .rotation = In(rotation),
                         .spin = In(spin),
                         .tumble = In(tumble),
                         .picture = std::size_t(random.Next(std::max(1, int(pictures.size())))),
                         .color = colors.empty() ? Color() : colors[std::size_t(random.Next(int(colors.size())))]};
    // These live on the screen from birth: the object's transform is applied once here, and Draw
    // then leaves it out.
    if (staysBehind) {
        Transform place = Object().ToScreen();
        particle.position = place * particle.position;
        particle.speed = particle.speed * place.Scale();
        particle.size *= place.Scale();
    }
    particles.push_back(particle);
}

void Particles::Animate(float seconds) {
    if (!isAlive) return;
    for (Particle& particle : particles) {
        particle.age += seconds;
        // The exponential makes drag independent of the frame rate: two steps of 0.05 s slow a
        // particle as much as one of 0.1 s.
        particle.speed = particle.speed * std::exp(-drag * seconds) - Vec2{0, gravity * seconds};
        particle.position += particle.speed * seconds;
        particle.rotation += particle.spin * seconds;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.life; });
    time += seconds;
    if (time < 0) return;
    bool isBearing = rate > 0 && (duration == 0 || time < duration);
    // When the delay ends within a frame, only the rest of it counts: from -0.02, a step of 0.05
    // leads to 0.03, and a rate of 100 owes 3 particles, not 5.
    if (isBearing) owed += rate * std::min(seconds, time);
    // The fraction stays for later frames: a rate of 10 at 0.05 s a frame bears one in every
    // second frame.
    for (; owed >= 1; --owed) Bear();
    if (isBearing || !particles.empty()) return;
    // Set before the event, so that a listener already finds it over and may start it again.
    isAlive = false;
    died.Raise();
}

void Particles::Draw(Painter& painter, const Rect& rect) {
    Transform own = painter.transform, space = staysBehind ? Transform() : own * Transform::Of(rect.Center());
    for (const Particle& particle : particles) {
        auto picture = pictures.empty() ? nullptr : Engine::Current().pictures.Find(pictures[particle.picture]);
        if (!picture) continue;
        float part = particle.age / particle.life;
        float width = particle.size * (growth.keys.empty() ? 1 : growth.At(part, 1));
        float height = width * picture->size.y / picture->size.x;
        // Flattens the picture as it turns: with tumble 1 it is a line at 0.25 s and upside down
        // at 0.5 s.
        float turned = std::cos(particle.age * particle.tumble * 2 * std::numbers::pi_v<float>);
        painter.transform = space * Transform::Of(particle.position, particle.rotation, {1, turned});
        painter.Draw(*picture, {-width / 2, -height / 2, width, height},
                     particle.color.Faded(fade.keys.empty() ? 1 : fade.At(part, 1)), blend);
    }
    // The loop has replaced the transform for each particle; whoever draws next needs the old one.
    painter.transform = own;
}

void Particles::Describe(Fields& fields) {
    fields("pictures", pictures);
    fields("colors", colors);
    fields("blend", blend);
    fields("burst", burst);
    fields("rate", rate);
    fields("duration", duration);
    fields("delay", delay);
    fields("area", area);
    fields("life", life);
    fields("speed", speed);
    fields("angle", angle);
    fields("size", size);
    fields("rotation", rotation);
    fields("spin", spin);
    fields("tumble", tumble);
    fields("gravity", gravity);
    fields("drag", drag);
    fields("growth", growth);
    fields("fade", fade);
    fields("staysBehind", staysBehind);
    fields("died", died);
}
