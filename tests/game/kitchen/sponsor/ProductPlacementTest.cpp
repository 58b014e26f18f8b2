/*
 * Tests product placements: which are due at a given time, which links may be opened and how the
 * slideshow popup moves on. Products are served as JSON through the test settings to a manager
 * that the fixture builds. The filter takes its time as an argument, so a test picks the moment
 * freely, while the slideshow test runs the popup on the home screen.
 */
#include "game/home/HomeBench.h"
#include "game/kitchen/sponsor/ProductPlacementManager.h"
#include "game/kitchen/sponsor/ProductPlacementPopup.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/settings/TestSettings.h"

namespace {
struct Products : HomeBench {
    TestSettings settings;
    OTAContentManager downloads;
    bool isOldEnough = true;
    // Declared last, because it is built from the members above. The age check is a callback that
    // reads isOldEnough when it is called, so a test can change the answer later.
    ProductPlacementManager manager{{*Project().Player, settings.provider, downloads, [this] { return isOldEnough; }}};

    void Serve(std::vector<const char*> products) {
        settings.Serve<ProductPlacementSettingsModel>(
            fmt::format(R"({{"configuration": {{"productPlacements": [{}]}}}})", fmt::join(products, ",")));
    }
    std::string Shown(std::int64_t time) {
        std::string ids;
        for (const ProductPlacement& placement : manager.GetProductPlacementsForDate(time)) ids += placement.id + " ";
        return ids;
    }
};
}

TEST_F(Products, AreShownInTheirTimeToThoseWhomTheyAreFor) {
    Serve({R"({"id": "pan", "startDate": 100, "endDate": 200})", R"({"id": "pot", "startDate": 150, "endDate": 300})",
           R"({"id": "car", "startDate": 1, "endDate": 999, "validation": {"MinLevelReached": 50}})",
           R"({"id": "art", "startDate": 1, "endDate": 999, "otaContentFileName": "art-zip"})"});
    // Both ends are exclusive: pan, from 100 to 200, is missing at 100, present at 101 and 199,
    // and gone at 200.
    EXPECT_EQ(Shown(100), "");
    EXPECT_EQ(Shown(101), "pan ");
    EXPECT_EQ(Shown(199), "pan pot ");
    EXPECT_EQ(Shown(200), "pot ") << "the picture's download has not arrived, and the player is at level 1";
    Project().Player->SetLevelToPlay(60);
    Wait(1.1f);  // the player is looked at once a second
    EXPECT_EQ(Shown(101), "pan car ");
    isOldEnough = false;
    // Pan, pot and car would all be due at 199, so the age alone empties the list.
    EXPECT_EQ(Shown(199), "");
}

TEST_F(Products, LeadOnlyToHttpsAddresses) {
    std::vector<std::string> opened;
    game.engine.addressOpened.Add(&game.engine, [&](const std::string& address) { opened.push_back(address); });
    for (const char* link : {"https://example.org/a", "http://example.org/b", "file:///etc/passwd", ""})
        manager.FollowLink({.id = "pan", .link = link}, "recipe book");
    EXPECT_EQ(opened, std::vector<std::string>{"https://example.org/a"});
    // Following a link counts the product as seen.
    EXPECT_FALSE(manager.IsAnyUnseen({{.id = "pan"}}));
    EXPECT_TRUE(logged.Take().contains("no https address"));
}

TEST_F(Products, ASlideshowGoesOnByItselfUnlessItIsTouched) {
    Serve(
        {R"({"id": "a", "itemName": "A", "endDate": 2000000000, "productPlacementScreenCycleTime": 2, "productPlacementActionCycleTime": 5})",
         R"({"id": "b", "itemName": "B", "endDate": 2000000000})",
         R"({"id": "c", "itemName": "C", "endDate": 2000000000})"});
    OpenIdleHome();
    // The manager of the fixture takes the place of the home screen's own, which is put back at
    // the end because this one dies with the test.
    Ref<IProductPlacements> own = std::exchange(HomeServices::Current().productPlacements, &manager);
    Ref<AbstractPopupController> popup = manager.CreatePopup("c");
    CurrentScene().PopupManager->Open(popup);
    auto item = [&] { return TextOf("ProductPlacementPopup infoText"); };
    Step();
    EXPECT_EQ(item(), "C") << "it opens with the product of the medallion";
    // The slideshow wraps round: after C, the last product, comes A.
    EXPECT_TRUE(WaitFor([&] { return item() == "A"; }, 5));
    Wait(1);
    // A swipe towards negative x goes on to the next product, and one towards positive x goes
    // back.
    Swipe(Find("swipeArea")->Position(), {-200, 0});
    Wait(1);
    EXPECT_EQ(item(), "B");
    Wait(3);
    EXPECT_EQ(item(), "B") << "a touch holds it";
    Swipe(Find("swipeArea")->Position(), {200, 0});
    Wait(1);
    EXPECT_EQ(item(), "A");
    Wait(2);
    // Dots count from zero in the order of the products, so index 2 is C.
    TouchAt(Find("dotHolder")->Children().at(2)->Position());
    Wait(4);
    EXPECT_EQ(item(), "C") << "so does a tap on a dot";
    EXPECT_FALSE(manager.IsAnyUnseen(manager.CurrentPlacements()));
    PressBack();
    EXPECT_TRUE(WaitFor([&] { return !popup; }));
    HomeServices::Current().productPlacements = own;
}
