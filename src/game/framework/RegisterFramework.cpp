#include "RegisterFramework.h"

#include "CurtainsController.h"
#include "CurvedGLMro.h"
#include "EscapeSystem.h"
#include "MusicTriggers.h"
#include "ObjectIdentifier.h"
#include "PopupManager.h"
#include "Refs.h"
#include "TextAnimatorController.h"
#include "TimerLabel.h"
#include "Toggles.h"
#include "game/framework/scenes/ForceUpdateSceneController.h"
#include "game/framework/scenes/LauncherCanvasHandover.h"
#include "game/framework/scenes/SceneLoadingService.h"
#include "game/framework/scenes/TransitionService.h"

void RegisterFramework(Types& types) {
    types.Add<AnimatedGameComponent>("Vantrel.Framework.AnimatedGameComponent");
    types.Add<AnimatedTimerLabel>("Vantrel.Framework.AnimatedTimerLabel");
    types.Add<AudioMuteToggle>("Vantrel.Framework.AudioMuteToggle");
    types.Add<BezierCurve>("Vantrel.Framework.BezierCurve");
    types.Add<CurrentSceneRefInjector>("Vantrel.Framework.CurrentSceneRefInjector");
    types.Add<CurtainsController>("Vantrel.Framework.CurtainsController");
    types.Add<SceneRefInjector<CurtainsController, &MainMenuRefs::CurtainsController>>(
        "Vantrel.Framework.CurtainsControllerSceneRefInjector");
    types.Add<CurvedGLMro>("Vantrel.Framework.CurvedGLMro");
    types.Add<ForceUpdateSceneController>("Vantrel.Framework.ForceUpdateSceneController");
    types.Add<GenericEscapeEventBehaviour>("Vantrel.Framework.GenericEscapeEventBehaviour");
    types.Add<LauncherCanvasHandover>("Vantrel.Framework.LauncherCanvasHandover");
    types.Add<MinigameTransitionView>("Vantrel.Framework.MinigameTransitionView");
    types.Add<MusicTriggers>("Vantrel.Framework.MusicTriggers");
    types.Add<ObjectIdentifier>("Vantrel.Framework.ObjectIdentifier");
    types.Add<PopupEscapeAction>("Vantrel.Framework.PopupEscapeAction");
    types.Add<PopupManager>("Vantrel.Framework.PopupManager");
    types.Add<SceneRefInjector<PopupManager, &CurrentSceneRefs::PopupManager>>(
        "Vantrel.Framework.PopupManagerSceneRefInjector");
    types.Add<SceneLoadingService>("Vantrel.Framework.SceneLoadingService");
    types.Add<SoundCue>("Vantrel.Framework.SoundCue");
    types.Add<SwapSpriteToggle>("Vantrel.Framework.SwapSpriteToggle");
    types.Add<TextAnimatorController>("Vantrel.Framework.TextAnimatorController");
    types.Add<TimeAttackLoadingScreen>("Vantrel.Framework.TimeAttackLoadingScreen");
    types.Add<TimerLabel>("Vantrel.Framework.TimerLabel");
    types.Add<TransitionService>("Vantrel.Framework.TransitionService");
    types.Add<TransitionView>("Vantrel.Framework.TransitionView");
}
