/*
 * Gives code a way to reach shared objects without passing them around: the accessors at the end
 * return the registries of the current GameRefs. Project slots are plain references, whereas scene
 * and menu slots also raise an event when they change. Injector components fill those slots when
 * their object is created and empty them when it is destroyed, so a reader has to expect an empty
 * slot and can listen to OnSet for the next object.
 */
#pragma once
// The registries of the game's long-lived objects and of the objects of the current scene.  They own nothing and only
// forward-declare their types, so any room may include this file.  A slot is empty until its feature fills it.
#include "engine/Scene.h"

// Code that calls into one of these classes must include its full header as well.
class AdsPlacementService;
class AgeGateService;
class ApplicationSettings;
class AppLifecycle;
class AppVersion;
class AssetManager;
class AudioDispatcher;
class AutobotController;
class AutofillDataProvider;
class CachedAssetCleanupController;
class ChatController;
class CollectionManager;
class CurtainsController;
class DeepLinkingService;
class DialogueController;
class DialogueProvider;
class EscapeSystem;
class EventNotifier;
class EventService;
class FeaturedDishController;
class FPSUtils;
class GdprService;
class GestureService;
class GlobalRemoteSettingsProvider;
class IAPManager;
class ICustomerSupport;
class IDeferredConnector;
class IEscapeAction;
class IFeatureFlags;
class IMuteSwitches;
class InitializationController;
class InputService;
class ItemManagerProvider;
class ITextSource;
class ITimeProvider;
class KitchenCustomizationModeController;
class KitchenEnvironmentController;
class LevelServices;
class LivesServices;
class LocalExperimentService;
class LocalSegmentationService;
class MainMenuSceneController;
class MainMenuZorbelAnimationController;
class MenuServices;
class MusicTriggers;
class OnScreenConsoleUtils;
class OpeningSequenceSettings;
class ParticleSystemManager;
class Player;
class PlayerTargeting;
class PopupManager;
class QJContentSystem;
class QualityController;
class RateUsService;
class RecipeController;
class RewardServices;
class RewardSpriteConfig;
class SceneSettings;
class ScreenSafeAreaHandler;
class SeasonManager;
class SignalBus;
class TabMenuScreen;
class ThemeManager;
class TransitionService;
class UpdateController;

struct GameTime {  // behind TimeUtils
    Ref<ITimeProvider> provider;
    std::int64_t debugTimeOffset = 0, debugSessionEndTimeOffset = 0;  // seconds, of testers
    std::int64_t previousLaunchTime = 0, currentLaunchTime = 0;
    std::int64_t now = 0;
    // Starts at -1 while now starts at 0, so a time never asked for can be told from one read in
    // frame 0.
    int frame = -1;  // in which `now` was asked for
};

// Filled once, while the game starts.
struct ProjectRefs {
    int ErrorCode_PreGameManagerInitialiseAsync = -1;  // the code of a start-up sub-step; -1: none
    ::GameTime GameTime;

    Ref<ITextSource> AdditionalLocalisationManager;  // downloaded texts
    // The leading :: is needed wherever a member bears the name of its type, because inside the
    // struct the bare name would mean the member. Slots with a name of their own, such as
    // ContentSystem, can do without it.
    Ref<::AdsPlacementService> AdsPlacementService;
    Ref<::AgeGateService> AgeGateService;
    Ref<::ApplicationSettings> ApplicationSettings;
    Ref<::AppLifecycle> AppLifecycle;
    Ref<::AssetManager> AssetManager;
    Ref<::AudioDispatcher> AudioDispatcher;
    Ref<AutobotController> autobotController;
    Ref<::AutofillDataProvider> AutofillDataProvider;
    Ref<::CachedAssetCleanupController> CachedAssetCleanupController;
    Ref<::ChatController> ChatController;
    Ref<QJContentSystem> ContentSystem;
    Ref<AppVersion> CurrentAppVersion;
    Ref<ICustomerSupport> CustomerSupport;
    Ref<::DeepLinkingService> DeepLinkingService;
    Ref<IDeferredConnector> DeferredConnector;
    Ref<::DialogueProvider> DialogueProvider;
    Ref<::EscapeSystem> EscapeSystem;
    Ref<ITextSource> EventLocalizationManager;  // texts of running events
    Ref<::EventNotifier> EventNotifier;
    Ref<::EventService> EventService;
    Ref<IFeatureFlags> FeatureFlags;
    Ref<::FPSUtils> FPSUtils;
    Ref<::GdprService> GdprService;
    Ref<::GestureService> GestureService;
    Ref<::GlobalRemoteSettingsProvider> GlobalRemoteSettingsProvider;
    Ref<::IAPManager> IAPManager;
    Ref<::InitializationController> InitializationController;
    Ref<::InputService> InputService;
    Ref<::ItemManagerProvider> ItemManagerProvider;
    Ref<::LevelServices> LevelServices;
    Ref<::LivesServices> LivesServices;
    Ref<::LocalExperimentService> LocalExperimentService;
    Ref<::LocalSegmentationService> LocalSegmentationService;
    Ref<::MenuServices> MenuServices;
    Ref<::MusicTriggers> MusicTriggers;
    Ref<IMuteSwitches> MuteSwitches;
    Ref<::OnScreenConsoleUtils> OnScreenConsoleUtils;
    Ref<::OpeningSequenceSettings> OpeningSequenceSettings;
    Ref<::Player> Player;
    Ref<::PlayerTargeting> PlayerTargeting;
    Ref<::QualityController> QualityController;
    Ref<IEscapeAction> QuitGameController;
    Ref<::RecipeController> RecipeController;
    // The slot and its type differ in name, so a search for RateUsService in calling code may miss
    // uses that go through this member.
    Ref<RateUsService> ReviewService;
    Ref<::RewardServices> RewardServices;
    Ref<::RewardSpriteConfig> RewardSpriteConfig;
    Ref<::SceneSettings> SceneSettings;
    Ref<::SeasonManager> SeasonManager;
    Ref<::SignalBus> SignalBus;
    Ref<::ThemeManager> ThemeManager;
    Ref<::TransitionService> TransitionService;
    Ref<::UpdateController> UpdateController;
};

// A slot that objects of a scene fill when they are created, and empty when they are destroyed.
template<class T> class SceneRef : public Ref<T> {
public:
    // Raised on every Set, also when the slot is emptied, so listeners have to cope with a null
    // reference. A listener added late is not told of the present value and should read the slot
    // first.
    Event<Ref<T>> OnSet;
    void Set(Ref<T> target) {
        // The cast picks the assignment of the base class, which changes the reference and tells
        // nobody. The event follows the assignment, so a listener that reads the slot sees the
        // same object it was handed.
        static_cast<Ref<T>&>(*this) = target;
        OnSet.Raise(target);
    }
};

struct CurrentSceneRefs {
    SceneRef<::PopupManager> PopupManager;
    SceneRef<::ParticleSystemManager> ParticleSystemManager;
    SceneRef<::CollectionManager> CollectionManager;
    // Holds the handler component, although the slot is named after a canvas.
    SceneRef<ScreenSafeAreaHandler> ScreenSafeAreaCanvas;
    // A name stands for one object at a time; publishing it again replaces the earlier entry.
    std::map<std::string, Ref<SceneObject>> NamedSceneObjects;

    // Null for an unknown name. The lookup adds no entry for it, as operator[] would.
    Ref<SceneObject> GetNamedSceneObject(const std::string& name) const;
    // Chosen only when T is written out, since it cannot be deduced from the name; a plain call
    // gets the object itself. An unknown name gives null here too.
    template<class T> Ref<T> GetNamedSceneObject(const std::string& name) const {
        Ref<SceneObject> object = GetNamedSceneObject(name);
        return object ? object->Get<T>() : nullptr;
    }
};

// Empty outside the home screen.
struct MainMenuRefs {
    SceneRef<::CurtainsController> CurtainsController;
    SceneRef<::DialogueController> DialogueController;
    SceneRef<::FeaturedDishController> FeaturedDishController;
    SceneRef<::KitchenCustomizationModeController> KitchenCustomizationModeController;
    SceneRef<::KitchenEnvironmentController> KitchenEnvironmentController;
    SceneRef<::MainMenuSceneController> MainMenuSceneController;
    SceneRef<::MainMenuZorbelAnimationController> MainMenuZorbelAnimationController;
    SceneRef<::TabMenuScreen> TabMenuScreen;
};

// Owns the registries of one running game.
class GameRefs {
public:
    // Makes this instance the one the accessors serve. Only one may live at a time: a second would
    // take over from the first, and the destruction of either would leave none current.
    GameRefs();
    ~GameRefs();
    // The destructor's body clears the current pointer before these members are destroyed, so code
    // that runs during their destruction can no longer use the accessors.
    ProjectRefs project;
    CurrentSceneRefs scene;
    MainMenuRefs mainMenu;
};
// These throw NullReference while no GameRefs exists. The references they return last only as long
// as that GameRefs, so they should not be kept beyond it.
ProjectRefs& Project();
CurrentSceneRefs& CurrentScene();
MainMenuRefs& MainMenu();

// The class in the pointer to member selects the registry at compile time: a slot of
// CurrentSceneRefs comes here, one of MainMenuRefs goes to the overload below. SceneRefInjector
// can therefore serve both with the same code.
template<class T> SceneRef<T>& PlaceOf(SceneRef<T> CurrentSceneRefs::* slot) { return CurrentScene().*slot; }
template<class T> SceneRef<T>& PlaceOf(SceneRef<T> MainMenuRefs::* slot) { return MainMenu().*slot; }

// Puts a component of its own object into a slot:  <Object PopupManagerSceneRefInjector.enabled="true">
template<class T, auto slot> class SceneRefInjector : public Component {
public:
    // Remembers what was published, for the comparison in Destroyed.
    void Created() override { PlaceOf(slot).Set(published = Object().template Get<T>()); }
    void Destroyed() override {
        auto& place = PlaceOf(slot);
        // If A publishes itself, then B, the end of A finds B in the slot and leaves it; the end
        // of B empties it. A slot that already reads as empty is set again, so that listeners hear
        // of the loss.
        if (!place || place == published) place.Set(nullptr);  // another object may have taken the slot
    }

private:
    Ref<T> published;
};

// Publishes its object by a name.
class CurrentSceneRefInjector : public Component {
public:
    // refName has to be filled in by now, as the object is entered under whatever it holds.
    // Changing it later would make Destroyed look under the wrong name.
    void Created() override { CurrentScene().NamedSceneObjects[refName] = &Object(); }
    void Destroyed() override;
    void Describe(Fields& fields) override { fields("refName", refName); }

private:
    std::string refName;
};
