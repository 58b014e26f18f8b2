// The theme that home wears, with its curtains.
#include "game/framework/themes/ThemeManager.h"
#include "game/startup/routine/Startup.h"

STARTUP_STEP(CreateThemeManager) {
    const auto& config = startup.LoadSettings<ThemeConfig>("MetaGameConfigs/ThemesConfig");
    Project().ThemeManager = &startup.Make<ThemeManager>(config);
}
