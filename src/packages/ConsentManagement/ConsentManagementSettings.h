#pragma once
#include "base/Base.h"

struct VendorMapping {
    std::string humanReadable;     // by which the game's features know the partner
    std::string nonHumanReadable;  // by which the stored choices do
    std::string purpose;           // the key of the text that says what he uses data for

    void Describe(Fields& fields) {
        fields("humanReadable", humanReadable);
        fields("nonHumanReadable", nonHumanReadable);
        fields("purpose", purpose);
    }
};

struct ConsentManagementSettings {
    static constexpr auto settingsFilePath = "VantrelPlugins/ConsentManagementConfig";
    std::vector<VendorMapping> vendorMap;
    bool isConsentRequired = true;  // by the law of the place where the game is played

    void Describe(Fields& fields) {
        fields("vendorMap", vendorMap);
        fields("isConsentRequired", isConsentRequired);
    }
};
