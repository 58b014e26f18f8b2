#pragma once
#include "game/OnlineSession.h"
#include "game/menu/HomeServices.h"

// One run of the game from its launcher, with the questions that a real player is asked.
struct NewPlayer : OnlineSession {
    explicit NewPlayer(const TemporaryFolder& device, const NetworkSettings& network = {.offline = true})
        : OnlineSession(device.path, network, /*greetsNewPlayers=*/true) {}

    void ChooseAge(int age) {
        ASSERT_TRUE(WaitFor([&] { return Find("AgeGatePopupView slider") != nullptr; }));
        EXPECT_FALSE(ObjectIdentifier::Find("ConfirmButtonActive"));
        auto slider = Find("AgeGatePopupView slider")->Get<Slider>();
        slider->SetValue(float(age));
        slider->changed.Raise(float(age));
        Press("ConfirmButtonActive");
    }
    void OpenSettings() {  // which have to wait while Zorbel speaks
        const HomeServices& home = HomeServices::Current();
        StepUntil([&] { return home.TakesPresses() && !home.IsShowingDialogue(); });
        Press("SettingsButton");
    }
};
