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
    view->hiddenAbove.reset();
    if (info.preTravelAnimation) view->PlayAnimationClipExclusively(info.travelAnimation);

    Vec2 middle = {float(gridView.Layout().Width - 1) / 2, float(gridView.Layout().Height)};
    auto place = match3UI.GetLocationOfObjectiveView(objective);
    Vec2 start = view->GetTokenLocalPosition(), end = place ? gridView.FromCanvas(*place) : middle;
    bool isRightHalf = start.x > middle.x;
    way.emplace(settings.tokenBezierCurveData, start, end, isRightHalf);

    if (!info.shadowSpritePrefab) return;
    shadowWay.emplace(settings.shadowBezierCurveData, start, end, isRightHalf);
    shadow = &gridView.CreateView(*info.shadowSpritePrefab, start);
    shadow->SetSortingOrder(sortingOrder - 1);
}

void ObjectiveFlight::Update(float elapsed) {
    if (!view || elapsed < introLength) return;
    if (!way) TakeOff();
    if (!view->IsMovedBy(playbackCounter)) return;
    float part = travelDuration > 0 ? (elapsed - introLength) / travelDuration : 1;
    Vec2 point = way->At(part);
    view->SetTokenLocalPosition(bend ? bend(part, point) : point);
    if (shadow) shadow->SetTokenLocalPosition(shadowWay->At(part));
}

void ObjectiveFlight::Finish() {
    if (view) view->Emit(info.arrivalEffect.name);
    if (shadow) shadow->Object().Destroy();
}
