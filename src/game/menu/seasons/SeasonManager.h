#pragma once
#include "Season.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

class Resources;
class SceneObject;

// Knows which season's dressing the game wears, and which screen stands in for each SeasonObject.  It remembers the
// season's logo on the device, since the launcher shows before the settings are read.
class SeasonManager : public Tracked {
public:
    explicit SeasonManager(const Resources& resources) : resources(resources) {}
    void CompleteInitialisation(GlobalRemoteSettingsProvider& remoteSettings);

    const std::vector<Season>& AvailableSeasons() const { return seasons; }
    const Season* GetSeasonForDate(std::int64_t time) const;  // null: none; valid until the next OnSeasonChanged
    const Season* GetCurrentSeason() const;
    std::string GetAssetPathForKey(const std::string& key);  // empty: the standard look

    static bool IsAssetPath(const std::string& path);  // "Seasons/<id>/<name>", of plain names only

    void ReportSeasonChange();  // destroys the seasonal objects, and has them made anew
    Event<> OnSeasonChanged;
    void AddNewSeasonObject(Ref<SceneObject> object) { seasonalObjects.push_back(object); }
    void DestroySeasonalObjects();
    bool IsPartOfSeasonalObject(const SceneObject& object) const;

    void DebugSeason(std::optional<Season> season);  // for the rest of the run; none forces the standard look
    bool HasDebugSeason() const { return debugSeason.has_value(); }

    // The group of decorations that the home screen has drawn by chance, and until when it holds.
    int lastWeightedGroup = -1;
    std::int64_t lastweightedGroupEnd = 0;

    std::function<bool()> isFirstTimeUser = [] { return false; };  // then the season "FTUE" holds, whatever the date
    std::function<bool()> isThemedByEvent = [] { return false; };  // then objects without a dressing are left alone

private:
    void OnRemoteSettingsUpdated();
    std::string PathOf(const std::string& key) const;
    void RememberLoadingArt() const;

    const Resources& resources;
    Ref<GlobalRemoteSettingsProvider> remoteSettings;
    std::vector<Season> seasons;
    std::optional<Season> debugSeason;
    bool usingDebug = false;
    std::vector<Ref<SceneObject>> seasonalObjects;
};
