#include "Bans.h"

#include "SocialServices.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"

#include <charconv>

// An end that cannot be read counts as none, so that no ban is lifted by it.
std::optional<DateTime> EndOfBan(const BanModel& ban) {
    std::int64_t seconds = 0;
    const char* end = ban.expireAt.data() + ban.expireAt.size();
    const auto read = std::from_chars(ban.expireAt.data(), end, seconds);
    if (ban.expireAt.empty() || read.ec != std::errc() || read.ptr != end) return {};
    return DateTime::FromEpochSeconds(seconds);
}

const BanModel* FindBan(EBanInfoType type) {
    const auto* profile = SocialServices::Current().player->Model<PlayerBehaviour>()->CachedRemotePlayerProfile();
    if (!profile) return nullptr;
    const std::optional<BanModel>& ban = type == EBanInfoType::eCustomName ? profile->customNameBan
                                         : type == EBanInfoType::eChat     ? profile->chatBan
                                                                           : profile->reportBan;
    const bool isInForce = ban && EndOfBan(*ban).value_or(DateTime::latest) > TimeUtils::GetDateTimeUtcNow();
    return isInForce ? &*ban : nullptr;
}
