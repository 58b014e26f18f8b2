#pragma once
#include "LevelEnd.h"

// Of the side map, which has lives of its own and shows a win on its map.
class SideMapLevelEnd : public LevelEnd {
public:
    explicit SideMapLevelEnd(MatchGameSceneController& scene) : LevelEnd(scene) {}

private:
    void OnLevelComplete(bool isSkipped) override;
    void TryRestartLevel(bool isChosen) override;
};
