#pragma once
#include "game/framework/LocalSaveData.h"

namespace LocalSaveData {
// The last known answer, for the time before the server has been asked.
inline const Flag HasPlayerGivenVantrelAdTrackingConsent("CACHED_VANTREL_AD_TRACKING_CONSENT");
}
