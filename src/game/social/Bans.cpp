/*
 * Reads bans from the cached server profile on each call and keeps no state of its own. An ended
 * ban therefore drops out by the clock alone.
 */
#include "Bans.h"

#include "SocialServices.h"
#include "game/framework/Refs.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"

static const GetPlayerProfileResponse* ProfileFromServer() {
    return SocialServices::Current().player->Model<PlayerBehaviour>()->CachedRemotePlayerProfile();
}

bool AreBansKnown() { return ProfileFromServer() != nullptr; }

// Null means no profile yet, no such ban or one no longer in force; AreBansKnown tells the first
// case apart. The result points into the cached profile, so don't keep it.
const BanModel* FindBan(EBanInfoType type) {
    const auto* profile = ProfileFromServer();
    if (!profile) return nullptr;
    const std::optional<BanModel>& ban = type == EBanInfoType::eCustomName ? profile->customNameBan
                                         : type == EBanInfoType::eChat     ? profile->chatBan
                                                                           : profile->reportBan;
    return ban && ban->IsInForce(TimeUtils::GetDateTimeUtcNow()) ? &*ban : nullptr;
}
