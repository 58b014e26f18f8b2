/*
 * Checks that a toast reports each picture and then its end, and that it is gone afterwards,
 * whether it runs its course or is skipped.
 */
#include "InterfaceParts.h"
#include "game/level/hud/ToastViewController.h"

using Toasts = InterfaceParts;

TEST_F(Toasts, ShowEachOfTheirPicturesAndAreGone) {
    auto toast = LoadScreen<ToastViewController>("Prefabs/UI/Match/LossToast");
    std::string heard;
    toast->onToastPresentedDelegate.Add(
        toast.Get(), [&heard, toast] { heard += toast->Object().Find("toastSprite")->Get<Image>()->picture + " "; });
    toast->onCeremonyFinishedDelegate.Add(toast.Get(), [&heard] { heard += "end"; });
    toast->Initialise({"one", "two"});
    Wait(5);
    EXPECT_EQ(heard, "one two end");
    // The reference turns false once the toast is gone, so nothing may be read through it from
    // here on.
    EXPECT_FALSE(toast);
}

TEST_F(Toasts, TurnRoundWhereTheyAreWhenSkipped) {
    // Skips before, early in and later in the toast's course. The scale may move by no more than
    // 0.01 in the step after the skip, so the way out has to start from the current size.
    for (auto [skippedAfter, goneWithin] : {std::pair{0.0f, 0.1f}, {0.1f, 0.15f}, {0.6f, 0.35f}}) {
        auto toast = content.toastViewFactory.LaunchMovesLeftWarning(*screen);
        Wait(skippedAfter);
        float size = toast->Object().scale;
        toast->SetSkipToast();
        engine.Step();
        EXPECT_NEAR(toast->Object().scale, size, 0.01f) << skippedAfter;
        Wait(goneWithin);
        EXPECT_FALSE(toast) << skippedAfter;
    }
}
