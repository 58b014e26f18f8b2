/*
 * Follows links as the device would hand them over and reads the popup that answers them. A link
 * that cannot open yet is kept: it waits for home, for a popup that may not be closed, or for the
 * end of a level. The last test needs no game and checks only how the text of a link is taken
 * apart into parameters.
 */
#include "game/RunningGame.h"
#include "game/menu/HomeServices.h"
#include "game/platform/links/DeepLinkingService.h"

namespace {
struct DeepLinks : RunningGame {
    void Follow(const std::string& link) { game.engine.device.ActivateLink(link); }
    // What the landing popup says, in one line.  Pressing its button then closes it.
    std::string Read() {
        // Returns no words if no popup comes to rest in time, which the tests use to show that a
        // link was not announced.
        if (!WaitFor([] { return CurrentPopup() && CurrentPopup()->IsAtRest(); }, 5)) return "";
        std::string text = PopupText("title") + ": " + Replaced(PopupText("descriptionText"), "\n\n", " ");
        Press("LandingPopupOkButton");
        EXPECT_TRUE(WaitFor([] { return !CurrentPopup(); }));
        return text;
    }
    static std::string Replaced(std::string text, std::string_view old, std::string_view with) {
        // The search starts from the beginning after each replacement, so the new text must not
        // contain the old one or the loop would never end.
        for (std::size_t at; (at = text.find(old)) != std::string::npos;) text.replace(at, old.size(), with);
        return text;
    }
};
}

TEST_F(DeepLinks, LeadToTheirFeatureOrSayWhyNot) {
    Follow("brevlin://?DEEPLINKID=Season");  // with which the game was started
    OpenHome();
    EXPECT_EQ(Read(), "New season: Fresh levels are served!");
    // Level 5 lies below the levels 6 and 28 that two of the features ask for, so their popups say
    // which level to reach.
    Project().Player->SetLevelToPlay(5);
    for (auto [link, words] : {
             std::pair("sale", "Special offer: Now and then, the shop has a special offer. Nothing here right now. "
                               "Look in again soon!"),
             {"placement&productPlacement=none", "Guest recipe: Taste a recipe from one of our guests. "
                                                 "Reach level 28 to take part."},
             {"event&eventtype=bingoevent", "Kitchen Bingo: Nothing here right now. Look in again soon!"},
             {"event&eventtype=EndOfContentGMCEvent",
              "Chef League: The Chef League begins once you have won the last level."},
             {"recipe", "Recipe Challenge: Cook Beef Wellington and keep the recipe. Reach level 6 to take part."},
         }) {
        Follow(std::string("brevlin://?deeplinkId=") + link);
        EXPECT_EQ(Read(), words);
    }
    // %0A is decoded to a line break, which the log prints as \n so that the message stays on one
    // line.
    Follow("brevlin://?deeplinkId=nobody%0A");
    EXPECT_EQ(Read(), "");
    EXPECT_EQ(logged.Take(), "Missing deep link handler for the link id \"nobody\\n\".\n");
}

TEST_F(DeepLinks, CloseAnOpenPopupThatAllowsIt) {
    Follow("brevlin://?deeplinkId=season");
    OpenHome();
    EXPECT_EQ(Read(), "New season: Fresh levels are served!");
    for (bool allowsIt : {true, false}) {
        const auto settings = HomeServices::Current().createSettingsPopup();
        settings->AllowAutoClose = allowsIt;
        CurrentScene().PopupManager->Open(settings);
        Follow("brevlin://?deeplinkId=season");
        Wait(1);
        // The reference turns empty once its popup is gone, so it tells whether the link closed
        // the settings.
        EXPECT_EQ(bool(settings), !allowsIt);
        // With AllowAutoClose off the link is still waiting, and it opens only after the settings
        // are closed by hand.
        if (settings) settings->Close(/*instant=*/true);
        EXPECT_EQ(Read(), "New season: Fresh levels are served!");
    }
}

TEST_F(DeepLinks, AskForPatienceInALevelAndOpenAtHome) {
    OpenLevel("2");
    // Losing the level brings up a question that the link must leave in place, even after two
    // seconds.
    Match().level.events.OnLevelLostEvent.Raise();
    ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup()); }));
    const auto question = CurrentPopup();
    Follow("brevlin://?deeplinkId=season");
    Wait(2);
    EXPECT_EQ(CurrentPopup(), question) << "without which nobody could leave the level";
}

TEST_F(DeepLinks, AreAnnouncedOnceInALevel) {
    OpenLevel("2");
    Follow("brevlin://?deeplinkId=season");
    EXPECT_EQ(Read(), "New season: Finish this level first, then come back for the new season.");
    // The link is not announced a second time in the level, but it is not used up either: the move
    // to the main menu below opens the season without following it again.
    EXPECT_EQ(Read(), "");
    Project().TransitionService->StartTransition({.target = "Assets/Scenes/MainMenuScene.kavon"});
    EXPECT_EQ(Read(), "New season: Fresh levels are served!");
}

// Names are put in lower case, %20 and + become spaces, and the first of two equal names wins, so
// a stays 1 and not 3. In the second link a broken escape is kept as it is, entries without a name
// or an equals sign are dropped, c has an empty value, and the part after # is ignored. Without a
// scheme, or with the question mark after #, there are no parameters.
TEST(DeepLinkData, IsReadLikeAnAddress) {
    for (auto [link, parameters] : {
             std::pair("brevlin://?a=1&B=two%20words+more&a=3", R"({"a":"1","b":"two words more"})"),
             {"brevlin://x/y?a=%zz&=1&b&c=#d=4", R"({"a":"%zz","c":""})"},
             {"brevlin://#?a=1", "{}"},
             {"a=1?b=2", "{}"},
             {"", "{}"},
         })
        EXPECT_EQ(Json(DeepLinkData::ParseUri(link).Parameters).dump(), parameters) << link;
    // A link this long is not read at all, rather than cut short.
    EXPECT_TRUE(DeepLinkData::ParseUri("brevlin://?a=" + std::string(5000, 'x')).Parameters.empty());
}
