#pragma once
#include "game/framework/LocalSaveData.h"

namespace LocalSaveData {
inline const Flag NotificationsOff("NOTIFICATIONS_OFF");  // by the player's wish, also after a restart
inline void SetNotificationsOff(bool isOff) {
    NotificationsOff.Set(isOff);
    SaveToDisk();
}
}
