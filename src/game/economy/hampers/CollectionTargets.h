#pragma once
#include "game/framework/collection/UICollectionVFX.h"

// Says where a payout flies on the current screen.
class ICollectionTargetProvider {
public:
    virtual ~ICollectionTargetProvider() = default;
    virtual FlightPlace GetTargetForPayoutType(const std::string& item) const = 0;
};

// To its counter in the top menu, an avatar to the named object "ProfileIcon", and anything else to the play button.
class HomeTabCollectionTargetProvider : public ICollectionTargetProvider {
public:
    FlightPlace GetTargetForPayoutType(const std::string& item) const override;

protected:
    virtual Ref<SceneObject> DefaultTarget() const;  // without one: the middle of the screen
};

// What has no counter flies to the named object "ItemCollectionPoint".
class MatchGameSceneCollectionTargetProvider : public HomeTabCollectionTargetProvider {
    Ref<SceneObject> DefaultTarget() const override;
};

// Lives have no counter on the side map, so they fly to the named object "SideMapReturnButton".
class SideMapCollectionTargetProvider : public HomeTabCollectionTargetProvider {
public:
    FlightPlace GetTargetForPayoutType(const std::string& item) const override;
};
