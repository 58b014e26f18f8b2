/*
 * Simulates the coin's fall with Box2D. The constructor builds a fixed board of walls, dividers
 * and pegs and one moving coin, Update advances the world in equal steps, and Step decides the
 * slot. Callers use pixels and the world metres, so places are converted on the way in and out.
 * Once set, the slot stays, even if the coin still moves.
 */
#include "CoinFall.h"

#include <box2d/box2d.h>
#include <numbers>

static constexpr float stepSeconds = 1.f / 60, pixelsOfMetre = 100, gravity = 18, slowest = 0.05f;

static b2Vec2 InWorld(Vec2 place) { return {place.x / pixelsOfMetre, place.y / pixelsOfMetre}; }

CoinFall::CoinFall(const Field& field, Vec2 start)
    : field(field),
      world(std::make_unique<b2World>(b2Vec2(0, -gravity))) {
    const float right = field.size.x / 2, top = field.size.y / 2;
    // A default body definition is static, so the board does not move. Box2D copies definitions
    // and shapes, which is why they can be temporary and reused.
    b2Body* board = world->CreateBody(std::make_unique<b2BodyDef>().get());
    auto addWall = [&](Vec2 from, Vec2 to) {
        b2EdgeShape wall;
        wall.SetTwoSided(InWorld(from), InWorld(to));
        board->CreateFixture(&wall, 0);
    };
    // The side walls rise above the field by half its height, so a coin that starts above it
    // cannot leave sideways: a height of 800 gives walls up to 800, with the upper edge at 400.
    addWall({-right, top * 2}, {-right, -top});
    addWall({right, top * 2}, {right, -top});
    addWall({-right, -top}, {right, -top});
    // The outer walls already bound the first and last slot, so five slots need four dividers; at
    // a width of 500 they stand at -150, -50, 50 and 150.
    for (int i = 1; i < field.slots; ++i) {
        const float x = -right + field.size.x * float(i) / float(field.slots);
        addWall({x, -top}, {x, -top + field.slotHeight});
    }
    b2CircleShape round;
    round.m_radius = field.pegRadius / pixelsOfMetre;
    for (Vec2 peg : field.pegs) {
        round.m_p = InWorld(peg);
        board->CreateFixture(&round, 0);
    }

    b2BodyDef moving;
    moving.type = b2_dynamicBody;
    moving.position = InWorld(start);
    moving.allowSleep = false;
    coin = world->CreateBody(&moving);
    round.m_p.SetZero();
    round.m_radius = field.coinRadius / pixelsOfMetre;
    b2FixtureDef surface;
    surface.shape = &round;
    surface.density = 1;
    surface.friction = 0.1f;
    surface.restitution = 0.45f;
    coin->CreateFixture(&surface);
}

CoinFall::~CoinFall() = default;

void CoinFall::Update(float seconds) {
    // The remainder is kept for the next call: 0.04 seconds give two steps and leave about 0.007.
    for (time += seconds; time >= stepSeconds; time -= stepSeconds) Step();
}

void CoinFall::Step() {
    world->Step(stepSeconds, 8, 3);
    const float height = Place().y + field.size.y / 2;
    // The coin counts as in a slot once its underside is in the lowest third of the dividers'
    // height.
    const bool isInSlot = height - field.coinRadius < field.slotHeight / 3,
               isAtRest = coin->GetLinearVelocity().Length() < slowest;
    // With five slots, x = 0 gives 0.5 * 5 and so slot 2, and the clamp keeps a coin at the right
    // edge from giving 5. A coin at rest outside a slot is pushed towards the middle at 0.5 metres
    // per second, or to the right if it is exactly there.
    if (isInSlot && !slot)
        slot = std::clamp(int((Place().x / field.size.x + 0.5f) * float(field.slots)), 0, field.slots - 1);
    else if (isAtRest && !slot)  // it may balance on a peg or on a wall
        coin->ApplyLinearImpulseToCenter({coin->GetMass() * (Place().x > 0 ? -0.5f : 0.5f), 0}, true);
}

Vec2 CoinFall::Place() const {
    const b2Vec2 place = coin->GetPosition();
    return {place.x * pixelsOfMetre, place.y * pixelsOfMetre};
}

float CoinFall::Rotation() const { return coin->GetAngle() * 180 / std::numbers::pi_v<float>; }
