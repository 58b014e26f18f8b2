#include "game/OnlineSession.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/AdSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"

// Another player's game at level 20, and two of the three promoted games: the third has no pack.
struct PromotedGames : testing::Test {
    PromotedGames() {
        UnencryptedFileSystem archives(content.path + "/archives");
        for (const char* game : {"tide", "parcel"})
            EXPECT_TRUE(archives.SaveFile(fmt::format("promotion-{}-zip/PopupBanner.png", game), "no picture"));
    }
    TemporaryFolder device, content;
    TestServer server{"", content.path};
};

TEST_F(PromotedGames, ThoseWithPicturesTakeTurnsAndArePressed) {
    auto next = [] { return HomeServices::Current().promotedGames->GetNextCrossPromo()->id; };
    {
        OnlineSession session(device.path, server.settings);
        session.Connect();
        IPromotedGames& games = *HomeServices::Current().promotedGames;
        session.StepUntil([&] { return games.GetCrossPromoSequence().size() == 2; });
        EXPECT_FALSE(games.ShouldShowHomeScreenMedallion()) << "at level 1";
        Project().Player->SetLevelToPlay(20);
        EXPECT_TRUE(session.WaitFor([&] { return games.ShouldShowHomeScreenMedallion(); }));
        EXPECT_EQ(next(), "tide");

        std::string opened, outcome;
        session.game.engine.addressOpened.Add(&session.game.engine,
                                              [&opened](const std::string& address) { opened = address; });
        Project().SignalBus->Subscribe<CrossPromoPopupShownSignal>(
            &session.game.engine, [&outcome](auto& popup) { outcome = popup.Outcome; });
        session.Press("SettingsButton");
        session.Press("OtherGamesButton");
        session.Press("PromotedGameButton");
        EXPECT_TRUE(opened.ends_with("/games/parcel")) << opened;
        CurrentScene().PopupManager->CurrentPopup()->Escape();
        EXPECT_TRUE(session.WaitFor([&] { return outcome == "parcel_Download"; })) << outcome;
        EXPECT_EQ(next(), "tide");
    }
    OnlineSession again(device.path, server.settings);
    again.Connect();
    again.StepUntil([] { return HomeServices::Current().promotedGames->GetCrossPromoSequence().size() == 2; });
    EXPECT_EQ(next(), "parcel");
}
