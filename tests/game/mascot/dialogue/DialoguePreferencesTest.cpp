/*
 * Checks what is saved about dialogue groups: when a cooldown ends and which speeches have been
 * shown, with a fixed clock moved by the debug offset.
 */
#include "game/mascot/dialogue/DialoguePreferences.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/time/TimeUtils.h"
#include "packages/TimeService/ITimeProvider.h"

#include <gtest/gtest.h>

TEST(DialoguePreferences, RememberWhatTheMascotHasSaid) {
    using namespace LocalSaveData;
    struct Clock : ITimeProvider {
        DateTime UtcNow() override { return DateTime::FromText("2040-01-01"); }  // more seconds than 31 bits hold
    } clock;
    // Built after the clock and so destroyed before it, which keeps the provider set below valid
    // for as long as they live.
    GameRefs refs;
    Engine engine;
    Project().GameTime.provider = &clock;

    SetDialogueGroupOnCooldown("greeting", true, 60);
    SetDialogueGroupOnCooldown("greeting", true, 0);  // changes nothing
    EXPECT_FALSE(IsDialogueGroupOnCooldown("joke"));
    // The cooldown of 60 seconds still holds at 59 and is over at exactly 60.
    TimeUtils::SetDebugTimeOffset(59);
    EXPECT_TRUE(IsDialogueGroupOnCooldown("greeting"));
    TimeUtils::SetDebugTimeOffset(60);
    EXPECT_FALSE(IsDialogueGroupOnCooldown("greeting"));
    // Passing false clears the cooldown; the 60 is not used then.
    SetDialogueGroupOnCooldown("greeting", false, 60);
    EXPECT_EQ(GetDialogueGroupCooldownResetTime("greeting"), 0);

    EXPECT_EQ(GetDialogueIdsShownForGroup("joke"), std::set<std::string>{""});
    SetDialogueIdsShownForGroup("joke", {"egg", "leek"});
    // The ids of a group are saved as one text, joined by commas, under a key that ends in the
    // group's name.
    EXPECT_EQ(engine.preferences.GetString("QJ_DG_GRP_joke"), "egg,leek");
    EXPECT_EQ(GetDialogueIdsShownForGroup("joke"), (std::set<std::string>{"egg", "leek"}));
}
