/*
 * Checks when queued effects are felt, by writing a letter for each effect and a dot for each
 * frame into one string. The string thus shows order, delay and limits together.
 */
#include "packages/Haptics/HapticFeedbackService.h"

#include <gtest/gtest.h>

namespace {
using enum HapticEffectType;

struct Motor : IHapticsPluginAdapter {
    std::string* felt;
    explicit Motor(std::string* felt) : felt(felt) {}
    // The effect's number picks the letter, so the enum must keep the order Selection,
    // ImpactLight, ImpactMedium, ImpactHard.
    void Play(HapticEffectType effect) override { *felt += "SLMH"[int(effect)]; }
};

struct Haptics : testing::Test {
    std::optional<HapticFeedbackService> service;
    MainLoop loop;
    std::string felt;  // each frame ends with a dot
    void Begin(int most, int waiting) {
        service.emplace(std::make_unique<Motor>(&felt), most, waiting);
        service->SetEnabled(true);
    }
    void Frames(int count) {
        while (count--) {
            service->HandleUpdate(1 / 32.0f);
            felt += '.';
            loop.Update(1 / 32.0f);
        }
    }
};
}

TEST_F(Haptics, AreFeltByImportanceAndDelay) {
    Begin(2, 5);
    service->QueueHapticEffect(Selection, 128);
    // Due after two frames, but M and S have used up the limit of two until the fifth, 0.125 s
    // after the first.
    service->QueueHapticEffect(ImpactLight, 255, 0.05f);
    service->QueueHapticEffect(ImpactMedium, 128);
    service->QueueHapticEffect(ImpactHard, 1);
    Frames(7);
    EXPECT_EQ(felt, "MS....LH...") << "the later of equals first; no more than two within 0.1 s";
}

TEST_F(Haptics, DropWhatIsTooMuchAndKeepWhatWaits) {
    Begin(10, 0);
    service->QueueHapticEffect(Selection, 0, 0.05f);
    service->QueueHapticEffect(ImpactHard, 255);  // one waits already
    Frames(1);
    // Switched off, the service refuses new effects but keeps the one that waits, which is felt
    // once it is on again.
    service->SetEnabled(false);
    service->QueueHapticEffect(ImpactHard, 255);
    Frames(2);
    service->SetEnabled(true);
    Frames(1);
    EXPECT_EQ(felt, "...S.");
}
