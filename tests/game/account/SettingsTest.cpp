/*
 * Tests the settings and the popups around them in a running game: entries that features register,
 * the choice between two saves, links that leave the game, an action that waits for a connection,
 * and the offer of the social page. The fixture listens to the engine and keeps the last address
 * it was asked to open. A test can thus tell a link that was followed from one that was held back,
 * since opened stays empty until then.
 */
#include "game/RunningGame.h"
#include "game/account/AccountServices.h"
#include "game/account/settings/FacebookLinkPopup.h"
#include "game/account/signin/SaveConflictPopups.h"
#include "game/account/web/AwaitingConnectionPopup.h"
#include "game/account/web/WebAddressPopup.h"
#include "game/framework/widgets/AudioMuteToggle.h"
#include "game/save/IEndOfContent.h"

struct SettingsPopups : RunningGame {
    std::string opened;
    SettingsPopups() { game.engine.addressOpened.Add(this, &SettingsPopups::OnAddressOpened); }
    void OnAddressOpened(const std::string& address) { opened = address; }
};

TEST_F(SettingsPopups, ShowWhatFeaturesHavePutIntoThem) {
    OpenHome();
    bool isChatOn = false;
    int helped = 0;
    AccountServices& account = AccountServices::Current();
    // Both entries are registered before the settings open. The switch reads isChatOn through its
    // first function and writes it through the second; it starts at false, so a single press has
    // to write true.
    account.settingsButtons["support"] = [&] { ++helped; };
    account.settingsSwitches["chat"] = {[&] { return isChatOn; }, [&](bool isOn) { isChatOn = isOn; }};
    Wait(1);  // the home screen's first steps lock its buttons
    Press("SettingsButton");
    Press("SupportButton");
    Press("ChatToggle");
    EXPECT_EQ(helped, 1);
    EXPECT_TRUE(isChatOn);
    for (const char* nobodys : {"OtherGamesButton", "CopyPlayerIdButton"})
        EXPECT_FALSE(ObjectIdentifier::Find(nobodys)) << nobodys;  // offline there are no promotions, and no id

    // One press has to mute the effects and the voices together.
    Press("AudioToggle");
    for (MuteAudioType type : {MuteAudioType::Sfx, MuteAudioType::Vo})
        EXPECT_TRUE(Project().MuteSwitches->IsMuted(type));
    Press("SocialPageButton");
    EXPECT_EQ(TextOf("NoConnectionPopup description"), "This page needs the internet. Please connect and try again.");
    // Still empty, so the popup came instead of the page and not on top of it.
    EXPECT_EQ(opened, "");
}

TEST_F(SettingsPopups, TheChoiceBetweenTwoSavesShowsTheLevelOfEachAlsoInTheLeague) {
    // An end of content that is active at level index 52. Neither label below may take its number
    // from here: they have to show 128 and 7, the levels of the two saves.
    struct League : IEndOfContent, Tracked {
        std::optional<State> EndOfContentState() const override {
            return State{.levelIndex = 52, .barrierLevel = 100, .isActiveAndVisible = true};
        }
    } league;
    Project().Player->endOfContent = &league;
    auto popup = LoadScreen<SignInAlternateSavePopup>(SignInAlternateSavePopup::PopupPath);
    popup->InitWithSpoofData();
    EXPECT_EQ(TextOf("otherSave-level"), "Level 128");
    EXPECT_EQ(TextOf("currentSave-level"), "Level 7");
}

TEST_F(SettingsPopups, RatingLeadsToTheStoreOrSaysWhereItIs) {
    OpenHome();
    // A second listener beside the fixture's: opened still records the address, while this one
    // shows it in a popup.
    game.engine.addressOpened.Add(this, [](const std::string& address) { WebAddressPopup::Open(address); });
    Wait(1);  // the home screen's first steps lock its buttons
    Press("SettingsButton");
    Press("RateUsButton");
    EXPECT_EQ(opened, "https://www.brevlin.test/store");
    Wait(1);
    EXPECT_EQ(TextOf("WebAddressPopup webAddress"), opened);
    Press("WebAddressButton");
    EXPECT_TRUE(WaitFor([] { return !CurrentPopup(); }));
}

TEST_F(SettingsPopups, WhatWaitsForTheLoginFollowsItUnlessThePlayerGivesUp) {
    OpenHome();
    // Claims to be connecting for as long as it is asked, so only the event raised by the test can
    // end the wait.
    struct Connector : IDeferredConnector {
        bool IsConnectionInProgress() const override { return true; }
    } connector;
    int done = 0;
    auto act = [&] { ++done; };
    AwaitingConnectionPopup::OpenUntilConnected(connector, act);
    Wait(1);
    // The answer is Offline and the action runs all the same: it waits for the attempt to end, not
    // for it to succeed.
    connector.OnDeferredConnectionCompleted.Raise(ResponseType::Offline);
    EXPECT_EQ(done, 1);
    EXPECT_TRUE(WaitFor([] { return !CurrentPopup(); }));

    AwaitingConnectionPopup::OpenUntilConnected(connector, act);
    Press("CloseButton");
    // The popup was closed first, so even a success that comes later must not run the action; done
    // stays at the 1 of the first round.
    connector.OnDeferredConnectionCompleted.Raise(ResponseType::Success);
    Wait(1);
    EXPECT_EQ(done, 1);
}

TEST_F(SettingsPopups, TheSocialPageIsOfferedAfterCertainLevelsOnce) {
    // Has to be set before the home screen opens, because the offer is made there according to the
    // level.
    Project().Player->SetLevelToPlay(32);
    OpenHome();
    ASSERT_TRUE(WaitFor([&] { return CurrentPopup() && Find("FacebookLinkPopup"); }));
    Press("CloseButton");
    EXPECT_TRUE(WaitFor([] { return !CurrentPopup(); }));
    // The level is still the one that brought the offer, yet a second asking is turned down now
    // that the popup has been shown.
    EXPECT_FALSE(FacebookLinkPopup::CreateIfDue(*Project().Player, *Project().GlobalRemoteSettingsProvider));
}
