#pragma once
#include "packages/RemoteNotification/RemoteNotificationService.h"

// How a notification has brought the player into the game, as analytics want it.  A payload that makes no sense counts
// as none.
Json StartNotificationProperties(const std::string& payload, const RemoteNotificationAttribution& push);
