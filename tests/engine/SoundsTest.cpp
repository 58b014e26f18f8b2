#include "engine/Engine.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <gtest/gtest.h>
#include <thread>

// What is heard of plays that were asked for in the first frame, a column for each tenth of a second.
TEST(Sounds, ThatComeInBurstsAreTamed) {
    struct Case {
        const char* configuration;
        int plays;
        const char* heard;
    };
    const Case cases[] = {
        {R"({})", 3, "xxx,"},
        {R"({"allowEvent": false})", 3, ","},
        {R"({"catchEvent": false})", 2, "xx,"},
        {R"({"batchConfigs": [{"minQuantity": 5, "replacingEventName": "M"}]})", 10, "M,"},
        {R"({"batchConfigs": [{"minQuantity": 5, "replacingEventName": "M"}]})", 4, "xxxx,"},
        {R"({"batchConfigs": [{"minQuantity": 2, "replacingEventName": "M"}, {"maxQuantity": 3, "replacingEventName": "F"}]})",
         3, "MF,"},
        {R"({"batchConfigs": [{"replacingEventName": "M"}]})", 2, "xx,"},
        {R"({"staggerTime": 0.1})", 4, "x,x,x,x,"},
        {R"({"staggerTime": 0.2, "staggerMaxPerFrame": 2})", 5, "xx,,xx,,x,"},
        {R"({"staggerTime": 0.1, "maxTotalStaggerTime": 0.25})", 9, "x,x,x,"},
        {R"({"staggerTime": 0.3, "maxTotalStaggerTime": -1})", 5, "x,,,x,,,x,,,x,,,x,"},
    };
    for (const Case& each : cases) {
        AudioTriggerConfiguration configuration;
        FromJson(Json::parse(each.configuration), configuration);
        std::string heard;
        AudioEventTriggerManager manager([&](const std::string& event) { heard += event; });
        for (int i = 0; i < each.plays; ++i) manager.PlaySound("x", configuration);
        for (int frame = 0; frame < 20; ++frame) {
            manager.Settle(7 + frame * 0.1001);
            heard += ',';
        }
        heard.erase(std::max(heard.find_last_not_of(',') + 2, std::size_t(1)));
        EXPECT_EQ(heard, each.heard) << each.configuration << " " << each.plays;
    }
}

namespace {
std::atomic<int> loudest;  // that has come out of the device

struct Speaker : testing::Test {
    Speaker() {
        SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
        engine.sounds.Open();
        Listen();
    }
    void Listen() {
        while (!engine.sounds.HasDevice()) engine.Step(1);  // it is opened beside the game
        Mix_SetPostMix(
            [](void*, Uint8* stream, int size) {
                for (auto sample : std::span(reinterpret_cast<std::int16_t*>(stream), std::size_t(size) / 2))
                    loudest = std::max<int>(loudest, std::abs(sample));
            },
            nullptr);
    }
    bool Becomes(bool isHeard) {  // within some seconds
        for (int i = 0; i < 500; ++i) {
            engine.Step();
            loudest = 0;
            std::this_thread::sleep_for(30ms);
            if ((loudest > 30) == isHeard) return true;
        }
        return false;
    }
    Engine engine{{.art = "build/test/art"}};
};
}

TEST_F(Speaker, PlaysUntilSwitchedOff) {
    Sounds& sounds = engine.sounds;
    sounds.Play("no/such");
    EXPECT_TRUE(Becomes(false));
    sounds.Load("LoadOnEnterShop");
    sounds.Play("ui/coinShop_sparkleLoop");
    EXPECT_TRUE(Becomes(true));
    sounds.Unload("LoadOnEnterShop");  // what is heard goes on
    EXPECT_TRUE(Becomes(true));
    sounds.SetMuted(MuteAudioType::Sfx, true);
    EXPECT_TRUE(Becomes(false));
    sounds.SetMuted(MuteAudioType::Sfx, false);
    EXPECT_TRUE(Becomes(true));
    sounds.StopSound("ui/coinShop_sparkleLoop");
    EXPECT_TRUE(Becomes(false));
}

TEST_F(Speaker, PlaysOnWhenTheSoundServerHasRestarted) {
    engine.sounds.Play("music/main_menu");
    engine.sounds.Play("ui/coinShop_sparkleLoop");
    EXPECT_TRUE(Becomes(true));
    SDL_Event removed{.adevice = {.type = SDL_AUDIODEVICEREMOVED, .timestamp = 0, .which = 2, .iscapture = 0}};
    SDL_PushEvent(&removed);
    Mix_SetPostMix(nullptr, nullptr);
    SDL_setenv("SDL_AUDIODRIVER", "none", 1);
    engine.Step(10);
    for (bool isMuted : {true, false}) engine.sounds.SetMuted(MuteAudioType::Sfx, isMuted);  // while it is gone
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    Listen();
    EXPECT_TRUE(Becomes(true));
}

TEST_F(Speaker, HasOneMusicAtATime) {
    Sounds& sounds = engine.sounds;
    sounds.Play("music/main_menu");
    EXPECT_TRUE(Becomes(true));
    const int volume = Mix_VolumeMusic(-1);
    sounds.Play("music/gameplay");
    engine.Step();
    const int volumeAtEnd = Mix_VolumeMusic(-1);
    if (Mix_FadingMusic() == MIX_FADING_OUT) {
        EXPECT_EQ(volumeAtEnd, volume) << "it gets no jolt from the next one's volume";
    }
    sounds.Play("music/main_menu");  // while it still fades
    while (Mix_FadingMusic() == MIX_FADING_OUT) engine.Step();
    EXPECT_TRUE(Becomes(true));
    sounds.SetMuted(MuteAudioType::Music, true);
    EXPECT_EQ(Mix_VolumeMusic(-1), 0) << "before the next frame";
    EXPECT_TRUE(Becomes(false));
    sounds.SetMuted(MuteAudioType::Music, false);
    EXPECT_TRUE(Becomes(true));
    sounds.StopSound("music/gameplay");  // is not heard
    EXPECT_TRUE(Becomes(true));
    sounds.StopSound("music/main_menu");
    EXPECT_TRUE(Becomes(false));
}

TEST_F(Speaker, HushesTheMusicForWhatIsHeard) {
    Sounds& sounds = engine.sounds;
    auto musicVolume = [&] {
        for (int i = 0; i < 30; ++i) engine.Step(0.01f);
        return Mix_VolumeMusic(-1);
    };
    sounds.Play("music/main_menu");
    const int usual = musicVolume();
    sounds.SetMuted(MuteAudioType::Sfx, true);
    sounds.Play("gameplay/levelLost");
    EXPECT_EQ(musicVolume(), usual);
    sounds.SetMuted(MuteAudioType::Sfx, false);
    EXPECT_LT(musicVolume(), usual / 2);
}

TEST_F(Speaker, KnowsTheSoundOfEveryEvent) {
    int events = 0;
    for (auto& [name, bundle] : Json::parse(*engine.resources.ReadText("Settings/Sounds", ".json")).items())
        for (auto& [event, fields] : bundle.items()) {
            EXPECT_TRUE(engine.resources.Find("sounds/" + fields.at("sound").get<std::string>(), ".ogg")) << event;
            EXPECT_FALSE(fields.contains("loops") && fields.contains("burst"))
                << event << " might be stopped before it has begun";
            ++events;
        }
    EXPECT_GE(events, 250);
}
