/*
 * Works out the badge on the clans' button, and updates it when clan notifications, the clan's
 * data or a finished deferred connection may have changed it.
 */
#include "SocialTabPresenter.h"

#include "game/framework/Refs.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"

SocialTabPresenter::SocialTabPresenter() {
    ClanController& clans = *SocialServices::Current().clans;
    clans.OnClanNotificationsUpdated.Add(this, &SocialTabPresenter::UpdateValueText);
    clans.OnCurrentClanInfoUpdated.Add(this, &SocialTabPresenter::UpdateValueText);
    if (Ref<IDeferredConnector> connector = Project().DeferredConnector)  // the clans answer while it still connects
        connector->OnDeferredConnectionCompleted.Add(this, [this](ResponseType) { UpdateValueText(); });
}

TabBarIconPresenter::TabBadge SocialTabPresenter::Badge() const {
    const SocialServices& social = SocialServices::Current();
    // While connecting, an empty clan id may only mean that no answer has come, so no "!" is shown
    // yet.
    if (social.clans->IsLevelLocked() || social.isConnecting()) return {};
    if (social.clans->CurrentClanId().empty()) return {.isExclamation = true};
    // Two join requests and three open life requests show 5.
    return {.number = int(social.clans->CacheClanJoinRequests().size()) + social.openLifeRequests()};
}
