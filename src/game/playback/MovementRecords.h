#pragma once
// What the views of entities say about how they fly, slide and spread.
#include "CubeBezierCurveData.h"
#include "EntityViewTable.h"

// On its way to a goal: it flies there, in a copy when the entity itself stays.  A view without this goes where it is.
struct TokenAnimClaimFlyUpInfo : BaseTokenPlaybackInformation {
    ClipRef preTravelAnimation, travelAnimation;
    ViewRef shadowSpritePrefab;
    EffectRef arrivalEffect;  // at the goal
    bool createDuplicateForTravel = false;
    ClipRef originalTokenAnimationWhenDuplicateIsUsed;
    std::string audioEventName;
    void Describe(Fields& fields) override;
};

struct TokenAnimClaimRemoveInfo : BaseTokenPlaybackInformation {
    ClipRef claimRemoveAnimation;
    void Describe(Fields& fields) override { fields("claimRemoveAnimation", claimRemoveAnimation); }
};

struct LeapAnimationInformation : BaseTokenPlaybackInformation {
    CubeBezierCurveData curveData;
    void Describe(Fields& fields) override { fields("curveData", curveData); }
};

// One that pushes the tokens of its row along, and what is seen of that.
struct RowTokenMovingViewController : BaseTokenPlaybackInformation {
    float tokenMoveTime = 0.5f, durationToBlockBoardFor = 0.5f;
    std::optional<Curve> tokenMoveVelocityCurve;  // how far the row is, at which part of the time
    ClipRef selfMoveAnimClip, selfFailToMoveAnimClip;
    ClipRef teleportAppearTokenAnim, teleportDisappearTokenAnim;  // where the row leaps over holes and round its ends
    EffectRef selfTileStaticEffectOverlay, selfTileMovingEffectOverlay;
    EffectRef tileStaticEffectOverlay, tileMovingEffectOverlay;
    void Describe(Fields& fields) override;
    void Attach(GridEntityView& view, const GridEntity& entity, const GridEntityModel& model) const override;
};

// A chain comes out of its spawner link by link, and what hangs there already moves down.
struct TokenAnimChainSpawnInfo : BaseTokenPlaybackInformation {
    ClipRef Blocked, Scroll1, Scroll2, Scroll3;
    ClipRef Spawn1, Spawn1Scroll1, Spawn1Scroll2, Wait1Spawn1, Wait1Spawn1Scroll1, Wait2Spawn1;
    void Describe(Fields& fields) override;
    ClipRef SpawnClip(int scrollCount, int delayCount) const;
    ClipRef ScrollClip(int scrollCount, bool isBlocked) const;
};

struct TokenAnimSpreadInfo : BaseTokenPlaybackInformation {
    ClipRef spreadFromLeftAnimation, spreadFromRightAnimation, spreadFromTopAnimation, spreadFromBottomAnimation;
    void Describe(Fields& fields) override;
    ClipRef GetSpreadingAnimation(std::optional<Direction> direction) const;
};

// ---- Spawners ----

struct TokenAnimBoardTokenSpawnerActivateInfo : BaseTokenPlaybackInformation {
    ClipRef activateAnimation;
    ViewRef helperPrefabToSpawn;  // what flies; none: the token itself
    void Describe(Fields& fields) override;
};

// Of what a spawner throws onto the board.
struct TokenAnimSpawnOnBoardFromSpawnerInfo : BaseTokenPlaybackInformation {
    ClipRef spawnAnimation, travelAnimation, landingAnimation;
    float travelTime = 0.5f;
    std::optional<Curve> travelPositionCurve;  // how far it is, at which part of that time
    void Describe(Fields& fields) override;
};

struct TokenAnimObjectiveTokenSpawnerActivateInfo : BaseTokenPlaybackInformation {
    ClipRef activateAnimation;
    void Describe(Fields& fields) override { fields("activateAnimation", activateAnimation); }
};
