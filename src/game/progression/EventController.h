#pragma once
#include "game/hub/MetaGameHandler.h"
#include "game/save/Player.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

// The base of the hub's own events, which run beside the levels all year.  A controller owns the rules of one, and all
// changes of its part of the save; screens only ask it.  The hub tells it of levels while it is active.
class EventController : public IMetaGameFeature,
                        public ILevelResultListener,
                        public IEventController,
                        public IWinLoseItemsProvider {
public:
    struct Surroundings {
        MetaGameHandler& hub;
        Player& player;
        GlobalRemoteSettingsProvider& remoteSettings;
        std::function<bool()> isPlayingMiniGame;
    };
    explicit EventController(const Surroundings& game) : game(game) {}

    Task<> Init() override;
    void OnFrame();
    void Reset() override {}

protected:
    virtual void UpdateSettings() {}       // at set-up, and when others have come: takes its copy
    virtual void UpdateProgressModel() {}  // at set-up, and when the save was read anew or merged
    virtual void Update() {}               // after both of these, and once a second

    bool HasReachedLevel(int level) const;  // in the main progression
    bool IsOnSideMap() const { return game.hub.CurrentProgression() == GameProgressionMode::SideMap; }

    const Surroundings game;

private:
    void OnSettingsUpdated();
    void OnNewDataModelsSet();
    std::int64_t lastUpdate = 0;
};
