#pragma once
#include "game/match/LevelData.h"
#include "game/menu/IPlayerLivesController.h"

class SceneObject;

// The event's skin for its levels: names of pictures, except for the label.  "" keeps the default.
struct SideMapEventComponentProxy {
    std::string LevelBottomPanelImageRel, LevelBottomStretchPanelImageRel, LevelCurvedTopPanelImageRel,
        LevelInnerTextPanelImageRel, LevelTopStretchPanelImageRel, LevelZorbelWindowImageRel;
    std::string LevelStartHeraldImageRel;
    std::string LevelLostPopupLivesImageRel, LevelLostPopupBrokenLivesImageRel, LevelLostPopupLivesParticlesImageRel;
    std::string InGameOptionQuitLabelRel;  // the text itself, with the event's picture where it names SideMapCurrency
};

// An event with a map, levels and lives of its own.
class ISideMapEvent : public Tracked {
public:
    virtual bool IsActive() const = 0;
    virtual bool IsPlayingSideMap() const = 0;
    virtual int CurrentLevelIndex() const = 0;  // from 0
    virtual int LevelCount() const = 0;
    virtual const RawLevelData& LevelData() const = 0;  // of the current level
    virtual void UpdateLevelConfigurationData() = 0;    // advances to the next level
    virtual IPlayerLivesController& Lives() = 0;

    virtual const SideMapEventComponentProxy* ComponentProxy() const { return nullptr; }
    virtual std::optional<std::string> TryGetEnvironmentForCurrentLevel() const { return {}; }
    virtual void ApplySeasonalAssets(SceneObject& /*popup*/) {}
};
