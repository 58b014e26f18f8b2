#pragma once
#include "game/framework/LocalSaveData.h"

// The last known answer, for the time before the consent service has started.
namespace LocalSaveData {
inline const Flag HasPlayerGivenVantrelAdTrackingConsent("CACHED_VANTREL_AD_TRACKING_CONSENT");
}
