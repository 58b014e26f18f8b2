/*
 * Gathers user properties from the age gate, the game manager, the cached ad consent and the
 * linked accounts. The two sign-in entries are left out where social login can't be shown.
 */
#include "AccountUserProperties.h"

#include "game/account/age/AgeGateService.h"
#include "game/account/consent/ConsentPreferences.h"
#include "game/account/signin/SocialFlow.h"
#include "packages/gamemanager/GameManagerService.h"

Json AccountUserProperties::GetUserProperties() const {
    // Empty for a known age below 13: the segment then still says "0-12", but "age" carries no
    // number.
    const std::optional<int> age = ages.GetAnalyticsAge();
    Json properties = {{"gm_id", gameManager.Id()},
                       {"coppa_segment", ages.GetAnalyticsSegment()},
                       {"age", age ? Json(*age) : Json()},
                       {"targeted_ads_allowed", LocalSaveData::HasPlayerGivenVantrelAdTrackingConsent.Get()}};
    if (!accounts.CanShowSocialLogin()) return properties;
    properties["fb_signed_in"] = accounts.IsFacebookLinked();
    properties["apple_signed_in"] = gameManager.SocialService.IsSocialNetworkLinked(SocialNetwork::AppleID);
    return properties;
}
