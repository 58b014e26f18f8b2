/*
 * Checks how rewards are split into rows, which sprite belongs to an item, how the podium fills
 * its places, and how a reward view plays a trigger. The podium and trigger tests share one sample
 * prefab: types are registered first, then the prefab is loaded under a live engine and stepped
 * before its objects are read.
 */
#include "FrameworkTypes.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/widgets/LeaderboardPodium.h"
#include "game/framework/widgets/RewardSpriteConfig.h"
#include "game/framework/widgets/RewardView.h"

#include <gtest/gtest.h>

// Seven rewards in two rows give 4 and 3, yet three stay together as 3 and 0, so the split is not
// simply an even one. Zero rows give an empty list.
TEST(Rewards, StandInRowsOfAboutTheirNumber) {
    struct {
        int rewards, rows;
        std::vector<int> counts;
    } cases[] = {{0, 2, {0, 0}}, {3, 2, {3, 0}},    {5, 2, {3, 2}},     {7, 2, {4, 3}},
                 {10, 1, {10}},  {9, 3, {3, 3, 3}}, {10, 3, {4, 3, 3}}, {4, 0, {}}};
    for (auto& [rewards, rows, counts] : cases)
        EXPECT_EQ(RewardContainerUtils::CalculateRewardContainer(rewards, rows), counts) << rewards;
}

TEST(Rewards, HavePictures) {
    Engine engine;
    RewardSpriteConfig config;
    FromJson(ParseJson(*engine.resources.ReadText("Settings/RewardSpriteConfig", ".json")), config);
    EXPECT_EQ(config.GetSpriteForItem("Coin"), "coin");
    EXPECT_EQ(config.GetSpriteForItem("NoSuchItem"), "");
}

TEST(Podium, ShowsWhoIsThereAndWhereThePlayerStands) {
    RegisterTypesOnce();
    GameRefs refs;
    Engine engine;
    Ref<SceneObject> page = LoadObject("Prefabs/Debug/Samples/Podium");
    Ref<LeaderboardPodium> podium = page->GetInChildren<LeaderboardPodium>();
    engine.Step();
    // Two users for three places: the third entry must be hidden. The tags in the second name must
    // come out as typed, not as bold text.
    PodiumUser users[] = {{"Ann", "cat-won"}, {"<b>Bo</b>", "", true}};
    podium->SetupPodiumUsers(users);
    podium->SetupHighlight(2);
    engine.Step();
    EXPECT_EQ(page->Find("podiumEntryFirst")->Find("AvatarImage")->Get<Image>()->picture, "cat-won");
    EXPECT_EQ(page->Find("podiumEntrySecond")->Find("PlayerName")->Get<Label>()->Words(), "<b>Bo</b>");
    EXPECT_FALSE(page->Find("podiumEntryThird")->IsActive());
    EXPECT_TRUE(page->Find("light2")->IsActive());
    EXPECT_FALSE(page->Find("light1")->IsActive());
    // There is no fourth place to light, so the background light takes over and the earlier one
    // goes out.
    podium->SetupHighlight(4);
    EXPECT_TRUE(page->Find("lightBackground")->IsActive());
    EXPECT_FALSE(page->Find("light2")->IsActive());
}

TEST(Rewards, PlayTheirClipsIfTheyHaveAny) {
    RegisterTypesOnce();
    GameRefs refs;
    Engine engine;
    Ref<RewardView> view = LoadObject("Prefabs/Debug/Samples/Podium")->GetInChildren<RewardView>();
    view->SetTrigger("Collect");
    // Thirty frames are half a second, time for the clip to shrink the animator to nothing.
    for (int i = 0; i < 30; ++i) engine.Step();
    EXPECT_EQ(view->Object().Find("animator")->scale, 0);
    EXPECT_NO_THROW(SceneObject::Create("plain").Add<RewardView>().SetTrigger("Collect"));
}
