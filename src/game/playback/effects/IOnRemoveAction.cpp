/*
 * Finds the remove effect that a view carries, and wraps a copy of it in an action that the stage
 * can time and run. TryAddRemoveEffect leads the way: the constructor of the action copies the
 * record and runs its Setup, and after that the effect is asked whether it replaces the default
 * removal. The timing calls, Start, Update and Finish of the action then pass to that copy. The
 * effect reaches the board through pointers stored by Setup, so Setup has to come before the rest.
 * MakeRemoveEffect stands apart and makes an effect from its class name.
 */
#include "IOnRemoveAction.h"

#include "engine/Engine.h"

// One for each file of effects.
void AddAreaBombEffects(RemoveEffectTypes& types);
void AddColorBombEffects(RemoveEffectTypes& types);
void AddLineBombEffects(RemoveEffectTypes& types);
void AddToolEffects(RemoveEffectTypes& types);

std::shared_ptr<BaseTokenPlaybackInformation> MakeRemoveEffect(const std::string& className) {
    // Filled on the first call and kept. A name added twice keeps the later maker.
    static const RemoveEffectTypes types = [] {
        RemoveEffectTypes types;
        AddAreaBombEffects(types);
        AddColorBombEffects(types);
        AddLineBombEffects(types);
        AddToolEffects(types);
        return types;
    }();
    auto found = types.make.find(className);
    return found == types.make.end() ? nullptr : found->second();
}

// ---- Effects ----

const IOnRemoveAction* IOnRemoveAction::Of(const GridEntityView* view) {
    if (!view) return nullptr;
    for (auto& [type, record] : view->Look().records)
        if (auto* effect = dynamic_cast<const IOnRemoveAction*>(record.get())) return effect;
    return nullptr;
}

void IOnRemoveAction::Setup(const OnRemoveActionSetupArgs& args) {
    caller = &args.caller;
    stage = &args.stage;
    gridView = &args.gridView;
    view = &args.view;
    Setup();
}

void IOnRemoveAction::CalculateViewTimings(const MappedTimeModel& timeModel) {
    // Such a view leaves StartTime as it is, whatever else happens on its cells.
    if (view->Record<TokenAnimForceNoDelayOnRemoving>()) return;
    caller->StartTime = timeModel.GetSynchronizedTime(caller->Entity.GridIndices, IgnoredTypes());
}

void IOnRemoveAction::Activate(const ClipRef& clip, const std::string& sfxEvent) {
    // The sound plays even when the view is already gone.
    if (!sfxEvent.empty()) Engine::Current().sounds.Play(sfxEvent);
    if (!view) return;
    gridView->RaiseView(*view);
    view->PlayAnimationClipExclusively(clip);
}

void IOnRemoveAction::RemoveView() {
    if (view) gridView->DestroyGridEntityView(caller->Entity, *view);
}

void IOnRemoveAction::Emit(const EffectRef& effect) const {
    if (view) view->Emit(effect.name);
}

// ---- The action that plays one ----

PlayOnRemoveAction::PlayOnRemoveAction(StagePlayback& stage, const GridEntity& entity, GridEntityView& view,
                                       const IOnRemoveAction& effect)
    : IGridViewAction(::GridViewActionType::PlayOnRemoveAction, entity),
      effect(effect.Copy()),
      view(&view) {
    DoesBlockMoreGridResolving = true;
    this->effect->Setup({*this, stage.stage, stage.gridView, view});
}

void PlayOnRemoveAction::ApplyViewTimings(MappedTimeModel& timeModel) {
    // The effect goes first because it may still lengthen Duration, which BlockingDuration takes
    // next.
    effect->ApplyViewTimings(timeModel);
    timeModel.SetTimeAtGridIndices(Entity.GridIndices, StartTime, BlockingDuration(view.Get(), *this, Duration), *this);
}

IGridViewAction* TryAddRemoveEffect(StagePlayback& stage, const GridEntity& entity, int syncKey) {
    auto* view = stage.gridView.GetGridEntityView(entity);
    auto* effect = IOnRemoveAction::Of(view);
    if (!effect) return nullptr;
    auto action = std::make_shared<PlayOnRemoveAction>(stage, entity, *view, *effect);
    // A refused action dies here with its copy of the effect, and the caller gets null as if there
    // were no effect.
    return action->ShouldUseInsteadOfDefaultRemoveEntity() ? &stage.Add(syncKey, std::move(action)) : nullptr;
}
