/*
 * Loads two mute toggles and checks that they agree with the switches behind them in both
 * directions. A toggle is on when its sound is not muted, and its knob slides to its side over
 * several frames.
 */
#include "FrameworkTypes.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/widgets/AudioMuteToggle.h"

#include <gtest/gtest.h>

namespace {
struct Switches : IMuteSwitches {
    std::map<MuteAudioType, bool> muted = {{MuteAudioType::Music, true}};
    // A type without an entry counts as not muted. Looking for it first keeps at() from throwing.
    bool IsMuted(MuteAudioType type) const override { return muted.contains(type) && muted.at(type); }
    void SetMuted(MuteAudioType type, bool isMuted) override { muted[type] = isMuted; }
};
}

TEST(Toggles, MuteAndShowIt) {
    RegisterTypesOnce();
    GameRefs refs;
    Switches switches;
    // Set before the screen is loaded, so that the toggles can read their first state from it.
    refs.project.MuteSwitches = &switches;
    Engine engine;
    engine.Mount("tests/game/framework/data");
    Ref<SceneObject> screen = LoadObject("Toggles");
    auto music = screen->Find("music"), effects = screen->Find("effects");
    for (int i = 0; i < 20; ++i) engine.Step();
    EXPECT_EQ(music->Find("image")->Get<Image>()->picture, "toggle-off");
    EXPECT_FLOAT_EQ(music->Find("knob")->x, -32);
    EXPECT_EQ(effects->Find("image")->Get<Image>()->picture, "toggle-on");
    music->Get<Toggle>()->Press();
    effects->Get<Toggle>()->Press();
    EXPECT_FALSE(switches.IsMuted(MuteAudioType::Music));
    EXPECT_TRUE(switches.IsMuted(MuteAudioType::Sfx));
    // One frame is enough for the picture, while the knob needs longer to arrive.
    engine.Step();
    EXPECT_EQ(effects->Find("image")->Get<Image>()->picture, "toggle-off");

    // Three changes before a single frame: picture and knob must both settle on the last one, not
    // on a slide started in between.
    for (bool isOn : {true, false, true}) effects->Get<Toggle>()->SetIsOn(isOn);  // by code, within one frame
    for (int i = 0; i < 20; ++i) engine.Step();
    EXPECT_EQ(effects->Find("image")->Get<Image>()->picture, "toggle-on");
    EXPECT_FLOAT_EQ(effects->Find("knob")->x, 32);
}
