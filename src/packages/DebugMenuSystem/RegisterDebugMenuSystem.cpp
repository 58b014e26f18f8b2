/*
 * Ties the debug menu's classes to the type names under which they are registered, among them the
 * row classes that DebugRows loads from screen files. Each name is the prefix
 * "Vantrel.DebugMenuSystem." followed by the class name. These are plain strings, so renaming a
 * class in C++ leaves its registered name as it was.
 */
#include "RegisterDebugMenuSystem.h"

#include "DebugMenu.h"
#include "DebugMenuAccessButton.h"
#include "packages/DebugMenuSystem/rows/DebugIntValueEditorMenuItem.h"
#include "packages/DebugMenuSystem/rows/DebugMenuLabel.h"
#include "packages/DebugMenuSystem/rows/DebugScrollView.h"
#include "packages/DebugMenuSystem/rows/MultiStepItem.h"
#include "packages/DebugMenuSystem/rows/SettingPanel.h"
#include "packages/DebugMenuSystem/rows/SliderField.h"

// Pages register themselves, with DEBUG_PAGE.
void RegisterDebugMenuSystem(Types& types) {
    types.Add<ButtonWithStringClanValue>("Vantrel.DebugMenuSystem.ButtonWithStringClanValue");
    types.Add<DebugIntValueEditorMenuItem>("Vantrel.DebugMenuSystem.DebugIntValueEditorMenuItem");
    types.Add<DebugMenu>("Vantrel.DebugMenuSystem.DebugMenu");
    types.Add<DebugMenuAccessButton>("Vantrel.DebugMenuSystem.DebugMenuAccessButton");
    // One registration serves both buttons and links, which DebugRows creates as the same class
    // from two different paths.
    types.Add<DebugMenuButton>("Vantrel.DebugMenuSystem.DebugMenuButton");
    types.Add<DebugMenuLabel>("Vantrel.DebugMenuSystem.DebugMenuLabel");
    types.Add<DebugScrollView>("Vantrel.DebugMenuSystem.DebugScrollView");
    types.Add<DebugTextField>("Vantrel.DebugMenuSystem.DebugTextField");
    types.Add<FilteredListView>("Vantrel.DebugMenuSystem.FilteredListView");
    types.Add<MultiStepItem>("Vantrel.DebugMenuSystem.MultiStepItem");
    types.Add<SettingPanel>("Vantrel.DebugMenuSystem.SettingPanel");
    types.Add<SliderField>("Vantrel.DebugMenuSystem.SliderField");
    types.Add<ToggleItem>("Vantrel.DebugMenuSystem.ToggleItem");
}
