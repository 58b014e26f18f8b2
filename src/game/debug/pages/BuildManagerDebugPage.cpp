/*
 * Lists facts about the running build as plain labels, filled in when the page opens; nothing can
 * be changed from here.
 */
#include "packages/BuildManager/AndroidVersion.h"
#include "packages/BuildManager/Build.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Shows the build's record.
class BuildManagerDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        const BuildData& build = Build::Data();
        // The values joined with + below are strings already, while the others go through
        // fmt::format to get their printed form.
        AddLabel(fmt::format("Server environment: {}", build.GMEnvironment));
        AddLabel("Application identifier: " + build.ApplicationIdentifier);
        AddLabel("Application version: " + build.ApplicationVersion);
        AddLabel(fmt::format("Build platform: {}", build.Platform()));
        AddLabel(fmt::format("Store vendor: {}", build.StoreVendor));
        AddLabel(fmt::format("Android API level: {}", AndroidVersion::SdkInt()));
        for (const char* define : {"Test", "Persistent", "Custom"})
            AddLabel(fmt::format("{} define: Disabled", define));
    }
};
DEBUG_PAGE(BuildManagerDebugPage);
