#pragma once
// What the views of entities say about how they fly, slide and spread.
#include "CubeBezierCurveData.h"
#include "EntityViewTable.h"

// On its way to a goal: it flies there, in a copy when the entity itself stays.  A view without this goes where it is.
struct TokenAnimClaimFlyUpInfo : BaseTokenPlaybackInformation {
    ClipRef preTravelAnimation, travelAnimation;
    std::string shadowSpritePrefab;  // a picture
    bool createDuplicateForTravel = false;
    ClipRef originalTokenAnimationWhenDuplicateIsUsed;
    std::string audioEventName;
    void Describe(Fields& fields) override;
};

struct TokenAnimClaimRemoveInfo : BaseTokenPlaybackInformation {
    ClipRef claimRemoveAnimation;
    void Describe(Fields& fields) override { fields("claimRemoveAnimation", claimRemoveAnimation); }
};
