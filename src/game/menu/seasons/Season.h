#pragma once
#include "game/settings/targeting/ValidationCriteria.h"

struct SeasonAsset {
    std::string key;
    std::string prefabName;  // inside the season's folder
    ValidationCriteria validation;

    void Describe(Fields& fields) {
        fields("key", key);
        fields("prefabName", prefabName);
        fields("validation", validation);
    }
};

// A time of the year in which the game is dressed differently.
struct Season {
    std::string id;  // also the folder of its assets
    std::string displayKey;
    std::int64_t startDate = 0, endDate = 0;  // in seconds since 1970; it applies strictly between them
    std::vector<SeasonAsset> assets;
    std::vector<std::string> seasonCustomizationOptions;  // kitchen options that it unlocks
    ValidationCriteria validation;
    std::string loadingAsset;

    void Describe(Fields& fields) {
        fields("id", id);
        fields("displayKey", displayKey);
        fields("startDate", startDate);
        fields("endDate", endDate);
        fields("assets", assets);
        fields("seasonCustomizationOptions", seasonCustomizationOptions);
        fields("validation", validation);
        fields("loadingAsset", loadingAsset);
    }
};
