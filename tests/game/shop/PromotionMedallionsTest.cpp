/*
 * Tests two medallions of the home page, one for other games and one for products, by giving them
 * scripted lists and watching them take turns. The lists are set on home before the page opens,
 * and later changes to settings or saved data show after a step or a short wait.
 */
#include "game/home/HomeBench.h"
#include "game/home/ScriptedPromotions.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/shop/medallions/CrossPromoHUD.h"
#include "game/shop/medallions/ProductPlacementHUD.h"

using PromotionMedallions = HomeBench;

TEST_F(PromotionMedallions, ShowInTurnTheGamesThatThePlayerLacks) {
    ScriptedGames games;
    games.games = {{"Installed", "", true}, {"First"}, {"Second"}};
    home.promotedGames = &games;
    OpenIdleHome();
    std::set<std::string> seen;
    // Presses again at each poll until the wanted game opens, and notes each game opened on the
    // way, so a wrong one cannot slip by.
    auto comesTo = [&](const std::string& game) {
        return WaitFor([&] {
            Press("CrossPromoButton");
            seen.insert(games.opened);
            return games.opened == game;
        });
    };
    EXPECT_TRUE(comesTo("First"));
    EXPECT_TRUE(comesTo("Second"));
    EXPECT_TRUE(comesTo("First"));
    EXPECT_FALSE(seen.contains("Installed"));

    Ref<CrossPromoHUD> medallion = HomePage().Find<CrossPromoHUD>();
    for (bool isShown : {false, true}) {
        home.medallionSettings.MaxMedallionNumber = isShown ? 5 : 0;
        Wait(0.1f);
        EXPECT_EQ(medallion->Object().IsActive(), isShown);
    }
}

TEST_F(PromotionMedallions, ShowEachProductWhichThenAlsoStandsOnTheCounter) {
    ScriptedProducts products;
    products.products = {
        {"Kettle", "", "kettle.png", 1}, {"RedKettle", "", "kettle.png", 1}, {"Pan", "", "pan.png", 1}};
    home.productPlacements = &products;
    Project().Player->Model<PlayerBehaviour>()->SeenProductPlacements = {"Kettle", "RedKettle"};
    OpenIdleHome();
    // Pan is last in the list but comes first, being the only product not yet seen.
    for (const char* id : {"Pan", "Kettle", "RedKettle"}) {
        EXPECT_TRUE(WaitFor([&] { return products.onMedallion == id; })) << id;
        EXPECT_EQ(products.onCounterTop, id);
    }
    Ref<ProductPlacementHUD> medallion = HomePage().Find<ProductPlacementHUD>();
    // The tag is on although RedKettle was seen before: it stands for Pan, still unseen, and goes
    // out once Pan is marked.
    EXPECT_TRUE(medallion->Object().Find("newTag")->IsActive());
    Project().Player->Model<PlayerBehaviour>()->SeenProductPlacements.push_back("Pan");
    Step();
    EXPECT_FALSE(medallion->Object().Find("newTag")->IsActive());

    products.isAvailable = false;
    Step();
    EXPECT_FALSE(medallion->Object().IsActive());
    EXPECT_EQ(products.onCounterTop, "");
}
