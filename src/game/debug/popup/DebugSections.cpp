/*
 * Fills a debug popup with the registered sections in a fixed order. The two lists name the
 * sections of each popup row by row, DebugSectionBodies maps a name to its body, and
 * PopulateDebugPopup joins the two. The bodies enter the map during static initialisation, before
 * any popup is filled.
 */
#include "DebugSections.h"

// A name must match the one given to DEBUG_SECTION letter for letter, since a name that is not
// found brings no message.
const DebugSectionOrder& MainMenuDebugSections() {
    static const DebugSectionOrder order = {
        {"FullReset"},
        {"SkipIntro", "FullSkip"},
        {"Level"},
        {"SyncPlayerLevel"},
        {"Lives"},
        {"Coins"},
        {"DisplayFPS", "DisplayConsole"},
        {"RemoveAllBoosts"},
        {"DebugLevelPopup"},
        {"ResetAllTutorials"},
        {"ChangeLanguage"},
        {"Clans"},
        {"RemoteSettings", "ContentEngine"},
        {"DLC", "ConnectivityService"},
        {"EventService", "EventCheats"},
        {"ManageDialogues", "DebugTimePopup", "DebugEocEventPopup"},
        {"DailyEvent", "ShareSaveFile", "Placeholder"},
        {"CrashLogging"},
        {"Ads"},
        {"Consents"},
        {"Analytics"},
        {"LocalExperiments"},
        {"GMCExperiments"},
        {"RecipeCheats"},
        {"StarterBundle"},
        {"Haptics"},
        {"LocalNotifications"},
        {"ResetRateUsTimer"},
        {"GiveRecipeStars"},
        {"ChangeSeason"},
        {"TestInputPopup"},
        {"SaleValidationChecks"},
        {"DeepLinking"},
        {"KitchenCustomization", "OutlinePostProcessing", "HudMedallions"},
        {"PiggyBank"},
        {"Quality"},
        {"UnloadUnusedAssets", "ClearCache"},
        {"GenerateBingoJson"},
    };
    return order;
}

const DebugSectionOrder& MatchDebugSections() {
    static const DebugSectionOrder order = {
        {"Win", "Lose", "Restart", "LevelUp", "DisplayFPS"},
        {"Speed"},
        {"UnloadUnusedAssets"},
        {"RemoteSettingsService"},
        {"CrashLogging"},
        {"Consents"},
        {"Analytics"},
        {"Haptics"},
        {"LocalNotifications"},
        {"LosingItems"},
    };
    return order;
}

std::map<std::string, void (*)(DebugPopup&)>& DebugSectionBodies() {
    // A static inside the function is built at the first call, so sections in other source files
    // can register whatever the order in which the files are initialised.
    static std::map<std::string, void (*)(DebugPopup&)> bodies;
    return bodies;
}

void PopulateDebugPopup(DebugPopup& popup, const DebugSectionOrder& order) {
    for (const auto& row : order) {
        popup.BeginRow();
        // Looks names up with find, as operator[] would add a null body for an unknown one. Each
        // body runs under a Guard of its own, which is given the section's name.
        for (const char* name : row)
            if (auto body = DebugSectionBodies().find(name); body != DebugSectionBodies().end())
                Guard(name, [&] { body->second(popup); });
    }
}
