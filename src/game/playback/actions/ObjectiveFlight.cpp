/*
 * Times and draws one view's trip from the board to an objective in the interface. Start claims
 * the view's movement and plays the first clip. Update waits out introLength, has TakeOff build
 * the curves once, and from then on derives the position from the elapsed time. Finish emits the
 * arrival effect and destroys the shadow, but leaves the view itself in place.
 */
#include "ObjectiveFlight.h"

#include "engine/Engine.h"

ObjectiveFlight::ObjectiveFlight(StagePlayback& stage, NumericID objective, const TokenAnimClaimFlyUpInfo& info)
    : gridView(stage.gridView),
      settings(stage.settings),
      match3UI(stage.match3UI),
      objective(objective),
      info(info),
      introLength(info.preTravelAnimation.Length()),
      travelDuration(info.travelAnimation ? info.travelAnimation.Length() : settings.claimObjectiveDuration) {}

void ObjectiveFlight::Start(Ref<GridEntityView> flying, int counter) {
    view = std::move(flying);
    playbackCounter = counter;
    if (!view) return;
    if (!info.audioEventName.empty()) Engine::Current().sounds.Play(info.audioEventName);
    view->SetSortingOrder(sortingOrder);
    view->ClaimMovement(playbackCounter);
    view->PlayAnimationClipExclusively(info.preTravelAnimation ? info.preTravelAnimation : info.travelAnimation);
}

void ObjectiveFlight::TakeOff() {
    view->IsVisible = true;
    view->hidden = {};
    if (info.preTravelAnimation) view->PlayAnimationClipExclusively(info.travelAnimation);

    Vec2 middle = {float(gridView.Layout().Width - 1) / 2, float(gridView.Layout().Height)};
    auto place = match3UI.GetLocationOfObjectiveView(objective);
    start = view->GetTokenLocalPosition();
    // Subtracted from the goal, this brings the middle of a large entity to it, not its origin.
    // The shadow is placed by its middle, so its curve adds the offset back.
    Vec2 originOffset = view->Middle() - start;  // of large entities
    Vec2 end = (place ? gridView.FromCanvas(*place) : middle) - originOffset;
    bool isRightHalf = view->Middle().x > middle.x;
    way.emplace(settings.tokenBezierCurveData, start, end, isRightHalf);

    if (!info.shadowSpritePrefab) return;
    shadowWay.emplace(settings.shadowBezierCurveData, start + originOffset, end + originOffset, isRightHalf);
    shadow = &gridView.CreateView(*info.shadowSpritePrefab, view->Middle());
    shadow->SetSortingOrder(sortingOrder - 1);
}

void ObjectiveFlight::Update(float elapsed) {
    if (!view || elapsed < introLength) return;
    if (!way) TakeOff();
    if (!view->IsMovedBy(playbackCounter)) return;
    // With an intro of 0.5 and a travel of 2, an elapsed time of 1.5 gives 0.5. A travel of no
    // length counts as arrived.
    float part = travelDuration > 0 ? (elapsed - introLength) / travelDuration : 1;
    Vec2 point = way->At(part);
    fliesAsGrid ? FlyAsGrid(std::min(part, 1.0f), point) : view->SetTokenLocalPosition(point);
    if (shadow) shadow->SetTokenLocalPosition(shadowWay->At(part));
}

void ObjectiveFlight::FlyAsGrid(float part, Vec2 point) {
    const CollectAsGrid& grid = settings.collectAsGrid;
    Vec2 middle = Vec2(float(gridView.Layout().Width - 1), float(gridView.Layout().Height - 1)) * 0.5f;
    Vec2 slot = grid.At(part, middle) * start;
    // 0 keeps the view in its slot of the moving grid, 1 puts it on its own curve.
    float apart = grid.gridSeparationCurve ? std::clamp(grid.gridSeparationCurve->At(part, 1), 0.0f, 1.0f) : 1;
    view->SetTokenLocalPosition(slot + (point - slot) * apart);
    // Back to 1 at both ends: for a grid.scale of 2, half way gives 1.5 inside and 1.25 in the
    // end.
    view->Object().scale = std::lerp(std::lerp(1.0f, grid.scale, part), 1.0f, part);
    view->Object().rotation = grid.rotation * part * (1 - part);
}

void ObjectiveFlight::Finish() {
    if (view) view->Emit(info.arrivalEffect.name);
    if (shadow) shadow->Object().Destroy();
}
