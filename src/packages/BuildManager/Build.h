#pragma once
class Resources;

ENUM(GameManagerEnvironment, Disabled, Development, Integration, Staging, Production);
ENUM(StoreVendor, Undefined, Apple, GooglePlay, Amazon, BrowserXRB, BrowserGeneric);

// What was decided when the app was built.
struct BuildData {
    GameManagerEnvironment GMEnvironment = GameManagerEnvironment::Development;  // of the game server
    ::StoreVendor StoreVendor = ::StoreVendor::GooglePlay;
    std::string ApplicationIdentifier, ApplicationVersion;

    void Describe(Fields& fields) {
        fields("GMEnvironment", GMEnvironment);
        fields("StoreVendor", StoreVendor);
        fields("ApplicationIdentifier", ApplicationIdentifier);
        fields("ApplicationVersion", ApplicationVersion);
    }
};

class Build {
public:
    static const BuildData& Data();  // read once, from the resources of the running game
};
