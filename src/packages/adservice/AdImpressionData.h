#pragma once
#include "base/Base.h"

// What the ad network says about an ad that it shows.
struct AdImpressionData {
    std::string GamePlacementId;           // "AdPlace_PlayOn"
    std::string ProviderPlacementId = {};  // the network's own id of that placement
    std::string NetworkInstanceId = {};
    std::map<std::string, Json> Details = {};  // for analytics: "price", "currency_code", "ad_provider", ...

    void SetGamePlacementId(const std::string& id) {
        GamePlacementId = id;
        Details["game_placement_id"] = id;
    }

    // The fallback also stands in for a value of another type.
    template<class T> T GetImpressionDataField(const std::string& key, T fallback) const {
        auto found = Details.find(key);
        if (found == Details.end()) return fallback;
        if constexpr (std::is_arithmetic_v<T>)
            return found->second.is_number() ? found->second.get<T>() : fallback;
        else
            return found->second.is_string() ? found->second.get<T>() : fallback;
    }
};
