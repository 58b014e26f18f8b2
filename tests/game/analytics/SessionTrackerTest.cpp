/*
 * Checks when a session ends and what its account then holds. The fixture collects each session as
 * its completion is signalled, while Current reads the one still running in the player's model.
 * Absence is played by pausing, skipping the clock and resuming; a change of player, by putting
 * another session into the models and telling the tracker.
 */
#include "game/analytics/SessionTracker.h"

#include "game/RunningGame.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/SocialSignals.h"

namespace {
struct Sessions : RunningGame {
    Sessions() {
        Project().SignalBus->Subscribe<SessionCompletedSignal>(
            this, [this](const SessionCompletedSignal& signal) { ended.push_back(signal.Session); });
    }
    SessionData& Current() { return Project().Player->Model<SessionDataModel>()->Session; }
    void BeAway(std::chrono::seconds time) {
        Fire(AppPausedSignal{});
        clock.skipped += time;
        // Lets the game take in the skipped time before it hears that the player is back.
        Step();
        Fire(AppResumedSignal{});
    }
    std::vector<SessionData> ended;
};
}

TEST_F(Sessions, EndWhenThePlayerWasAwayForLong) {
    EXPECT_EQ(Current().SessionNumber, 1);
    // Two requests and one advertisement shown leave one unfilled.
    Fire(AdRequestedSignal{{"net"}});
    Fire(AdRequestedSignal{{"net"}});
    Fire(AdShownSignal{{"net"}});
    // Marked both as sent and as blocked; it has to count as sent only.
    Fire(ClanChatMessageSentSignal{.SentSuccessfully = true, .BlockedBySpamFilter = true});
    BeAway(890s);
    EXPECT_EQ(ended.size(), 0);

    // 890 seconds away still belonged to the session, 902 are too many. The duration is therefore
    // about 890: the first absence counts, the one that ended the session does not.
    BeAway(902s);
    ASSERT_EQ(ended.size(), 1);
    EXPECT_NEAR(ended[0].Duration(), 890, 2);
    EXPECT_EQ(ended[0].AdsUnfilled(), 1);
    EXPECT_EQ(ended[0].ClanMessagesSent, 1);
    EXPECT_EQ(ended[0].ClanMessagesBlockedSpam, 0);
    EXPECT_EQ(Current().SessionNumber, 2);
    EXPECT_EQ(Current().AdsRequested.size(), 0);

    BeAway(24h);
    BeAway(365 * 24h);
    EXPECT_EQ(Current().ActiveDays, 1) << "a year later is the same day of the year";
}

// The save that is read may be that of another player, who has last played months ago.
TEST_F(Sessions, BeginWithAnotherPlayer) {
    const DateTime now = clock.UtcNow();
    SessionDataModel other;
    // Started 100 days ago and ended 600 seconds later. The account must give those 600 seconds
    // and not the 100 days since, and the next session gets number 41.
    other.Session = {.SessionNumber = 40, .StartTime = now - 100 * 24h, .EndTime = now - 100 * 24h + 600s};
    Project().Player->Models.SetDataModel(other);
    Project().Player->RequestWriteProgressSaveDataToExternal("test", {});
    Made<SessionTracker>().OnProgressReloaded();
    ASSERT_EQ(ended.size(), 1);
    EXPECT_EQ(ended[0].Duration(), 600);
    EXPECT_EQ(Current().SessionNumber, 41);
    EXPECT_EQ(Current().StartTime - now, 0s);

    Made<SessionTracker>().OnProgressReloaded();
    EXPECT_EQ(ended.size(), 1) << "the same player goes on";
}
