/*
 * Tells a temporary ban from a permanent one by its end time, and shows a countdown only for the
 * first.
 */
#include "ClanBannedNoticePopup.h"

#include "ClanTexts.h"
#include "game/framework/time/TimeUtils.h"

// One whose end has passed reads as permanent: only the server ends it.
void ClanBannedNoticePopup::Setup(const ClanDataModel& clan) {
    const auto end = clan.PlayerBanEndTime();
    // A ban without an end counts as permanent too.
    const bool isTemporary = end && *end > TimeUtils::GetDateTimeUtcNow();
    teamName->text = ShownName(clan);
    info->text = isTemporary ? "Info[Clans_BannedForNow]" : "Info[Clans_BannedForGood]";
    timer->SetActive(isTemporary);
    if (!isTemporary) return;
    // The timer keeps its own copy of the end, as clan is only lent to Setup, and stays at zero if
    // the end passes while the popup is open.
    timeLeft->SetupTimer([end = *end] { return std::max<Duration>(end - TimeUtils::GetDateTimeUtcNow(), 0s); },
                         TimeFormatType::LongVariable, "Info[Clans_BanOver]");
}

void ClanBannedNoticePopup::InitWithSpoofData() {
    ClanDataModel clan = SampleClan();
    clan.playerBanEndTime = TimeUtils::GetUtcNow() + 7200;
    Setup(clan);
}

void ClanBannedNoticePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("info", info).Required();
    fields("teamName", teamName).Required();
    fields("timer", timer).Required();
    fields("timeLeft", timeLeft).Required();
}
