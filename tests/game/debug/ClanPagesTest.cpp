/*
 * Works the debug pages about clans as a tester would, from founding a clan through leaving it to
 * searching for others, and waits for the text of each answer on the page. The fixture first steps
 * frames until the clan controller's initialisation has ended, so the pages are opened after it.
 */
#include "OnlineDebugBench.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"

namespace {
struct ClanPages : OnlineDebugBench {
    ClanPages() {
        StepUntil([start = SocialServices::Current().clans->Initialise()] { return start.IsEnded(); });
    }
};
}

TEST_F(ClanPages, FoundATeamLeaveItAndFindOthers) {
    Project().Player->Inventory.Add("Coin", 1000);
    OpenPage("Edit a team");
    Click("Create Clan");
    EXPECT_TRUE(ComesToShow("Create Clan: True")) << Texts();
    OpenPage("Teams");
    EXPECT_TRUE(ComesToShow("Members: 1"));
    EXPECT_FALSE(Row("Kick")) << "nobody kicks himself";
    Click("Leave Clan");
    EXPECT_TRUE(ComesToShow("Clan leaving successful: True")) << Texts();
    OpenPage("Find a team");
    Click("Search");
    EXPECT_TRUE(ComesToShow("Results (")) << Texts();
}

TEST_F(ClanPages, DropTheAnswersToEarlierOpenings) {
    for (int i = 0; i < 3; ++i) OpenPage("Teams");
    ASSERT_TRUE(ComesToShow("Recommended Clans (")) << Texts();
    for (int i = 0; i < 50; ++i) Step();
    const std::string texts = Texts();
    // The first and the last occurrence coincide only if the heading stands there once, so rows
    // added by an older answer would show here.
    EXPECT_EQ(texts.find("Recommended Clans ("), texts.rfind("Recommended Clans ("));
}
