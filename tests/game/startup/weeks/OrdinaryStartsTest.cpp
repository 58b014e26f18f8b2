// Players who start the game so many times a day, and win two levels each time.  It runs on request:
// BREVLIN_DAYS=28 build/play/weeks --gtest_filter='*OrdinaryStarts*'
#include "UnaskedPopups.h"
#include "game/OnlineSession.h"

namespace {
struct OrdinaryStarts : testing::TestWithParam<int> {
    TemporaryFolder folder;
    TestServer server;
    SteppedClock clock;

    // What has opened by itself until the play button could be pressed and nothing more came.
    std::vector<std::string> Start(int nextLevel) {
        const LoggedLines logged;
        server.AdvanceClock(clock.start + clock.skipped - server.With([](World& world) { return world.Now(); }));
        Bot bot({.player = folder.path + "/player", .network = server.settings, .clock = &clock}, false);
        bot.DownloadOnlyWhatIsNeeded();
        bot.game.Start();
        UnaskedPopups popups;
        float quietSince = bot.time;
        while (bot.time < quietSince + 8) {
            bot.Step();
            popups.Follow();
            if (popups.Visits().empty()) quietSince = bot.time;
            Ref<PopupManager> manager = CurrentScene().PopupManager;
            Ref<AbstractPopupController> popup = manager ? manager->CurrentPopup() : nullptr;
            if (!popup || !popup->IsAtRest()) continue;
            Decline(*popup);
            quietSince = bot.time;
        }
        Player& player = *Project().Player;
        if (player.ReachedLevel() < nextLevel) player.SetLevelToPlay(nextLevel);
        player.RequestWriteProgressSaveDataToExternal("a test", {.immediate = true});
        bot.game.engine.Quit();
        bot.Step();
        return popups.Visits().at(0);
    }
    // Whoever only wants to play presses the cross; without one, the popup goes by itself.
    static void Decline(AbstractPopupController& popup) {
        Ref<AbstractPopupController> open = &popup;
        if (auto refusal = ObjectIdentifier::Find("RejectBundleButton"))
            refusal->Get<Button>()->Press();
        else
            popup.Escape();
        if (open && !open->IsClosing()) open->Close(/*instant=*/true);
    }
};
bool IsOffer(const std::string& popup) {
    const bool isSecondQuestion = popup.starts_with("LastChance");  // about the offer before it
    return !isSecondQuestion
           && std::ranges::any_of(std::vector{"Sale", "Bundle", "Offer", "Purchase"},
                                  [&](const char* word) { return popup.contains(word); });
}
}

TEST_P(OrdinaryStarts, OpenOneOfferAndTwoPopupsAtMost) {
    const char* days = std::getenv("BREVLIN_DAYS");
    if (!days) GTEST_SKIP();
    const int startsADay = GetParam(), levelsAStart = 2;
    int level = 1;
    for (int start = 0; start < startsADay * std::stoi(days); ++start) {
        const int next = std::min(level + levelsAStart, 100);
        const std::vector<std::string> opened = Start(next);
        const std::string list =
            fmt::format("day {}, level {}: {}", start / startsADay + 1, level, fmt::join(opened, ", "));
        fmt::print("{}\n", list);
        EXPECT_LE(opened.size(), 2u) << list;
        EXPECT_LE(std::ranges::count_if(opened, IsOffer), 1) << list;
        level = next;
        clock.skipped += 24h / startsADay;
    }
}
INSTANTIATE_TEST_SUITE_P(StartsADay, OrdinaryStarts, testing::Values(1, 2, 5));
