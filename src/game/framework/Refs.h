#pragma once
// What is reached from everywhere: the long-lived objects of the game, and those of the scene that is shown.  It owns
// nothing and knows only names, so including it ties no room to another.  A slot comes with the room that fills it.
#include "engine/Scene.h"

struct AppVersion;
class AppLifecycle;
struct ApplicationSettings;
class AudioDispatcher;
class CurtainsController;
class EscapeSystem;
class EventNotifier;
class FPSUtils;
class GestureService;
class ICustomerSupport;
class IEscapeAction;
class IMuteSwitches;
class ITextSource;
class ITimeProvider;
class InitializationController;
class InputService;
struct LevelServices;
class MusicTriggers;
class ParticleSystemManager;
class PopupManager;
class QualityController;
struct RewardSpriteConfig;
class ScreenSafeAreaHandler;
class SignalBus;
class SonvexAudioService;
struct SceneSettings;
class TransitionService;
class UpdateController;

struct GameTime {  // behind TimeUtils
    Ref<ITimeProvider> provider;
    std::int64_t debugTimeOffset = 0, debugSessionEndTimeOffset = 0;  // seconds, of testers
    std::int64_t previousLaunchTime = 0, currentLaunchTime = 0;
    std::int64_t now = 0;
    int frame = -1;  // in which `now` was asked for
};

// Filled once, while the game starts.
struct ProjectRefs {
    int ErrorCode_PreGameManagerInitialiseAsync = -1;  // a step inside one of the start-up's; -1: none
    Ref<ITextSource> AdditionalLocalisationManager;    // words that were downloaded
    Ref<::AppLifecycle> AppLifecycle;
    Ref<::ApplicationSettings> ApplicationSettings;
    Ref<::AudioDispatcher> AudioDispatcher;
    Ref<AppVersion> CurrentAppVersion;
    Ref<ICustomerSupport> CustomerSupport;
    Ref<::EscapeSystem> EscapeSystem;
    Ref<ITextSource> EventLocalizationManager;  // words of running events
    Ref<::EventNotifier> EventNotifier;
    Ref<::FPSUtils> FPSUtils;
    ::GameTime GameTime;
    Ref<::GestureService> GestureService;
    Ref<::InitializationController> InitializationController;
    Ref<::InputService> InputService;
    Ref<::LevelServices> LevelServices;
    Ref<::MusicTriggers> MusicTriggers;
    Ref<IMuteSwitches> MuteSwitches;
    Ref<::QualityController> QualityController;
    Ref<IEscapeAction> QuitGameController;
    Ref<::RewardSpriteConfig> RewardSpriteConfig;
    Ref<::SceneSettings> SceneSettings;
    Ref<::SignalBus> SignalBus;
    Ref<::SonvexAudioService> SonvexAudioService;
    Ref<::TransitionService> TransitionService;
    Ref<::UpdateController> UpdateController;
};

// A slot that objects of a scene fill when they are created, and empty when they are destroyed.
template<class T> class SceneRef : public Ref<T> {
public:
    Event<Ref<T>> OnSet;
    void Set(Ref<T> target) {
        static_cast<Ref<T>&>(*this) = target;
        OnSet.Raise(target);
    }
};

struct CurrentSceneRefs {
    SceneRef<::PopupManager> PopupManager;
    SceneRef<::ParticleSystemManager> ParticleSystemManager;
    SceneRef<ScreenSafeAreaHandler> ScreenSafeAreaCanvas;
    std::map<std::string, Ref<SceneObject>> NamedSceneObjects;

    Ref<SceneObject> GetNamedSceneObject(const std::string& name) const;
    template<class T> Ref<T> GetNamedSceneObject(const std::string& name) const {
        Ref<SceneObject> object = GetNamedSceneObject(name);
        return object ? object->Get<T>() : nullptr;
    }
};

// Empty outside the home screen.
struct MainMenuRefs {
    SceneRef<::CurtainsController> CurtainsController;
};

// The registers of one running game.
class GameRefs {
public:
    GameRefs();
    ~GameRefs();
    ProjectRefs project;
    CurrentSceneRefs scene;
    MainMenuRefs mainMenu;
};
ProjectRefs& Project();
CurrentSceneRefs& CurrentScene();
MainMenuRefs& MainMenu();

template<class T> SceneRef<T>& PlaceOf(SceneRef<T> CurrentSceneRefs::* slot) { return CurrentScene().*slot; }
template<class T> SceneRef<T>& PlaceOf(SceneRef<T> MainMenuRefs::* slot) { return MainMenu().*slot; }

// Puts a component of its own object into a slot:  <Object PopupManagerSceneRefInjector.enabled="true">
template<class T, auto slot> class SceneRefInjector : public Component {
public:
    void Created() override { PlaceOf(slot).Set(published = Object().template Get<T>()); }
    void Destroyed() override {
        auto& place = PlaceOf(slot);
        if (!place || place == published) place.Set(nullptr);  // another one may stand there by now
    }

private:
    Ref<T> published;
};

// Publishes its object by a name.
class CurrentSceneRefInjector : public Component {
public:
    void Created() override { CurrentScene().NamedSceneObjects[refName] = &Object(); }
    void Destroyed() override;
    void Describe(Fields& fields) override { fields("refName", refName); }

private:
    std::string refName;
};
