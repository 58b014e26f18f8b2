#include "engine/Engine.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/audio/AudioDispatcher.h"
#include "game/audio/HapticFeedback.h"
#include "game/audio/RegisterAudio.h"
#include "game/audio/SonvexAudioService.h"
#include "game/framework/FrameworkTypes.h"
#include "game/framework/Refs.h"
#include "game/framework/scenes/TransitionService.h"

#include <gtest/gtest.h>

namespace {
struct Motor : IHapticsPluginAdapter {
    explicit Motor(std::string& felt) : felt(felt) {}
    // The effect's value picks the letter, so it has to lie between 0 and 3: an effect of value 2
    // adds an M.
    void Play(HapticEffectType effect) override { felt += "SLMH"[int(effect)]; }
    std::string& felt;
};

struct Audio : testing::Test {
    static void SetUpTestSuite() {
        RegisterTypesOnce();
        // The initialiser of a static runs once in a process, so a suite that is set up again, as
        // with --gtest_repeat, does not register the audio types twice.
        [[maybe_unused]] static const bool hasAudio = (RegisterAudio(Types::All()), true);
    }
    GameRefs refs;
    ServiceManager services;
    // Stands before `haptics` because the motor keeps a reference to it: members are built in this
    // order and destroyed in the reverse one.
    std::string felt;
    HapticFeedbackService haptics{std::make_unique<Motor>(felt), 10, 0};
    Engine engine;
};
}

TEST_F(Audio, IsMutedByWhatTheDeviceRemembers) {
    SonvexAudioService audio;
    auto muted = [&] {
        std::string result;
        for (auto type : {MuteAudioType::Music, MuteAudioType::Sfx, MuteAudioType::Vo})
            result += audio.IsMuted(type) ? '-' : '+';
        return result;
    };
    audio.Initialise();
    EXPECT_EQ(muted(), "+++");
    engine.preferences.Set("QJ_MUTE_MUSIC", 1);
    engine.preferences.Set("QJ_MUTE_SFX", 2);  // no yes
    // Initialise is called again after the preferences change. Of the two stored values 1 mutes
    // Music, while 2 leaves Sfx audible.
    audio.Initialise();
    EXPECT_EQ(muted(), "-++");
    audio.MuteAllSoundsTemporarily();
    EXPECT_EQ(muted(), "---");
    audio.SetMuted(MuteAudioType::Vo, false);
    EXPECT_EQ(muted(), "--+");
    // A choice made during the temporary mute outlasts it: Sfx stays silent after the restore and
    // its stored 2 becomes 1. Music stays silent through its own stored 1.
    audio.SetMuted(MuteAudioType::Sfx, true);
    audio.RestoreAllTemporarilyMutedSounds();
    EXPECT_EQ(muted(), "--+");
    EXPECT_EQ(engine.preferences.GetInt("QJ_MUTE_SFX"), 1);
}

// Some sounds keep silent while the scene changes.
TEST_F(Audio, IsAskedForByScreens) {
    engine.Mount("tests/game/audio/data");
    services.Add(haptics);
    haptics.SetEnabled(true);
    std::string heard;
    engine.sounds.played.Add(&services, [&heard](const std::string& sound) { heard += sound + ", "; });
    Ref<SceneObject> screen = LoadObject("Audible");
    auto pressAll = [&] {
        for (auto& button : screen->GetAll<Button>()) {
            button->Press();
            services.Update(0);
        }
        // Hands over what was heard and empties it, so that the next round of presses starts from
        // nothing.
        return std::exchange(heard, "");
    };
    EXPECT_EQ(pressAll(), "ui/close, ui/popup, ui/swipe, ");
    // Twenty steps of 0.05 add up to 1.0 of engine time, with the services updated after each
    // step.
    for (int i = 0; i < 20; ++i, services.Update(0)) engine.Step(0.05f);
    EXPECT_EQ(felt, "HLM") << "an effect, and a clip of two";

    Project().TransitionService = LoadObject("Prefabs/Transitions")->GetInChildren<TransitionService>();
    Project().TransitionService->StartTransition({.target = "Assets/Scenes/MainMenuScene.kavon"});
    EXPECT_EQ(pressAll(), "ui/close, ui/swipe, ");
}

TEST_F(Audio, IsFeltWhereThePlayerSwitchesThatOn) {
    HapticServiceIntegrator::FollowSounds(haptics, engine.sounds);
    auto play = [&](const char* sound) {
        engine.sounds.Play(sound);
        haptics.HandleUpdate(0);
    };
    HapticServiceIntegrator::Integrate(haptics);
    play("gameplay/boost_hammer");
    HapticServiceIntegrator::SetWanted(haptics, true);
    play("gameplay/boost_hammer");
    play("ui/swipe");
    // No SetWanted comes between this call and the next sound, so that sound tests whether the
    // player's choice is kept.
    HapticServiceIntegrator::Integrate(haptics);  // at the next start
    play("ui/select");
    HapticServiceIntegrator::SetWanted(haptics, false);
    play("ui/select");
    EXPECT_EQ(felt, "MS");
}
