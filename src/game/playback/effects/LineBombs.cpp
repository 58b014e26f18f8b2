// Rockets that clear rows and columns.
#include "IOnRemoveAction.h"
#include "Projectiles.h"

namespace {
// Swells, and then leaves as a rocket to each side.
template<int... degrees> struct LineBombEffect : RemoveEffect<LineBombEffect<degrees...>> {
    EffectRef initialExplosionParticle, rippleObject;
    ViewRef rocketPrefab;
    float rocketVelocity = 0;
    ClipRef activationClip;
    std::string sfxEvent;
    void Describe(Fields& fields) override {
        fields("initialExplosionParticle", initialExplosionParticle);
        fields("rippleObject", rippleObject);
        fields("rocketPrefab", rocketPrefab).Required();
        fields("rocketVelocity", rocketVelocity).Required();
        fields("activationClip", activationClip);
        fields("sfxEvent", sfxEvent);
    }

    // The rockets leave in Finish, so the length of the clip is the time from the start to their
    // launch.
    void Setup() override { this->caller->Duration = activationClip.Length(); }
    void StartAction() override {
        this->Activate(activationClip, sfxEvent);
        this->Emit(initialExplosionParticle);
    }
    void Finish() override {
        // Without a view there is no place to launch from, so the rockets and the ripple are left
        // out.
        if (!this->view) return;
        // One rocket for each angle of the template: <0, 180> sends one along positive x and one
        // the opposite way.
        for (int angle : {degrees...})
            AnimatedRocket::Launch(*this->gridView, *rocketPrefab, this->view->GetTokenLocalPosition(), float(angle),
                                   rocketVelocity);
        // Comes before RemoveView, since the effect is emitted through the view.
        this->Emit(rippleObject);
        this->RemoveView();
    }

private:
    GridViewActionTypes IgnoredTypes() const override {
        // Two angles make a single bomb and four a combination. The combination ignores
        // SpawnBubbleToken alone, so it also waits for falls on its cells.
        constexpr bool isCombination = sizeof...(degrees) > 2;
        return isCombination ? this->waitsForFalls : IOnRemoveAction::IgnoredTypes();
    }
};
using HorizontalLineBombEffect = LineBombEffect<0, 180>;
using VerticalLineBombEffect = LineBombEffect<90, 270>;
using DoubleLineBombEffect = LineBombEffect<0, 90, 180, 270>;

// Three rockets to each side: those across first or those upwards, as its wave of damage has it.
struct AreaLineBombEffect : RemoveEffect<AreaLineBombEffect> {
    ViewRef rocketPrefab;
    float rocketVelocity = 0;
    EffectRef verticalExplosionPfx, horizontalExplosionPfx;
    ClipRef activationClip;  // between the two
    std::string sfxEvent;
    void Describe(Fields& fields) override {
        fields("rocketPrefab", rocketPrefab).Required();
        fields("rocketVelocity", rocketVelocity).Required();
        fields("verticalExplosionPfx", verticalExplosionPfx);
        fields("horizontalExplosionPfx", horizontalExplosionPfx);
        fields("activationClip", activationClip);
        fields("sfxEvent", sfxEvent);
    }

    void Setup() override {
        // Takes the first damage of this entity that has rays; once rays is filled, later ones are
        // passed over.
        for (auto& damage : stage->All<GridDamageData>())
            if (damage.sourceEntityID == caller->Entity.ID && rays.empty()) rays = damage.orderedIndices;
        auto* stagger = view->Record<StaggerDataInformation>();
        // Without stagger data the length stays as it was and order keeps its initial value.
        if (!stagger) return;
        const StaggerInformation& wave = stagger->FindStaggerInformation(0, false);
        // Finish launches the second half of the wave, so the action lasts as long as the delay
        // between the halves.
        caller->Duration = wave.staggeredManhattanDelay;
        order = wave.staggerType;
    }
    void StartAction() override {
        Activate(activationClip, sfxEvent);
        // Each half is launched once. With XVerticalThenStaggeredHorizontal the vertical rockets
        // go now and the horizontal ones in Finish, with XHorizontalThenStaggeredVertical it is
        // the reverse, and with another order both go now and Finish launches none.
        if (order != StaggerType::XVerticalThenStaggeredHorizontal) LaunchWave(true);
        if (order != StaggerType::XHorizontalThenStaggeredVertical) LaunchWave(false);
    }
    void Finish() override {
        if (order == StaggerType::XVerticalThenStaggeredHorizontal) LaunchWave(true);
        if (order == StaggerType::XHorizontalThenStaggeredVertical) LaunchWave(false);
        RemoveView();
    }

private:
    GridViewActionTypes IgnoredTypes() const override { return waitsForFalls; }
    void LaunchWave(bool isHorizontal) {
        if (!view) return;
        Emit(isHorizontal ? horizontalExplosionPfx : verticalExplosionPfx);
        for (auto& [direction, cells] : rays) {
            // An empty ray has no first cell to start from. The comparison keeps Left and Right
            // for the horizontal half and the other directions for the vertical one.
            if (cells.empty() || isHorizontal != (direction == Direction::Left || direction == Direction::Right))
                continue;
            // A rocket starts on the first cell of its ray, not on the bomb: with the origin at
            // (4, 4) and a first cell of (5, 3) it is shifted by (1, -1). One cell is one unit of
            // local position, so the offset needs no scaling.
            CoordinateOffset offset = cells[0] - caller->Entity.Origin();
            AnimatedRocket::Launch(*gridView, *rocketPrefab,
                                   view->GetTokenLocalPosition() + Vec2(float(offset.x), float(offset.y)),
                                   GridLayout::GetAngleFromDirection(direction), rocketVelocity);
        }
    }
    std::vector<OrderedIndicesPair> rays;
    StaggerType order{};
};
}

// MakeRemoveEffect finds the effects by these names, so a new class needs a row here.
void AddLineBombEffects(RemoveEffectTypes& types) {
    types.Add<HorizontalLineBombEffect>("HorizontalLineBombEffect");
    types.Add<VerticalLineBombEffect>("VerticalLineBombEffect");
    types.Add<DoubleLineBombEffect>("DoubleLineBombEffect");
    types.Add<AreaLineBombEffect>("AreaLineBombEffect");
}
