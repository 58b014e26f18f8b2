#pragma once
#include "LastLevel.h"
#include "game/match/LevelLibrary.h"
#include "game/settings/GameSettingsDataModelProvider.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

class OtaLevelFileOverrideProvider;

ENUM(PreGameBoostsContext, Normal, Retry);

// The level that is played or comes next, and what the player takes into it.
class LevelConfigurationDataProvider : public Tracked {
public:
    using ReadText = std::function<std::optional<std::string>(const std::string& fileName)>;
    LevelConfigurationDataProvider(LevelLibrary library, ReadText readText,
                                   const GlobalRemoteSettingsProvider& remoteSettings)
        : library(std::move(library)),
          readText(std::move(readText)),
          remoteSettings(remoteSettings) {}

    void SetOverrides(Ref<OtaLevelFileOverrideProvider> overrides);  // their levels come before the shipped ones
    Ref<GameSettingsDataModelProvider> playerSettings;               // they count from the next loading on

    // These stay with the level that they have when there is no such one, or its file is broken.
    bool SetLevelIndex(int number);  // from 1; beyond the last one it is that one
    bool SetDebugLevelFileName(const std::string& fileName);
    void SetMainProgressionLevelFileName();  // back from the debug level, if there was one before it

    int LevelIndex() const { return current.index; }  // of a debug level: that of the one before
    bool IsDebugLevel() const { return current.id.empty() && !current.fileName.empty(); }
    const std::string& LevelID() const { return current.id; }
    const std::string& LevelFileName() const { return current.fileName; }
    const RawLevelData& Data() const { return current.data; }
    const std::string& OtaPackCurrentLevelOverrideLoadedFrom() const { return current.pack; }  // "": from none
    LevelSelectionUI GetLevelSelectionUI() const { return current.data.levelSelectionUI; }
    LevelSelectionUI GetLevelSelectionUIForLevelIndex(int number) const;
    const LevelLibrary& Library() const { return library; }
    void LoadLibrary(const std::string& text) { library.Load(text); }  // throws DataError, and keeps the one it has
    int GetLevelCount() const { return library.GetLevelCount(); }

    std::set<std::string> SelectedPreGameBoosts, AdvertPreGameBoosts, ActiveInfinitePreGameBoosts;
    ::PreGameBoostsContext PreGameBoostsContext{};
    void ClearPreGameBoosts();

    // Mini-games are in neither.  Levels of the side map do not replace the last one of the main progression.
    LastLevel LastPlayedLevel, LastMainLevel;
    int LastPlayedLevelNumStarsWon = 0;  // which home has yet to show

private:
    struct Level {
        int index = -1;
        std::string id, fileName, pack;
        RawLevelData data;
    };
    std::optional<Level> Load(int index, const std::string& id, const std::string& fileName) const;
    void ApplyRemoteOverrides(Level& level) const;
    bool Take(std::optional<Level> level);
    void OnOverrideDataUpdated();

    LevelLibrary library;
    const ReadText readText;
    const GlobalRemoteSettingsProvider& remoteSettings;
    Ref<OtaLevelFileOverrideProvider> overrides;
    Level current, beforeDebug;
};
