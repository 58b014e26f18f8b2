#include "ZorbelSkeleton.h"

// ---- What is swapped ----

void ZorbelLook::Describe(Fields& fields) {
    for (std::size_t i = 0; i < looks.size(); ++i) fields(looks[i], weights[i]);
}

void ZorbelLook::LateUpdate(float) {
    Ref<Image> image = Object().Get<Image>();
    if (!image) return;
    if (image->picture != shown) usual = image->picture;
    auto largest = std::ranges::max_element(weights);
    bool isUsual = *largest < 1 - std::reduce(weights.begin(), weights.end());
    image->picture = shown = isUsual ? usual : prefix + looks[std::size_t(largest - weights.begin())];
}

// ---- What follows ----

// In the space of an arm that leads to the left; the other one is mirrored as a whole.
static constexpr Vec2 shoulder = {-84, -142};
static constexpr float upperLength = 68, lowerLength = 78;
static constexpr float restingHatHeight = 44;

static float AngleOf(Vec2 way) { return std::atan2(-way.x, way.y) * 180 / std::numbers::pi_v<float>; }

static void Span(SceneObject& sleeve, Vec2 from, Vec2 to, float length) {
    sleeve.x = from.x;
    sleeve.y = from.y;
    sleeve.rotation = AngleOf(to - from);
    sleeve.scaleY = (to - from).Length() / length;
}

// The elbow points outwards and down.  Where that would make it jump from one side to the other, the arm is straight
// and foreshortened instead.
void ZorbelSkeleton::Bend(const Arm& arm) {
    if (!arm.paw || !arm.upperArm || !arm.foreArm) return;
    Vec2 wrist = {arm.paw->x, arm.paw->y}, way = wrist - shoulder;
    float distance = std::max(way.Length(), 1.0f);
    Vec2 aside = Vec2{-way.y, way.x} * (1 / distance);
    float side = std::clamp((aside.x * -0.8f + aside.y * -0.6f) * 3, -1.0f, 1.0f);
    float part = upperLength / (upperLength + lowerLength), along = std::min(distance * part, upperLength);
    float height = std::sqrt(std::max(upperLength * upperLength - along * along, 0.0f));
    Vec2 elbow = shoulder + way * part + aside * (height * side);
    Span(*arm.upperArm, shoulder, elbow, upperLength);
    Span(*arm.foreArm, elbow, wrist, lowerLength);
    if (arm.hand) arm.hand->rotation = arm.foreArm->rotation;
}

// A long frame counts as a short one: a damped spring that is asked too seldom swings ever wider.
float ZorbelSkeleton::Spring::Follow(float carriedTo, float seconds) {
    static constexpr float stiffness = 170, damping = 12;
    seconds = std::min(seconds, 1 / 30.0f);
    lag -= carriedTo - carrier.value_or(carriedTo);
    carrier = carriedTo;
    speed -= (lag * stiffness + speed * damping) * seconds;
    return lag += speed * seconds;
}

void ZorbelSkeleton::LateUpdate(float seconds) {
    Bend(left);
    Bend(right);
    if (!head || !hatSwing) return;
    hatSwing->rotation = std::clamp(tilt.Follow(head->rotation + Object().rotation, seconds), -18.0f, 18.0f);
    hatSwing->y = restingHatHeight + std::clamp(height.Follow(head->y + Object().y, seconds) * 0.6f, 0.0f, 40.0f);
}

void ZorbelSkeleton::Describe(Fields& fields) {
    fields("pawLeft", left.paw);
    fields("handLeft", left.hand);
    fields("upperArmLeft", left.upperArm);
    fields("foreArmLeft", left.foreArm);
    fields("pawRight", right.paw);
    fields("handRight", right.hand);
    fields("upperArmRight", right.upperArm);
    fields("foreArmRight", right.foreArm);
    fields("head", head);
    fields("hatSwing", hatSwing);
}
