#pragma once
#include "engine/Animator.h"
#include "engine/Widgets.h"
#include "game/playback/templates/CubeBezierCurveData.h"

// A screen that shows boosts which the player was given, and lets them go to the board.  Its animator has the clip with
// which it opens, and that clip calls DetachBoosts when they are free.
class PreGameBoostRewardContainer : public Component {
public:
    std::vector<Ref<SceneObject>> BoostTransforms;  // what flies, one for each boost
    std::vector<Ref<Image>> BoostImages;
    float MovementDuration = 0.5f;
    std::optional<CubeBezierCurveData> CurveData;  // in pixels of the canvas; else they fly straight
    std::optional<Curve> ScaleDuringMovement;      // at which part of the way
    std::vector<std::string> OpenAnimName;
    Event<> OnDetachBoosts;

    virtual int BoostTransformCount() const { return (int)BoostTransforms.size(); }
    virtual Ref<SceneObject> GetBoostTransformForIndex(int index) const {
        return BoostTransforms.at(std::size_t(index));
    }
    virtual std::string GetOpenAnimationName() const { return OpenAnimName.empty() ? "" : OpenAnimName[0]; }
    virtual void SetBoostImage(int index, const std::string& boostType);
    virtual bool SkipPresentation() const { return false; }  // the boosts are on the board at once

    void DetachBoosts() { OnDetachBoosts.Raise(); }
    void Describe(Fields& fields) override;

protected:
    static void SetImage(const std::vector<Ref<Image>>& images, int index, const std::string& boostType);
};
