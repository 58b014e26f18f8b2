#pragma once
#include "LocalNotificationsSettingsModel.h"

class GlobalRemoteSettingsProvider;
class Player;

// When a player who has switched notifications off is told once more what they are for.
class QJNotificationsSettingsProvider : public Tracked {
public:
    QJNotificationsSettingsProvider(const GlobalRemoteSettingsProvider& settings, const Player& player)
        : settings(settings),
          player(player) {}
    bool IsReminderDue() const;
    bool IsRepeatedReminderDue() const;  // also for one that only the system answers
    void SetReminderSeen();

private:
    LocalNotificationsSettingsModel Model() const;

    const GlobalRemoteSettingsProvider& settings;
    const Player& player;
};
