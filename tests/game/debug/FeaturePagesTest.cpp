// Cheats of single features, as testers reach them through the debug menu.
#include "DebugBench.h"
#include "game/framework/Refs.h"
#include "game/mascot/speech/DialogueController.h"
#include "game/shop/purchases/IAPManager.h"
#include "game/shop/purchases/PurchaseHistoryTracker.h"
#include "packages/DebugMenuSystem/rows/DebugIntValueEditorMenuItem.h"

using FeaturePages = DebugBench;
using Editors = DebugSessions;

// A cheat may leave only what the game can begin with.
TEST_F(Editors, TakeAnyNumberAndTheNextStartFindsNothingWrong) {
    for (const char* number : {"2147483647", "-1", "0", ""}) {
        DebugSessions::Session& tester = Restart();
        tester.OpenHome();
        tester.TearDown();
        SCOPED_TRACE(number);
        Project().Player->SetLevelToPlay(50);
        for (const DebugPageSettings& page : tester.Menu().Pages())
            for (std::size_t i = 0; *number; ++i) {  // each may change the rows
                tester.OpenPage(page.id);
                auto editors = tester.Menu().CurrentPage()->Object().GetAll<DebugIntValueEditorMenuItem>();
                if (i >= editors.size()) break;
                auto entry = editors[i]->Object().GetInChildren<TextEntry>();
                entry->SetText(number);
                entry->submitted.Raise(number);
                tester.Step();
            }
        Project().Player->RequestWriteProgressSaveDataToExternal("test", {.immediate = true, .forceOfflineSave = true});
    }
}

TEST_F(FeaturePages, PretendWhatThePlayerSpendsOnAverage) {
    PurchaseHistoryTracker& history = Project().IAPManager->History();
    history.AddPurchase("coins", "coins-id", "t1", 1, "USD", 4);  // a dollar, without a rate
    OpenPage("Purchases");
    EXPECT_TRUE(Texts().contains("purchases: 1.00\n")) << Texts();
    EXPECT_TRUE(Texts().contains("Purchases: 1\n1_coins-id_t1\n"));
    Row("In dollars")->GetInChildren<Slider>()->SetValue(2.5f);
    Click("Override");
    EXPECT_EQ(history.GetAveragePurchaseValueOverLastTime(0, 5), 2.5);
    Click("Reset");
    EXPECT_EQ(history.GetAveragePurchaseValueOverLastTime(0, 5), 1);
}

TEST_F(FeaturePages, PlayFilteredDialoguesOneAfterAnotherWithTheMenuOutOfTheWay) {
    OpenHome();
    auto press = [&](const std::string& button) { Find("DialoguePlayback " + button)->Get<Button>()->Press(); };
    OpenPage("Dialogues");
    Type("Filter, and press Enter", "wIN_", /*submits=*/true);
    EXPECT_FALSE(Row("Dialogue[LongAbsence_1]"));
    Click("Dialogue[Win_1]");
    EXPECT_FALSE(Menu().IsActive());
    EXPECT_EQ(TextOf("currentlyPlaying"), "Playing:Dialogue[Win_1]");
    EXPECT_TRUE(WaitFor([] { return MainMenu().DialogueController->IsShowingDialogue(); }));
    press("previousButton");  // it is the first
    EXPECT_EQ(TextOf("currentlyPlaying"), "Playing:Dialogue[Win_1]");
    press("nextButton");
    EXPECT_EQ(TextOf("currentlyPlaying"), "Playing:Dialogue[Win_2]");

    game.StartLevel("1");  // and home is gone
    ASSERT_TRUE(ComesTo("MatchGameScene"));
    press("nextButton");
    Step();
    EXPECT_FALSE(Find("currentlyPlaying"));
    EXPECT_EQ(TextOf("DebugMenu title"), "Dialogues");
    EXPECT_TRUE(Row("Dialogue[Win_1]"));
}
