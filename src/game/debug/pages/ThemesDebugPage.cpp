// What home wears.  Features that set a theme themselves may change it again.
#include "game/framework/Refs.h"
#include "game/framework/themes/ThemeManager.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Lists the configured themes as toggles, without the default one, below the ID of the theme that
// is worn.
class ThemesDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        ThemeManager& themes = *Project().ThemeManager;
        AddLiveLabel([&themes] { return "Worn: " + themes.GetThemeId(); });
        for (const Theme& theme : themes.Config().themes)
            if (theme.id != themes.Config().defaultTheme)
                AddToggle(theme.id, themes.HasThemeSet(theme.id), [&themes, id = theme.id](bool isSet) {
                    // The toggle holds its own copy of the ID, but themes only by reference, so
                    // the manager must outlive the rows.
                    CloseDebugMenu();
                    isSet ? themes.SetTheme(id) : themes.UnsetTheme(id);
                });
    }
};
DEBUG_PAGE(ThemesDebugPage);
