/*
 * Runs the game against a local test server and checks in which order promoted games are offered,
 * and what happens when one is pressed. The server hands out settings and picture packs from a
 * temporary folder; a session connects, is stepped until two games are ready, and then
 * GetNextCrossPromo moves through the round. The place in that round is kept in the device folder,
 * which the second test shows by opening another session on the same folder. Pressing is followed
 * through signals and the address that the engine opens.
 */
#include "game/OnlineSession.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/AdSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"

// A server that has the packs of two of the three promoted games.
struct PromotedGames : testing::Test {
    PromotedGames() {
        // The packs are written when the server member already exists, but before a session
        // connects to it.
        UnencryptedFileSystem archives(content.path + "/archives");
        for (const char* game : {"tide", "parcel"})
            EXPECT_TRUE(archives.SaveFile(fmt::format("promotion-{}-zip/PopupBanner.png", game), "no picture"));
    }
    // The order matters: the server is given the path of content, so the folder has to be created
    // before it and outlive it.
    TemporaryFolder device, content;
    TestServer server{"", content.path};
};

TEST_F(PromotedGames, MayStandTwiceInARound) {
    // The two sequences differ on purpose. The round that is checked below is the one of the
    // badges, in which tide stands twice.
    Json settings = {{"Priority", 1},
                     {"PopupSequence", {{"IdSequence", {"tide", "parcel"}}}},
                     {"BadgeCycleSequence", {{"IdSequence", {"tide", "tide", "parcel"}}}}};
    for (const std::string game : {"tide", "parcel"})
        settings["CrossPromoLibrary"].push_back({{"Id", game},
                                                 {"AndroidAppBundleId", game},
                                                 {"AndroidStoreUrl", "https://www.brevlin.test/games/" + game},
                                                 {"OtaContentFileName", fmt::format("promotion-{}-zip", game)}});
    ASSERT_TRUE(UnencryptedFileSystem(content.path + "/settings")
                    .SaveFile("st.cross-promo-settings-model.v1.json", PrintJson(settings)));
    OnlineSession session(device.path, server.settings);
    session.Connect();
    IPromotedGames& games = *HomeServices::Current().promotedGames;
    // Two is the number of games and not the length of the badge round, which has three entries.
    session.StepUntil([&] { return games.GetCrossPromoSequence().size() == 2; });
    std::string round;
    // Six calls go through the three entries twice, which also shows that the round starts over
    // after its end.
    for (int i = 0; i < 6; ++i) round += games.GetNextCrossPromo()->id + " ";
    EXPECT_EQ(round, "tide tide parcel tide tide parcel ");
}

TEST_F(PromotedGames, ThoseWithPicturesTakeTurnsAndArePressed) {
    // Looks the service up at every call, because the two sessions below each bring their own.
    // Calling it moves the round on by one.
    auto next = [] { return HomeServices::Current().promotedGames->GetNextCrossPromo()->id; };
    {
        OnlineSession session(device.path, server.settings);
        session.Connect();
        IPromotedGames& games = *HomeServices::Current().promotedGames;
        session.StepUntil([&] { return games.GetCrossPromoSequence().size() == 2; });
        EXPECT_EQ(next(), "tide");

        std::string opened, outcome, followed;
        // The engine is named as the owner of the handlers, which write into the local strings
        // that are checked further down.
        session.game.engine.addressOpened.Add(&session.game.engine,
                                              [&opened](const std::string& address) { opened = address; });
        Project().SignalBus->Subscribe<CrossPromoPopupShownSignal>(
            &session.game.engine, [&outcome](auto& popup) { outcome = popup.Outcome; });
        Project().SignalBus->Subscribe<GenericEventSignal>(
            &session.game.engine, [&followed](auto& event) { followed += event.EventName + " "; });
        session.Press("SettingsButton");
        session.Press("OtherGamesButton");
        session.Press("PromotedGameButton");
        // The round gave tide above, so the popup offers the next one, parcel.
        EXPECT_TRUE(opened.ends_with("/games/parcel")) << opened;
        EXPECT_TRUE(followed.contains("xpromo_followed ")) << followed;
        CurrentScene().PopupManager->CurrentPopup()->Escape();
        // The outcome is awaited after the popup was closed, and still tells that the download was
        // chosen before.
        EXPECT_TRUE(session.WaitFor([&] { return outcome == "parcel_Download"; })) << outcome;
    }
    // The first session has ended with its block, so the device folder is free. Tide and parcel
    // were given there, and tide is next again, since the third game has no pack.
    OnlineSession again(device.path, server.settings);
    again.Connect();
    again.StepUntil([] { return HomeServices::Current().promotedGames->GetCrossPromoSequence().size() == 2; });
    EXPECT_EQ(next(), "tide") << "the round goes on where it was";
    const IPromotedGames& games = *HomeServices::Current().promotedGames;
    EXPECT_FALSE(games.ShouldShowHomeScreenMedallion()) << "at level 1";
    Project().Player->SetLevelToPlay(20);
    EXPECT_TRUE(again.WaitFor([&] { return games.ShouldShowHomeScreenMedallion(); }));
}
