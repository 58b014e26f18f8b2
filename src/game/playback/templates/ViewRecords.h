#pragma once
// What view actions ask the views of entities: which clip is played when, and for how long it holds the board.  The
// values stand in the view table.
#include "EntityViewTable.h"
#include "game/playback/timing/MappedTimeModel.h"

class GridView;

struct ColourClip {
    Name Colour;  // a match category
    ClipRef Clip;
    void Describe(Fields& fields) {
        fields("Colour", Colour);
        fields("Clip", Clip);
    }
};

struct TokenAnimFallingInfo : BaseTokenPlaybackInformation {
    std::vector<ClipRef> fallingAnimation;  // one for each cell of the fall, then the idle one
    ClipRef fallingIdleAnimation;
    std::vector<ClipRef> landingAnimation;
    void Describe(Fields& fields) override;
};

struct TokenAnimRemoveRegularInfo : BaseTokenPlaybackInformation {
    ClipRef removeAnimation;
    std::vector<ColourClip> removeAnimationPerColour;  // when there are some, only they count
    ClipRef GetRemoveAnimation(Name matchCategory) const;
    void Describe(Fields& fields) override;
};

struct TokenAnimRemoveWhenTransformedInfo : BaseTokenPlaybackInformation {
    ClipRef transformedRemoveAnimation;
    void Describe(Fields& fields) override { fields("transformedRemoveAnimation", transformedRemoveAnimation); }
};

struct TokenAnimSpawnInfo : BaseTokenPlaybackInformation {
    ClipRef spawnAnimation;
    std::string audioEventNameSpawnedFromTransform;
    void Describe(Fields& fields) override;
};

// A view of no entity that plays its spawn clip: whoever made it ends it.
GridEntityView& SpawnView(GridView& gridView, const EntityViewTemplate& look, Vec2 place);

struct TokenAnimInvalidInputInfo : BaseTokenPlaybackInformation {
    std::vector<ClipRef> failedInputAnimations;
    void Describe(Fields& fields) override { fields("failedInputAnimations", failedInputAnimations); }
};

// Tokens that slide together into a special.
struct CombineAnimationInformation : BaseTokenPlaybackInformation {
    ClipRef CombineAnimationClip;
    std::optional<Curve> MovementCurve;
    float Duration = 0;
    std::string IdleGlowWhenCombinable;  // a part of the view, and its clip
    ClipRef IdleGlowAnimation;
    std::string BlurrySprite;  // its picture while it whirls round another special
    void Describe(Fields& fields) override;

    static void SetIdleGlowEnabled(GridEntityView& view, bool isEnabled);
};

// The removal starts at once, or only when what falls into its cells has arrived.
struct TokenAnimForceNoDelayOnRemoving : BaseTokenPlaybackInformation {};
struct TokenAnimForceFallBeforeRemoving : BaseTokenPlaybackInformation {};

// Its idle loops begin anywhere, so that views of one kind are out of step.
struct IdleAnimationRandomStart : BaseTokenPlaybackInformation {};

struct TimeModelDurationOverride {
    GridViewActionType ViewActionType{};
    float Duration = 0;
    void Describe(Fields& fields) {
        fields("ViewActionType", ViewActionType);
        fields("Duration", Duration);
    }
};
struct TokenAnimOverrideBlockingDurationInfo : BaseTokenPlaybackInformation {
    std::vector<TimeModelDurationOverride> overridePlaybackBlockingDuration;
    void Describe(Fields& fields) override;
};

// How long the action keeps others from the cells of the view.
float BlockingDuration(const GridEntityView* view, const IGridViewAction& action, float duration);

struct TokenAnimRemovalTimingSchedulerInfo : BaseTokenPlaybackInformation {
    CompatibleGridViewActionsInformation claimOrRemoveScheduleTiming;
    void Describe(Fields& fields) override { fields("claimOrRemoveScheduleTiming", claimOrRemoveScheduleTiming); }
};

// When an entity may leave: after what happened to it before, but falling or not.
float RemovalTime(const GridEntityView* view, const GridEntity& entity, const MappedTimeModel& timeModel);

// ---- Specials ----

// How they act on what they hit.
struct RemoveAnimationOverride {
    Name sourceTemplateID;  // of the one that hits
    ClipRef regularRemoveAnimation, claimRemoveAnimation;
    void Describe(Fields& fields);
};
struct TokenAnimSpecialsEffectOnTokenInfo : BaseTokenPlaybackInformation {
    ClipRef HitByBeamAnimation;
    std::vector<ColourClip> HitByBeamAnimationPerColour;  // when there are some, only they count
    EffectRef RemovedByBeamPfx, SpawnedPfx;
    std::string SpawnedSfxEvent;
    std::vector<RemoveAnimationOverride> RemoveAnimationOverrides;
    ClipRef GetHitByBeamAnimation(Name matchColour) const;
    const RemoveAnimationOverride* FindOverride(Name sourceTemplateID) const;
    void Describe(Fields& fields) override;
};

// The view in which two specials become one, and the parts of it that take their pictures.
struct TokenAnimSpecialsCombiningInfo : BaseTokenPlaybackInformation {
    ClipRef combiningAnim;
    std::vector<std::string> mergeObjects;
    void Describe(Fields& fields) override;
};

// It gives way under what lands on it.
struct TokenAnimCushionInfo : BaseTokenPlaybackInformation {
    ClipRef cushionFallAnimation;
    void Describe(Fields& fields) override { fields("cushionFallAnimation", cushionFallAnimation); }
};

// A spawner that has done its work.
struct TokenAnimSpawnerDisableInfo : BaseTokenPlaybackInformation {
    ClipRef disableAnimation, disabledIdle;
    void Describe(Fields& fields) override {
        fields("disableAnimation", disableAnimation);
        fields("disabledIdle", disabledIdle);
    }
};

// What is hit without being harmed.
struct TokenAnimSpotClip : BaseTokenPlaybackInformation {
    ClipRef spotAnimationClip1, spotAnimationClip2, spotAnimationClip3;
    EffectRef undamagedPfx;  // instead of a clip, for hits that ask for it
    ClipRef GetClip(int key) const {
        return key == 3 ? spotAnimationClip3 : key == 2 ? spotAnimationClip2 : spotAnimationClip1;
    }
    void Describe(Fields& fields) override;
};

// Throws DataError.
std::shared_ptr<const BaseTokenPlaybackInformation> ReadViewRecord(const std::string& className, const Json& json);
