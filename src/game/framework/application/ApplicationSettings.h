#pragma once
#include "base/Base.h"

// The application's basic settings, and the store pages where players get updates.
struct ApplicationSettings {
    int frameRate = 60;
    bool showFPS = false, showConsole = false;
    std::string GPStoreLink, iOSStoreLink, AmazonStoreLink;

    std::string StoreLink(const std::string& storeVendor) const;  // of the store that the build is made for

    void Describe(Fields& fields) {
        fields("frameRate", frameRate);
        fields("showFPS", showFPS);
        fields("showConsole", showConsole);
        fields("GPStoreLink", GPStoreLink);
        fields("iOSStoreLink", iOSStoreLink);
        fields("AmazonStoreLink", AmazonStoreLink);
    }
};

struct ProjectSettings {  // data/Settings/ProjectSettings.json
    ApplicationSettings applicationSettings;
    void Describe(Fields& fields) { fields("applicationSettings", applicationSettings); }
};
