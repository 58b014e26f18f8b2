#pragma once
#include "game/playback/grid/PreGameBoostRewardContainer.h"

// The boosts of the win streak, before they fly to the board: the longer the streak, the grander their arrangement and
// the clip with which they come.
class WinStreakBoostRewardContainer : public PreGameBoostRewardContainer {
public:
    int BoostTransformCount() const override { return (int)Transforms().size(); }
    Ref<SceneObject> GetBoostTransformForIndex(int index) const override { return Transforms().at(std::size_t(index)); }
    std::string GetOpenAnimationName() const override;
    void SetBoostImage(int index, const std::string& boostType) override;
    bool SkipPresentation() const override { return skipPresentation; }
    void Describe(Fields& fields) override;

private:
    static constexpr int highestTier = 3;
    static int Tier();  // from 1
    const std::vector<Ref<SceneObject>>& Transforms() const;

    std::vector<Ref<SceneObject>> BoostTransformsTierTwo, BoostTransformsTierThree;
    std::vector<Ref<Image>> BoostImagesTierTwo, BoostImagesTierThree;
    bool skipPresentation = false;
};
