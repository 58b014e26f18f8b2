/*
 * Replaces the unlinking call with a counter that fails twice, and checks that 13 causes no call,
 * 12 one at once, and that failures are repeated until one succeeds.
 */
#include "game/RunningGame.h"
#include "game/account/age/SocialUnlinkerForUnderageUser.h"

using SocialUnlinker = RunningGame;

TEST_F(SocialUnlinker, TriesUntilAChildHasNoLinks) {
    int tries = 0;
    // Taking itself by value, the lambda is copied into the coroutine, so its capture stays valid
    // even if the lambda is replaced or destroyed while the task lives.
    game.Initialization().startup.Get<SocialUnlinkerForUnderageUser>().unlink =
        [tries = &tries](this auto) -> Task<bool> { co_return ++*tries > 2; };
    Project().AgeGateService->SetAge(13);
    EXPECT_EQ(tries, 0);
    Project().AgeGateService->SetAge(12);
    EXPECT_EQ(tries, 1);
    Wait(30);
    EXPECT_EQ(tries, 3);
}
