#pragma once
class Resources;

ENUM(GameManagerEnvironment, Disabled, Development, Integration, Staging, Production);
ENUM(StoreVendor, Undefined, Apple, GooglePlay, Amazon, BrowserXRB, BrowserGeneric);
ENUM(BuildPlatform, Undefined, IOS, Android, TvOs, MacOS, WebGL);

// What was decided when the app was built.
struct BuildData {
    GameManagerEnvironment GMEnvironment = GameManagerEnvironment::Production;  // of the game server
    ::StoreVendor StoreVendor = ::StoreVendor::GooglePlay;
    std::string ApplicationIdentifier, ApplicationVersion;

    BuildPlatform Platform() const { return BuildPlatform::Android; }  // which the servers take this game for
    void Describe(Fields& fields) {
        fields("GMEnvironment", GMEnvironment);
        fields("StoreVendor", StoreVendor);
        fields("ApplicationIdentifier", ApplicationIdentifier);
        fields("ApplicationVersion", ApplicationVersion);
    }
};

// The record of the running game.  Without a game it is read from the engine's resources.
class Build {
public:
    explicit Build(BuildData data);
    ~Build();
    static const BuildData& Data();
    static bool IsProduction() { return Data().GMEnvironment == GameManagerEnvironment::Production; }

private:
    const BuildData data;
};
