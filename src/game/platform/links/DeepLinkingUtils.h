#pragma once
#include "GenericDeeplinkLandingPopup.h"

// What a feature's landing popups say.  All are keys, or texts that are localised.
struct LandingPage {
    const char* popupPath;
    std::string title = {}, description = {};
    std::string nameInSentence = {};  // "come back for {0}"
    std::string banner = {};          // a picture by its name; empty: that of the screen
};

namespace DeepLinkingUtils {
Ref<GenericDeeplinkLandingPopup> Open(const char* popupPath, const std::string& title, const std::string& text);
void OpenLevelTooLowPopup(const LandingPage& page, int requiredLevel);
void OpenEventInactivePopup(const LandingPage& page);
void OpenEventStartsSoonPopup(const LandingPage& page);
void OpenInsideLevelPopup(const LandingPage& page);
}
