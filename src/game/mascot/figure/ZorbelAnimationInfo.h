#pragma once
#include "base/Base.h"

// One request to play an animation of Zorbel.
struct ZorbelAnimationInfo : Described {
    std::string animName;
    bool loop = false;
    bool blend = false;   // takes `blendTime` for the way from the pose before, in place of the usual time
    float blendTime = 0;  // seconds

    ZorbelAnimationInfo() = default;
    ZorbelAnimationInfo(std::string animName, bool loop, bool blend, float blendTime)
        : animName(std::move(animName)),
          loop(loop),
          blend(blend),
          blendTime(blendTime) {}

    void Describe(Fields& fields) override {
        fields("animName", animName);
        fields("loop", loop);
        fields("blend", blend);
        fields("blendTime", blendTime);
    }
};
