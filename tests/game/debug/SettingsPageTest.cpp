/*
 * Opens a settings model on its debug page and compares what is shown and copied.
 */
#include "DebugBench.h"

using SettingsPage = DebugBench;

TEST_F(SettingsPage, ShowsAndCopiesAModelWithItsSourceAndWithoutItsSecrets) {
    OpenPage("Remote settings");
    Click("DebugMenuOTASettings");
    Click("Refresh");
    Click("Copy to clipboard");
    // The whole object is compared, so an added field, such as the model's password, fails the
    // test.
    EXPECT_EQ(ParseJson(game.engine.device.Clipboard()),
              ParseJson(R"({"TypeAndVersion": "st.debugmenu-settings-model.v1", "DataSource": "Embedded",
                            "passwordRequired": true, "numClicksToOpen": 1})"));
    Click("All models");
    Click("LivesSettingsModel");
    EXPECT_TRUE(Texts().contains("Embedded"));
}
