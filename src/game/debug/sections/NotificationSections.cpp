// Notifications of this device.
#include "game/debug/cheats/NotificationCheats.h"
#include "game/debug/popup/DebugSections.h"

DEBUG_SECTION(LocalNotifications) { AddTestNotificationButton(popup); }
