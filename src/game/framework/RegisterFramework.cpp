/*
 * Enters the framework's component types in a Types registry, each under a string name, in one
 * function that runs straight through. Some components get a second entry, a SceneRefInjector,
 * which puts them into a slot of CurrentSceneRefs or MainMenuRefs for as long as their object
 * lives; both entries are needed before scene data can use the pair. The calls at the end pass the
 * same registry on to the functions that add the samples. A new component needs its header among
 * the includes and a line in the list.
 */
#include "RegisterFramework.h"

#include "Refs.h"
#include "game/framework/assets/AddressableAtlasedSprite.h"
#include "game/framework/assets/DiskAssets.h"
#include "game/framework/assets/RequiresFileSystems.h"
#include "game/framework/collection/CollectionManager.h"
#include "game/framework/effects/AnimatedMessagingGameComponent.h"
#include "game/framework/effects/ArcingSelfDestructor.h"
#include "game/framework/effects/CanvasGroupAlphaToMaterialTint.h"
#include "game/framework/effects/CurtainsController.h"
#include "game/framework/effects/DarkLayerHelper.h"
#include "game/framework/effects/DarkenLayerController.h"
#include "game/framework/effects/DestroySelfHandler.h"
#include "game/framework/effects/DisableSelfHandler.h"
#include "game/framework/effects/HideableUIElement.h"
#include "game/framework/effects/MotionBlurPostProcess.h"
#include "game/framework/effects/OutlinePostProcess.h"
#include "game/framework/effects/ParticleSystemManager.h"
#include "game/framework/effects/PerspectiveSprite.h"
#include "game/framework/effects/RotateToFaceDirectionOfMovement.h"
#include "game/framework/effects/ScreenMask.h"
#include "game/framework/effects/SideMapTransition.h"
#include "game/framework/effects/StillPicture.h"
#include "game/framework/effects/UIGemGlowComponent.h"
#include "game/framework/layout/AdjustGridLayoutCellSize.h"
#include "game/framework/layout/CameraController.h"
#include "game/framework/layout/CanvasLayerApplicator.h"
#include "game/framework/layout/ClampToSlider.h"
#include "game/framework/layout/ContainerScaler.h"
#include "game/framework/layout/ExtendedHorizontalLayoutGroup.h"
#include "game/framework/layout/GridLayoutFitter.h"
#include "game/framework/layout/MakesRoom.h"
#include "game/framework/layout/SafeArea.h"
#include "game/framework/layout/UIUtils.h"
#include "game/framework/popups/Costly.h"
#include "game/framework/popups/EscapeActions.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/progress/CustomizationOptionDownloadingIndicator.h"
#include "game/framework/progress/LinearProgressMeter.h"
#include "game/framework/progress/RadialProgressBar.h"
#include "game/framework/progress/SliderController.h"
#include "game/framework/quality/FPSUtils.h"
#include "game/framework/samples/ComponentSamples.h"
#include "game/framework/samples/KitSamples.h"
#include "game/framework/samples/Samples.h"
#include "game/framework/scenes/ForceUpdateSceneController.h"
#include "game/framework/scenes/LauncherCanvasHandover.h"
#include "game/framework/scenes/MusicTriggers.h"
#include "game/framework/scenes/SceneLoadingService.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/framework/slideshow/SlideshowDots.h"
#include "game/framework/slideshow/SwipeArea.h"
#include "game/framework/text/AnimatedText.h"
#include "game/framework/text/CurvedGLMro.h"
#include "game/framework/text/OpenHyperlinks.h"
#include "game/framework/text/TextAnimatorController.h"
#include "game/framework/themes/ThemeListener.h"
#include "game/framework/themes/ThemeTransition.h"
#include "game/framework/time/TimerLabel.h"
#include "game/framework/widgets/AccordionController.h"
#include "game/framework/widgets/ActionTooltip.h"
#include "game/framework/widgets/AudioMuteToggle.h"
#include "game/framework/widgets/AvatarView.h"
#include "game/framework/widgets/ButtonAnimationStateSwapper.h"
#include "game/framework/widgets/ButtonWithTextureState.h"
#include "game/framework/widgets/CaptionRow.h"
#include "game/framework/widgets/ContainerWidgets.h"
#include "game/framework/widgets/EnableRandomChild.h"
#include "game/framework/widgets/GoalBar.h"
#include "game/framework/widgets/Hint.h"
#include "game/framework/widgets/HoldButton.h"
#include "game/framework/widgets/HoldDownButton.h"
#include "game/framework/widgets/LeaderboardPodium.h"
#include "game/framework/widgets/ListFade.h"
#include "game/framework/widgets/ListView.h"
#include "game/framework/widgets/LongList.h"
#include "game/framework/widgets/NeedsNetwork.h"
#include "game/framework/widgets/NumberPicker.h"
#include "game/framework/widgets/ObjectIdentifier.h"
#include "game/framework/widgets/RankView.h"
#include "game/framework/widgets/RewardView.h"
#include "game/framework/widgets/ScrollRects.h"
#include "game/framework/widgets/ShrinkingRow.h"
#include "game/framework/widgets/SwapSpriteToggle.h"
#include "game/framework/widgets/TabButtonGroup.h"
#include "game/framework/widgets/TierView.h"

// The compiler checks the C++ types but not the strings: a misspelled name still builds and shows
// up only where something asks for the right one. Renaming a class does not change its string, so
// data that uses the old name goes on matching until the string is edited too.
void RegisterFramework(Types& types) {
    types.Add<AccordionController>("Vantrel.Framework.AccordionController");
    types.Add<AddressableAtlasedSprite>("Vantrel.Framework.AddressableAtlasedSprite");
    types.Add<AdjustGridLayoutCellSize>("Vantrel.Framework.AdjustGridLayoutCellSize");
    types.Add<AnimatedGameComponent>("Vantrel.Framework.AnimatedGameComponent");
    types.Add<AnimatedMessagingGameComponent>("Vantrel.Framework.AnimatedMessagingGameComponent");
    types.Add<AnimatedText>("Vantrel.Framework.AnimatedText");
    types.Add<AnimatedTimerLabel>("Vantrel.Framework.AnimatedTimerLabel");
    types.Add<ArcingSelfDestructor>("Vantrel.Framework.ArcingSelfDestructor");
    types.Add<AudioMuteToggle>("Vantrel.Framework.AudioMuteToggle");
    types.Add<AutoScrollRect>("Vantrel.Framework.AutoScrollRect");
    // The list is only roughly alphabetical, as here, where this entry follows AutoScrollRect.
    // Search for a name before adding it instead of looking just at the place where it ought to
    // be.
    types.Add<ActionTooltip>("Vantrel.Framework.ActionTooltip");
    types.Add<AvatarView>("Vantrel.Framework.AvatarView");
    types.Add<BezierCurve>("Vantrel.Framework.BezierCurve");
    types.Add<ButtonAnimationStateSwapper>("Vantrel.Framework.ButtonAnimationStateSwapper");
    types.Add<ButtonWithTextureState>("Vantrel.Framework.ButtonWithTextureState");
    types.Add<CameraBoundsConstrainer>("Vantrel.Framework.CameraBoundsConstrainer");
    types.Add<CameraController>("Vantrel.Framework.CameraController");
    types.Add<CanvasLayerApplicator>("Vantrel.Framework.CanvasLayerApplicator");
    types.Add<CaptionRow>("Vantrel.Framework.CaptionRow");
    types.Add<CanvasGroupAlphaToMaterialTint>("Vantrel.Framework.CanvasGroupAlphaToMaterialTint");
    types.Add<ContainerScaler>("Vantrel.Framework.ContainerScaler");
    types.Add<DarkLayerHelper>("Vantrel.Framework.DarkLayerHelper");
    types.Add<DisableSelfHandler>("Vantrel.Framework.DisableSelfHandler");
    // No header among the includes bears this name, so the class comes in through another one.
    // Removing an include that seems to serve a single entry can therefore break others.
    types.Add<FadeableUIElement>("Vantrel.Framework.FadeableUIElement");
    types.Add<FitCanvasInScreen>("Vantrel.Framework.FitCanvasInScreen");
    types.Add<ClampToSlider>("Vantrel.Framework.ClampToSlider");
    types.Add<CollectionManager>("Vantrel.Framework.CollectionManager");
    // There is no class called CollectionManagerSceneRefInjector to search for: the name exists
    // only as the string, and the type is the template filled in with a component and a slot. The
    // first argument is what the injector looks for on its own object, the second is where it puts
    // what it finds, so the two have to agree on the type.
    types.Add<SceneRefInjector<CollectionManager, &CurrentSceneRefs::CollectionManager>>(
        "Vantrel.Framework.CollectionManagerSceneRefInjector");
    types.Add<ContainableUIComponent>("Vantrel.Framework.ContainableUIComponent");
    types.Add<Costly>("Vantrel.Framework.Costly");
    // Needs no template arguments, because it publishes the object itself and not one of its
    // components. The slot is a name from the data, refName, so one entry serves any number of
    // objects as long as their names differ.
    types.Add<CurrentSceneRefInjector>("Vantrel.Framework.CurrentSceneRefInjector");
    types.Add<CurtainsController>("Vantrel.Framework.CurtainsController");
    // The slot belongs to MainMenuRefs here, which makes PlaceOf pick its other overload. Code has
    // to read it through MainMenu() and not CurrentScene(), and finds it empty when no such object
    // is alive.
    types.Add<SceneRefInjector<CurtainsController, &MainMenuRefs::CurtainsController>>(
        "Vantrel.Framework.CurtainsControllerSceneRefInjector");
    types.Add<CurvedGLMro>("Vantrel.Framework.CurvedGLMro");
    types.Add<CustomizationOptionDownloadingIndicator>("Vantrel.Framework.CustomizationOptionDownloadingIndicator");
    // Its animator field is marked as required, so an object with this component has to name one.
    // Show and Hide are described as operations, beside the names of the two triggers.
    types.Add<DarkenLayerController>("Vantrel.Framework.DarkenLayerController");
    types.Add<DestroySelfHandler>("Vantrel.Framework.DestroySelfHandler");
    types.Add<DiskAssetImageTarget>("Vantrel.Framework.DiskAssetImageTarget");
    types.Add<EnableRandomChild>("Vantrel.Framework.EnableRandomChild");
    types.Add<ExtendedHorizontalLayoutGroup>("Vantrel.Framework.ExtendedHorizontalLayoutGroup");
    types.Add<FillTrail>("Vantrel.Framework.FillTrail");
    types.Add<ForceUpdateSceneController>("Vantrel.Framework.ForceUpdateSceneController");
    types.Add<FPSCounter>("Vantrel.Framework.FPSCounter");
    types.Add<GenericEscapeEventBehaviour>("Vantrel.Framework.GenericEscapeEventBehaviour");
    types.Add<GoalBar>("Vantrel.Framework.GoalBar");
    types.Add<GridLayoutFitter>("Vantrel.Framework.GridLayoutFitter");
    types.Add<HideableUICanvasAlpha>("Vantrel.Framework.HideableUICanvasAlpha");
    types.Add<HideableUIElement>("Vantrel.Framework.HideableUIElement");
    types.Add<Hint>("Vantrel.Framework.Hint");
    types.Add<HoldButton>("Vantrel.Framework.HoldButton");
    types.Add<HoldDownButton>("Vantrel.Framework.HoldDownButton");
    types.Add<KitchenCustomizationEscapeAction>("Vantrel.Framework.KitchenCustomizationEscapeAction");
    types.Add<LauncherCanvasHandover>("Vantrel.Framework.LauncherCanvasHandover");
    types.Add<LeaderboardPodium>("Vantrel.Framework.LeaderboardPodium");
    types.Add<LinearProgressMeter>("Vantrel.Framework.LinearProgressMeter");
    types.Add<ListFade>("Vantrel.Framework.ListFade");
    types.Add<ListView>("Vantrel.Framework.ListView");
    types.Add<LongList>("Vantrel.Framework.LongList");
    types.Add<LockableScrollRect>("Vantrel.Framework.LockableScrollRect");
    types.Add<MakesRoom>("Vantrel.Framework.MakesRoom");
    types.Add<MinigameTransitionView>("Vantrel.Framework.MinigameTransitionView");
    types.Add<MotionBlurPostProcess>("Vantrel.Framework.MotionBlurPostProcess");
    // No injector goes with this one: its slot lies in ProjectRefs, where slots are plain
    // references without OnSet, and PlaceOf has no overload for that registry. TransitionService
    // below is in the same position.
    types.Add<MusicTriggers>("Vantrel.Framework.MusicTriggers");
    types.Add<NeedsNetwork>("Vantrel.Framework.NeedsNetwork");
    types.Add<NumberPicker>("Vantrel.Framework.NumberPicker");
    types.Add<OpenHyperlinks>("Vantrel.Framework.OpenHyperlinks");
    types.Add<ObjectIdentifier>("Vantrel.Framework.ObjectIdentifier");
    // Its images can come from data, through the fields it describes, or from code, through
    // RegisterImageToCanvas, which replaces both lists and starts the pulse again.
    types.Add<OutlinePostProcess>("Vantrel.Framework.OutlinePostProcess");
    types.Add<ParticleSystemManager>("Vantrel.Framework.ParticleSystemManager");
    // The entry above makes the component available, but on its own it leaves the slot empty.
    // Objects that should be found through CurrentScene().ParticleSystemManager need this injector
    // beside the component.
    types.Add<SceneRefInjector<ParticleSystemManager, &CurrentSceneRefs::ParticleSystemManager>>(
        "Vantrel.Framework.ParticleSystemManagerSceneRefInjector");
    types.Add<PerspectiveSprite>("Vantrel.Framework.PerspectiveSprite");
    types.Add<PodiumEntry>("Vantrel.Framework.PodiumEntry");
    types.Add<PopupEscapeAction>("Vantrel.Framework.PopupEscapeAction");
    // PopupContainer and Overlay are required fields of this component, so an object that carries
    // it has to name both. InputBlocker and DarkOverlayObject are described without that mark.
    types.Add<PopupManager>("Vantrel.Framework.PopupManager");
    // Scene data writes only the last part of the name, as in
    // PopupManagerSceneRefInjector.enabled. The injector has to sit on the same object as the
    // PopupManager, since it looks nowhere else for it.
    types.Add<SceneRefInjector<PopupManager, &CurrentSceneRefs::PopupManager>>(
        "Vantrel.Framework.PopupManagerSceneRefInjector");
    types.Add<QuitGameEscapeAction>("Vantrel.Framework.QuitGameEscapeAction");
    types.Add<RadialProgressBar>("Vantrel.Framework.RadialProgressBar");
    types.Add<RankView>("Vantrel.Framework.RankView");
    types.Add<RequiresFileSystems>("Vantrel.Framework.RequiresFileSystems");
    types.Add<ResizeToGapNotchPadding>("Vantrel.Framework.ResizeToGapNotchPadding");
    types.Add<RewardView>("Vantrel.Framework.RewardView");
    types.Add<SceneLoadingService>("Vantrel.Framework.SceneLoadingService");
    types.Add<RotateToFaceDirectionOfMovement>("Vantrel.Framework.RotateToFaceDirectionOfMovement");
    // Data can set the highlighted object, the margin and the color. The list of further holes is
    // not among the described fields, so it has to be filled from code.
    types.Add<ScreenMask>("Vantrel.Framework.ScreenMask");
    types.Add<SideMapTransition>("Vantrel.Framework.SideMapTransition");
    types.Add<StillPicture>("Vantrel.Framework.StillPicture");
    // Slot and component differ in name here: the string follows the slot, ScreenSafeAreaCanvas,
    // while the component is ScreenSafeAreaHandler. This injector is also entered before its
    // component, unlike the others; the template needs the class from its header and not its entry
    // in the registry.
    types.Add<SceneRefInjector<ScreenSafeAreaHandler, &CurrentSceneRefs::ScreenSafeAreaCanvas>>(
        "Vantrel.Framework.ScreenSafeAreaCanvasSceneRefInjector");
    types.Add<ScreenSafeAreaHandler>("Vantrel.Framework.ScreenSafeAreaHandler");
    types.Add<SideMapHomeTabControllerEscapeAction>("Vantrel.Framework.SideMapHomeTabControllerEscapeAction");
    types.Add<SliderController>("Vantrel.Framework.SliderController");
    types.Add<Slideshow>("Vantrel.Framework.Slideshow");
    types.Add<SlideshowDot>("Vantrel.Framework.SlideshowDot");
    types.Add<SlideshowDots>("Vantrel.Framework.SlideshowDots");
    // An entry covers exactly the type it names, so each variant of a dot has a line of its own.
    types.Add<SlideshowDotWithButton>("Vantrel.Framework.SlideshowDotWithButton");
    types.Add<SwipeArea>("Vantrel.Framework.SwipeArea");
    types.Add<ShrinkingRow>("Vantrel.Framework.ShrinkingRow");
    types.Add<SwapSpriteToggle>("Vantrel.Framework.SwapSpriteToggle");
    types.Add<TabButton>("Vantrel.Framework.TabButton");
    types.Add<TabButtonGroup>("Vantrel.Framework.TabButtonGroup");
    types.Add<TabMenuEscapeAction>("Vantrel.Framework.TabMenuEscapeAction");
    types.Add<TextAnimatorController>("Vantrel.Framework.TextAnimatorController");
    types.Add<ThemeActiveStateListener>("Vantrel.Framework.ThemeActiveStateListener");
    types.Add<ThemeStateToSpriteListener>("Vantrel.Framework.ThemeStateToSpriteListener");
    types.Add<ThemeSpriteListener>("Vantrel.Framework.ThemeSpriteListener");
    types.Add<ThemeTransition>("Vantrel.Framework.ThemeTransition");
    types.Add<TierView>("Vantrel.Framework.TierView");
    types.Add<TimeAttackLoadingScreen>("Vantrel.Framework.TimeAttackLoadingScreen");
    types.Add<TimerLabel>("Vantrel.Framework.TimerLabel");
    types.Add<TransitionService>("Vantrel.Framework.TransitionService");
    types.Add<TransitionView>("Vantrel.Framework.TransitionView");
    types.Add<TutorialActionTextController>("Vantrel.Framework.TutorialActionTextController");
    types.Add<TutorialPromptPositionData>("Vantrel.Framework.TutorialPromptPositionData");
    types.Add<UICollectionVFX>("Vantrel.Framework.UICollectionVFX");
    types.Add<UIGemGlowComponent>("Vantrel.Framework.UIGemGlowComponent");
    types.Add<UIContainerWidget>("Vantrel.Framework.UIContainerWidget");
    // The samples go into the same registry as everything above, so their names share one space
    // with the framework's and must not repeat any of them.
    RegisterComponentSamples(types);
    RegisterKitSamples(types);
    RegisterSamples(types);
}
