// Cheats of single features, as testers reach them through the debug menu.
#include "DebugBench.h"
#include "game/account/consent/GdprService.h"
#include "game/framework/Refs.h"
#include "game/mascot/speech/DialogueController.h"
#include "game/shop/purchases/IAPManager.h"
#include "game/shop/purchases/PurchaseHistoryTracker.h"
#include "packages/DebugMenuSystem/rows/DebugIntValueEditorMenuItem.h"
#include "packages/gamemanager/GameManagerService.h"

using FeaturePages = DebugBench;
using Editors = DebugSessions;

// A cheat may leave only what the game can begin with.
TEST_F(Editors, TakeAnyNumberAndTheNextStartFindsNothingWrong) {
    // Typed as a tester would type them: the greatest int, a negative number, zero, and last the
    // empty text. For the empty text the loop condition below is false at once, so no editor is
    // touched; that round is there to start the game once more with what "0" has left.
    for (const char* number : {"2147483647", "-1", "0", ""}) {
        // Each round begins with a start from the save of the round before. TearDown is called by
        // hand before anything is typed, so it sees what came of this start and not what the
        // cheats below do.
        DebugSessions::Session& tester = Restart();
        tester.OpenHome();
        tester.TearDown();
        SCOPED_TRACE(number);
        Project().Player->SetLevelToPlay(50);
        for (const DebugPageSettings& page : tester.Menu().Pages())
            for (std::size_t i = 0; *number; ++i) {  // each may change the rows
                // The page is opened again for each index and its editors are collected anew,
                // because pointers from the turn before may belong to rows that are gone. On a
                // page with three editors the turns 0, 1 and 2 type the number, and turn 3 finds
                // no editor and breaks.
                tester.OpenPage(page.id);
                auto editors = tester.Menu().CurrentPage()->Object().GetAll<DebugIntValueEditorMenuItem>();
                if (i >= editors.size()) break;
                auto entry = editors[i]->Object().GetInChildren<TextEntry>();
                // The text is set as well as sent with the event, so a handler that reads the
                // entry and one that reads the argument find the same number.
                entry->SetText(number);
                entry->submitted.Raise(number);
                tester.Step();
            }
        // Saved after the last page, so the next round's restart meets the numbers of all pages
        // together.
        Project().Player->RequestWriteProgressSaveDataToExternal("test", {.immediate = true, .forceOfflineSave = true});
    }
}

// A single purchase of 4 dollars makes both the sum and the average 4. The override must hide that
// average without touching the history, so that Reset can bring back 4.
TEST_F(FeaturePages, PretendWhatThePlayerSpendsOnAverage) {
    PurchaseHistoryTracker& history = Project().IAPManager->History();
    history.AddPurchase("coins", "coins-id", "t1", 1, "USD", 4);
    OpenPage("Purchases");
    EXPECT_TRUE(Texts().contains("purchases: 4.00\n")) << Texts();
    EXPECT_TRUE(Texts().contains("Purchases: 1\n1_coins-id_t1\n"));
    Row("In dollars")->GetInChildren<Slider>()->SetValue(2.5f);
    Click("Override");
    // Comparing exactly is right here: 2.5 has an exact binary form, so nothing is lost on its way
    // from float to double.
    EXPECT_EQ(history.GetAveragePurchaseValueOverLastTime(0, 5), 2.5);
    Click("Reset");
    EXPECT_EQ(history.GetAveragePurchaseValueOverLastTime(0, 5), 4);
}

// The filter decides more than which rows are seen: the playback buttons walk through the filtered
// dialogues, here from Win_1 to Win_2.
TEST_F(FeaturePages, PlayFilteredDialoguesOneAfterAnotherWithTheMenuOutOfTheWay) {
    OpenHome();
    // Looks the button up at each press instead of keeping it.
    auto press = [&](const std::string& button) { Find("DialoguePlayback " + button)->Get<Button>()->Press(); };
    OpenPage("Dialogues");
    // Upper and lower case are mixed on purpose: "wIN_" has to match "Win_1" all the same, while
    // "LongAbsence_1" loses its row.
    Type("Filter, and press Enter", "wIN_", /*submits=*/true);
    EXPECT_FALSE(Row("Dialogue[LongAbsence_1]"));
    Click("Dialogue[Win_1]");
    EXPECT_FALSE(Menu().IsActive());
    EXPECT_EQ(TextOf("currentlyPlaying"), "Playing:Dialogue[Win_1]");
    EXPECT_TRUE(WaitFor([] { return MainMenu().DialogueController->IsShowingDialogue(); }));
    // At the first dialogue the button neither wraps round to the last one nor ends the playback.
    press("previousButton");  // it is the first
    EXPECT_EQ(TextOf("currentlyPlaying"), "Playing:Dialogue[Win_1]");
    press("nextButton");
    EXPECT_EQ(TextOf("currentlyPlaying"), "Playing:Dialogue[Win_2]");

    game.StartLevel("1");  // and home is gone
    ASSERT_TRUE(ComesTo("MatchGameScene"));
    // With no home to show a dialogue, the next press ends the playback: its label goes, and the
    // menu comes back on the page it was left on, with the matching row still there.
    press("nextButton");
    Step();
    EXPECT_FALSE(Find("currentlyPlaying"));
    EXPECT_EQ(TextOf("DebugMenu title"), "Dialogues");
    EXPECT_TRUE(Row("Dialogue[Win_1]"));
}

// The filter is held by the engine and not by a scene, so it has to survive the way from home into
// a level, until the page switches it off.
TEST_F(FeaturePages, ShowTheRunningGameThroughAColourFilterUntilItsPanelGoes) {
    OpenHome();
    auto press = [&](const std::string& button) { Find("RuntimeFiltersController " + button)->Get<Button>()->Press(); };
    OpenPage("Colour vision");
    Click("Activate the filters");
    EXPECT_FALSE(Menu().IsActive());
    press("Protanopia");
    press("Tritanopia");
    press("showTestImageButton");
    press("menuButton");
    // Folded, not destroyed: Find still yields the menu, which is merely inactive.
    EXPECT_FALSE(Find("filtersMenu")->IsActive());
    OpenLevel("2");
    EXPECT_FLOAT_EQ(game.engine.filter->colors[0], 1.256f);
    OpenPage("Colour vision");
    Click("Disable the filters");
    EXPECT_FALSE(game.engine.filter);
}

// A row tells by its colour what became of its event: green when it happened, red for a failure,
// white when there is no mark.
TEST_F(FeaturePages, MarkWhatBecomesOfAnAd) {
    OpenHome();
    auto colorOf = [&](const std::string& event) { return Row(event)->Get<Image>()->color.ToText(); };
    OpenPage("Interstitial ads");
    // Nothing is available to load yet, so this first request has to fail. The two switches
    // clicked after it let the second request succeed and add a click to the ad when it is shown.
    Click("Request pretended ad");
    EXPECT_TRUE(WaitFor([&] { return colorOf("On request failure") == "#FF0000"; }));
    Click("Available to load");
    Click("Player clicks");
    Click("Request pretended ad");
    EXPECT_TRUE(WaitFor([&] { return colorOf("On available") == "#00FF00"; }));
    Click("Show pretended ad");
    Click("Close pretended ad");
    Menu().Close();
    OpenPage("Interstitial ads");  // which remembers all
    EXPECT_EQ(colorOf("On closed"), "#00FF00");
    // A click on a marked row wipes its mark, so a tester can watch for the event again.
    Click("On closed");
    EXPECT_EQ(colorOf("On closed"), "#FFFFFF");
    for (const char* line : {"On interstitial ad available\n",
                             "On clicked with game placement ID: ", "On interstitial closed with game placement ID: "})
        EXPECT_TRUE(Texts().contains(line)) << Texts();
}

// The toggles are filled some time after the page opens, hence the wait before their first
// reading.
TEST_F(FeaturePages, SwitchAConsentOnceItIsKnown) {
    Project().GdprService->SetConsent(ConsentCategory::TARGETED_SALES, true);
    OpenPage("Consent and age");
    auto isOn = [&](const char* label) { return Row(label)->Get<ToggleItem>()->IsOn(); };
    EXPECT_TRUE(WaitFor([&] { return isOn("TARGETED SALES"); }));
    // Asked only after the other toggle has come on; earlier, an off toggle might just mean that
    // no consent had arrived yet.
    EXPECT_FALSE(isOn("PUSH NOTIFICATIONS"));
    Click("PUSH NOTIFICATIONS");
    // The first turn sees the service ready. Its last step takes the screens away, and the second
    // turn waits for the page to notice.
    for (const char* isReady : {"True", "False"}) {
        EXPECT_TRUE(WaitFor([&] {
            return Texts().contains(
                fmt::format("Consent Management Service Status:\nIs Ready: {}\nHas Consent: Declined\n", isReady));
        }));
        ServiceManager::Get<ConsentManagementService>()->screens = nullptr;  // nothing could ask the player
    }
    // Read from the local store, so the click must have got further than the toggle.
    EXPECT_EQ(ServiceManager::Get<GameManagerService>()->ConsentService.LoadLocal(ConsentCategory::PUSH_NOTIFICATIONS),
              ConsentType::Given);
}
