/*
 * Checks which notifications are scheduled when the player leaves the game, and when they come. A
 * test tells the builder what the game would like to send; WhatComes gives the service focus and
 * takes it away again, and the fake phone writes down what it is asked to schedule, one line each.
 * The clock stands still at a fixed Monday morning, so delivery times follow from the offsets
 * alone. Two tests also catch the log, through a sink that they have to put back.
 */
#include "packages/MobileNotificationService/LocalNotificationService.h"

#include "packages/CoreDebugLayer/ConfigurationBuilder.h"
#include "packages/CoreDebugLayer/DebugManager.h"

#include <gtest/gtest.h>

namespace {
struct Phone : ILocalNotificationPlatform {
    void AddNotificationChannel(NotificationChannel) override {}
    void RemoveAllNotificationChannels() override {}
    void ScheduleNotification(LocalNotification notification) override {
        // Cuts day, hour and minute out of the text: "2030-10-07T11:00:00Z" becomes "07T11:00".
        scheduled += notification.DeliveryTime.ToText().substr(8, 8) + " " + notification.Title + "\n";
    }
    // Forgets the lines of the former plan, so a second WhatComes in the same test shows only the
    // new one.
    void CancelAllScheduledNotifications() override { scheduled = ""; }
    void DismissAllDisplayedNotifications() override {}
    std::string scheduled;  // "07T08:10 title"
};

struct Builder : INotificationBuilder {
    std::vector<LocalNotification> BuildNotifications() override {
        // An empty list stands for a game whose builder fails, which the service has to survive.
        if (notifications.empty()) throw std::runtime_error("no save");
        return notifications;
    }
    std::vector<LocalNotification> notifications;
};

// Monday, the 7th of October 2030, at ten o'clock.
struct AwayFromTheGame : testing::Test {
    AwayFromTheGame() {
        service.Enable = true;
        service.AddFactory(builder);
        // The quiet time runs past midnight, from 22:00 to 08:00. At most two notifications wait
        // for its end, and they are then sent 600 seconds apart.
        service.QuietTimeBuckets = {{.StartDayOfWeek = 0,
                                     .EndDayOfWeek = 6,
                                     .StartTimeOfDay = 22h,
                                     .EndTimeOfDay = 8h,
                                     .PostponementQueueMaxSize = 2,
                                     .PostponementCooldownInSeconds = 600,
                                     .Name = "night",
                                     .Enable = true}};
    }
    void Tell(const std::string& title, Duration inTime, int priority = 0, bool isPostponed = true) {
        builder.notifications.push_back(
            {.Title = title, .DeliveryTime = now + inTime, .TryToPostpone = isPostponed, .QueuePriority = priority});
    }
    std::string WhatComes() {
        service.OnApplicationFocus(true);
        service.OnApplicationFocus(false);
        return phone.scheduled;
    }
    const DateTime now = DateTime::FromText("2030-10-07T10:00:00Z");
    Phone phone;
    Builder builder;
    // Declared last because it is given the phone and a clock that reads this fixture; it is also
    // destroyed before them.
    LocalNotificationService service{phone, [this] { return now; }};
};
}

TEST_F(AwayFromTheGame, WhatWouldComeAtNightWaitsForTheMorningOrIsDropped) {
    Tell("urgent", 13h, 5);
    Tell("least", 13h, 1);
    Tell("second", 13h, 3);
    Tell("dropped", 13h, 9, /*isPostponed=*/false);
    Tell("at the end", 22h + 5min);
    Tell("at the start", 12h, 0, false);
    // All told for 23:00 fall into the quiet time. The two with the highest priorities that may
    // wait come at 08:00 and 08:10, and the third is lost. Priority 9 does not help one that may
    // not be postponed. The start counts as quiet, so 22:00 is dropped, while 08:05 lies after the
    // end and stays where it is.
    EXPECT_EQ(WhatComes(), "08T08:00 urgent\n08T08:05 at the end\n08T08:10 second\n");
    // Days count from Sunday as 0, so this range wraps around the week. Monday night is outside it
    // and each notification keeps its own time.
    service.QuietTimeBuckets[0].StartDayOfWeek = 5;  // from Friday to Sunday
    service.QuietTimeBuckets[0].EndDayOfWeek = 0;
    EXPECT_EQ(WhatComes(), "07T22:00 at the start\n07T23:00 urgent\n07T23:00 least\n07T23:00 second\n07T23:00 dropped\n"
                           "08T08:05 at the end\n");
}

TEST_F(AwayFromTheGame, TooEarlyAndTooCloseOnesGiveWay) {
    service.MinTimeFromAppBackground = 5min;
    service.MinTimeBetweenNotifications = 15min;
    Tell("too early", 4min);
    Tell("first", 10min);
    Tell("too close", 20min);
    Tell("far enough", 30min);
    Tell("more important", 40min, 1);
    // Of two that are closer than 15 minutes the higher priority stays, and between equals the
    // earlier one. 10:20 yields to 10:10, and 10:30, though far enough from 10:10, yields to the
    // more important one at 10:40.
    EXPECT_EQ(WhatComes(), "07T10:10 first\n07T10:40 more important\n");
}

TEST_F(AwayFromTheGame, RepetitionsAreSpeltOutAndABrokenBuilderCostsOnlyItself) {
    Builder broken;
    service.AddFactory(broken);
    Tell("daily", 1h);
    builder.notifications[0].RepeatInterval = 24h;
    // The count is of repetitions after the first delivery, so 2 gives three notifications.
    builder.notifications[0].RepetitionCount = 2;
    std::string logged;
    LogSink before = SetLogSink([&](LogLevel, const std::string& line) { logged += line; });
    EXPECT_EQ(WhatComes(), "07T11:00 daily\n08T11:00 daily\n09T11:00 daily\n");
    // The sink writes into a local string, so it must be gone before the test ends.
    SetLogSink(before);
    EXPECT_NE(logged.find("no save"), std::string::npos);
    builder.notifications[0].RepetitionCount = INT_MAX;
    EXPECT_LT(service.Plan().size(), 1000) << "a mistake in the settings must not take all memory";
}

TEST_F(AwayFromTheGame, NothingComesUnlessBothTheMakersAndThePlayerWantIt) {
    Tell("lives", 1h);
    service.isWanted = [] { return false; };
    EXPECT_EQ(WhatComes(), "");
    service.isWanted = [] { return true; };
    service.Enable = false;
    EXPECT_EQ(WhatComes(), "");
}

TEST_F(AwayFromTheGame, TheLogSaysWhatBecomesOfEachAndWhy) {
    service.PrintDebug = true;
    service.MinTimeFromAppBackground = 5min;
    service.MinTimeBetweenNotifications = 15min;
    service.QuietTimeBuckets[0].PostponementQueueMaxSize = 1;
    Tell("early", 1min);
    Tell("kept", 1h);
    Tell("close", 1h + 5min);
    Tell("late", 13h, 5);
    Tell("surplus", 13h, 1);
    Tell("dropped", 13h, 0, /*isPostponed=*/false);
    Tell("loud", 13h);
    builder.notifications.back().IgnoreQuietTime = true;
    std::string logged;
    LogSink before = SetLogSink([&](LogLevel, const std::string& line) { logged += line + "\n"; });
    // The log lines pass through the DebugManager, which needs an appender on its root before they
    // reach the sink.
    DebugManager::Initialise(ConfigurationBuilder().AddAppender("Log", {}).AttachAppenderToRoot("Log").BuildXml());
    WhatComes();
    DebugManager::Initialise(ConfigurationBuilder().BuildXml());  // which writes nothing
    SetLogSink(before);
    // Looks for each fragment anywhere in the log, so the order of the lines is left open. With
    // room for one in the queue, "late" with priority 5 is kept and "surplus" with 1 is removed.
    for (const char* line :
         {"###### Scheduling notifications\n", "Notification: kept - Monday 07/10/2030 11:00:00 - Priority 0\n",
          "REMOVED - TOO EARLY: early - ",
          "REMOVED close - TOO CLOSE TO kept: Monday 07/10/2030 11:05:00 - Priority 0\n",
          "QUIET TIME. WILL POSTPONE: late - ", "POSTPONED: late - Tuesday 08/10/2030 08:00:00 - Priority 5\n",
          "REMOVED - TOO MANY POSTPONED: surplus - ", "QUIET TIME. WON'T POSTPONE: dropped - ",
          "QUIET TIME. IGNORE: loud - "})
        EXPECT_TRUE(logged.contains(line)) << line << "\n" << logged;
}
