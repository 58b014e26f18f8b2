/*
 * Checks which local notifications are planned for a player, how their times move out of the
 * night, when the player is asked to allow them again, and which context is read from a
 * notification's payload. The tests of the plan open the home scene, change the player or the
 * session, and compare the plan as text, one line for each notification. The plan is asked for
 * anew at every comparison, so a change made in between shows up. The last test calls the reading
 * of payloads directly and needs no running game.
 */
#include "game/RunningGame.h"
#include "game/economy/lives/PlayerLivesController.h"
#include "game/platform/notifications/NotificationPreference.h"
#include "game/platform/notifications/StartNotification.h"
#include "game/save/models/player/SessionDataModel.h"
#include "packages/MobileNotificationService/LocalNotificationService.h"

namespace {
struct Notifications : RunningGame {
    static std::string Planned() {
        std::string plan;
        // Characters 8 to 15 of the date's text are day, hour and minute, as in 04T10:00, so year
        // and month stay out of the comparison.
        for (const LocalNotification& each : ServiceManager::Get<LocalNotificationService>()->Plan())
            plan += each.DeliveryTime.ToText().substr(8, 8) + " " + each.Payload + "\n";
        return plan;
    }
};
}

TEST_F(Notifications, TellThatTheLivesAreFullAndRemindWhoStaysAway) {
    const std::string away = "04T10:00 {\"Context\":\"retention\",\"NotificationType\":\"local\"}\n"
                             "06T10:00 {\"Context\":\"retention\",\"NotificationType\":\"local\"}\n"
                             "10T10:00 {\"Context\":\"retention\",\"NotificationType\":\"local\"}\n";
    OpenHome();
    EXPECT_EQ(Planned(), away);
    Made<PlayerLivesController>().DeductLives(1);
    EXPECT_EQ(Planned(), "03T10:30 {\"Context\":\"lives\",\"NotificationType\":\"local\"}\n" + away);
}

TEST_F(Notifications, ThatFallIntoTheNightAllComeInTheMorning) {
    OpenHome();
    DateTime& start = Project().Player->Model<SessionDataModel>()->Session.StartTime;
    // The reference reaches into the session model, so this moves the session's own start. Twelve
    // hours later the reminders would fall at 22:00 on the 4th, 6th and 10th; they are expected on
    // the mornings after, at 9, 10 and 11 o'clock.
    start = start + 12h;
    std::string times;
    for (const std::string& line : Split(Planned(), "\n")) times += line.substr(0, 9);
    EXPECT_EQ(times, "05T09:00 07T10:00 11T11:00 ");
}

TEST_F(Notifications, WhoHasSwitchedThemOffIsAskedOnceMoreAtHome) {
    LocalSaveData::SetNotificationsOff(true);
    Project().Player->SetLevelToPlay(13);
    OpenHome();
    Press("AllowNotificationsButton");
    EXPECT_FALSE(LocalSaveData::NotificationsOff.Get());
    // Switched off again, so that the missing button at level 14 cannot be put down to
    // notifications being on.
    LocalSaveData::SetNotificationsOff(true);
    EXPECT_TRUE(WaitFor([] { return !CurrentPopup(); }));
    Project().Player->SetLevelToPlay(14);
    Project().TransitionService->StartTransition({.target = "Assets/Scenes/MainMenuScene.kavon"});
    Wait(5);
    EXPECT_FALSE(ObjectIdentifier::Find("AllowNotificationsButton")) << "not at every level";
}

TEST(StartNotification, APayloadThatMakesNoSenseCountsAsNone) {
    auto contextOf = [](const std::string& payload, const RemoteNotificationAttribution& push = {}) {
        return StartNotificationProperties(payload, push).at("notif_context").get<std::string>();
    };
    EXPECT_EQ(contextOf(R"({"Context": "lives", "NotificationType": "local"})"), "lives");
    // Text that breaks off in the middle gives an empty context instead of an exception. In the
    // next case the payload is readable, but the attribution of a push goes before it.
    EXPECT_EQ(contextOf(R"({"Context": )"), "");
    EXPECT_EQ(contextOf(R"({"Context": "lives"})", {"1", "spring", "2", "hello"}), "push");
}
