#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// One row of data/DebugMenuSettings.json.
struct DebugPageSettings {
    std::string id;                 // its title, which no other page has
    std::string page;               // its class; without one it only groups its sub-pages
    std::string parent;             // the id of the page that lists it; without one the landing page does
    std::vector<std::string> tags;  // by which the search finds it, too
    bool needsTester = true;        // listed only while AreTestersToolsAllowed

    void Describe(Fields& fields) {
        fields("id", id).Required();
        fields("page", page);
        fields("parent", parent);
        fields("tags", tags);
        fields("needsTester", needsTester);
    }
};

struct DebugMenuSettings {
    std::string debugMenuPrefab;
    std::vector<DebugPageSettings> pages;

    void Describe(Fields& fields) {
        fields("debugMenuPrefab", debugMenuPrefab).Required();
        fields("pages", pages);
    }
};

// What the server decides about the debug menu.  As shipped it can be opened only outside Production.
struct DebugMenuOTASettings : GameSettingsDataModel {
    static constexpr auto key = "st.debugmenu-settings-model.v1";
    bool enabled = false;
    bool passwordRequired = true;
    std::string password;  // an empty one admits nobody
    int numClicksToOpen = 1;
    bool autoStartConsoleOnDevice = false;  // without effect: this game never lets the service create a console

    void Describe(Fields& fields) override {
        fields("enabled", enabled);
        fields("passwordRequired", passwordRequired);
        fields("password", password).Secret();
        fields("numClicksToOpen", numClicksToOpen);
        fields("autoStartConsoleOnDevice", autoStartConsoleOnDevice);
    }
};
