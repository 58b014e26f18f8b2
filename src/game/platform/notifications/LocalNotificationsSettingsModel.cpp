/*
 * Drops invalid notifications once the settings are read, and sorts the retention ones by time
 * span; the stable sort leaves equal spans in their given order.
 */
#include "LocalNotificationsSettingsModel.h"

void LocalNotificationsSettingsModel::OnPostDeserialisation() {
    auto isInvalid = std::not_fn(&BaseNotificationDataModel::IsValid);
    std::erase_if(GenericRetentionNotifications, isInvalid);
    std::ranges::stable_sort(GenericRetentionNotifications, {}, &TimeSpanNotificationDataModel::TimeSpan);
    std::erase_if(LivesRefillNotifications, isInvalid);
}
