#pragma once
#include "game/match/LevelData.h"
#include "game/menu/IPlayerLivesController.h"

class SceneObject;

// How an event dresses its levels: names of pictures, but for the label.  "" leaves what is there.
struct SideMapEventComponentProxy {
    std::string LevelBottomPanelImageRel, LevelBottomStretchPanelImageRel, LevelCurvedTopPanelImageRel,
        LevelInnerTextPanelImageRel, LevelTopStretchPanelImageRel, LevelZorbelWindowImageRel;
    std::string LevelStartHeraldImageRel;
    std::string LevelLostPopupLivesImageRel, LevelLostPopupBrokenLivesImageRel, LevelLostPopupLivesParticlesImageRel;
    std::string InGameOptionQuitLabelRel;  // words, not a key
};

// An event with a map, levels and lives of its own.
class ISideMapEvent : public Tracked {
public:
    virtual bool IsActive() const = 0;
    virtual bool IsPlayingSideMap() const = 0;
    virtual int CurrentLevelIndex() const = 0;  // from 0
    virtual int LevelCount() const = 0;
    virtual const RawLevelData& LevelData() const = 0;  // of the current level
    virtual void UpdateLevelConfigurationData() = 0;    // on to the next one
    virtual IPlayerLivesController& Lives() = 0;

    virtual const SideMapEventComponentProxy* ComponentProxy() const { return nullptr; }
    virtual std::optional<std::string> TryGetEnvironmentForCurrentLevel() const { return {}; }
    virtual void ApplySeasonalAssets(SceneObject& /*popup*/) {}
    virtual void RethemeSignInPanel(SceneObject& /*signInPanel*/) {}
};
