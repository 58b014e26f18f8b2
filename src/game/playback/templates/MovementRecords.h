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
    ViewRef selfTileStaticEffectOverlay, selfTileMovingEffectOverlay;  // on the cell that it leaves, and going with it
    ViewRef tileStaticEffectOverlay, tileMovingEffectOverlay;          // the same for what it pushes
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
    Vec2 initialPrefabParent;     // where it comes out, in cells from the spawner's middle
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

// ---- The shuffle ceremony ----

// One leg of the way of each token: a random part of the random delay makes the swarm loose.
struct ShuffleCeremonyTokenTiming {
    float fixedDelayBeforeMove = 0, randomDelayBeforeMove = 0, moveDuration = 0;
    std::optional<Curve> moveCurve;
    ClipRef tokenMovingAnimClip;
    float TotalDuration() const { return fixedDelayBeforeMove + randomDelayBeforeMove + moveDuration; }
    void Describe(Fields& fields);
};

// Of the entity that has the board shuffled.  Places are in cells from the middle of the board; the tokens go to
// somewhere between two points, by way of somewhere between two others.
struct ShuffleCeremonyController : BaseTokenPlaybackInformation {
    std::string audioEventNameShuffleCeremony;
    ClipRef introAnimation, shuffleAnimation, outroAnimation;  // of the view in which they are shuffled
    ShuffleCeremonyTokenTiming tokenToShuffleTimings, tokenToFinalPositionTimings;
    Vec2 waypointStart, waypointEnd, targetStart, targetEnd, animationMount;
    void Describe(Fields& fields) override;
};

// Of the view in which they are shuffled: parts that show tokens in the colours of the board, the commonest first.
struct ShuffleCeremonyAnimInfo : BaseTokenPlaybackInformation {
    ViewRef viewBehindTokens;
    std::vector<std::string> tokenRenderers;
    std::map<std::string, std::string> tokenSpritesPerCategory;
    void Describe(Fields& fields) override;
    void UpdateTokenRenderers(GridEntityView& view, std::vector<std::pair<Name, int>> countPerCategory) const;
};
