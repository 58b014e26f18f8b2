/*
 * Makes the records of the view table from their class names and JSON, and answers what view
 * actions ask of them: which clip to play, how long to block the board, when an entity may be
 * removed. ReadViewRecord creates an empty record by name and fills it through its Describe, after
 * which it is shared as const. The later functions fetch records from a view or its template by
 * type and have an answer ready for when there is none, so a record in the table is an optional
 * change to the default behaviour.
 */
#include "ViewRecords.h"

#include "MovementRecords.h"
#include "game/playback/effects/IOnRemoveAction.h"
#include "game/playback/effects/Projectiles.h"
#include "game/playback/grid/AnimationEvents.h"
#include "game/playback/grid/GridView.h"
#include "game/playback/timing/StaggerDataInformation.h"
#include "game/playback/views/CollectibleCurrencyView.h"
#include "game/playback/views/CoveringTileController.h"
#include "game/playback/views/EntityViewContainer.h"
#include "game/playback/views/LinkedDirectionTileView.h"
#include "game/playback/views/LinkedSegmentView.h"
#include "game/playback/views/MomentumAnim.h"
#include "game/playback/views/MultiCategoryContent.h"
#include "game/playback/views/ObjectiveTokenViewQueue.h"
#include "game/playback/views/ShrinkingBlockerViewController.h"
#include "game/playback/views/TokenAdditionalAnimationLayer.h"
#include "game/playback/views/TokenAnimLinkedEntitiesInfo.h"
#include "game/playback/views/TokenFlipController.h"
#include "game/playback/views/TokenFreezeController.h"
#include "game/playback/views/TokenGridShimmer.h"
#include "game/playback/views/TokenIconController.h"
#include "game/playback/views/TokenOverlay.h"
#include "game/playback/views/ViewTransformationController.h"
#include "game/playback/views/ViewTransformationControllerAudioTrigger.h"
#include "game/playback/views/ViewVaryController.h"

using Record = BaseTokenPlaybackInformation;
// Gives every record type a maker with the same signature, so that plain function pointers to them
// fit into one map.
template<class T> static std::shared_ptr<Record> Make() { return std::make_shared<T>(); }

std::shared_ptr<const Record> ReadViewRecord(const std::string& className, const Json& json) {
#define RECORD(type) {#type, &Make<type>}
// The table names the view class, but what is made and filled is its nested Settings, which has to
// derive from the record base.
#define VIEW(type) {#type, &Make<type::Settings>}
    // Built once, at the first call. A new record type needs an entry here; without one its name
    // goes on to MakeRemoveEffect below.
    static const std::map<std::string, std::shared_ptr<Record> (*)()> records = {
        RECORD(CombineAnimationInformation),
        RECORD(IdleAnimationRandomStart),
        RECORD(StaggerDataInformation),
        RECORD(LeapAnimationInformation),
        RECORD(RowTokenMovingViewController),
        RECORD(TokenAnimBoardTokenSpawnerActivateInfo),
        RECORD(ShuffleCeremonyAnimInfo),
        RECORD(ShuffleCeremonyController),
        RECORD(TokenAdditionalAnimationLayer),
        RECORD(TokenAnimChainSpawnInfo),
        RECORD(TokenAnimClaimFlyUpInfo),
        RECORD(TokenAnimClaimRemoveInfo),
        RECORD(TokenAnimCushionInfo),
        RECORD(TokenAnimFallingInfo),
        RECORD(TokenAnimForceFallBeforeRemoving),
        RECORD(TokenAnimForceNoDelayOnRemoving),
        RECORD(TokenAnimInvalidInputInfo),
        RECORD(TokenAnimOverrideBlockingDurationInfo),
        RECORD(TokenAnimObjectiveTokenSpawnerActivateInfo),
        RECORD(TokenAnimRemovalTimingSchedulerInfo),
        RECORD(TokenAnimRemoveRegularInfo),
        RECORD(TokenAnimRemoveSpawnTokenInfo),
        RECORD(TokenAnimRemoveWhenTransformedInfo),
        RECORD(TokenAnimSpawnInfo),
        RECORD(TokenAnimSpawnOnBoardFromSpawnerInfo),
        RECORD(TokenAnimSpawnerDisableInfo),
        RECORD(TokenAnimSpreadInfo),
        RECORD(TokenAnimSpecialsCombiningInfo),
        RECORD(TokenAnimSpecialsEffectOnTokenInfo),
        RECORD(TokenAnimSpotClip),
        RECORD(TokenAnimationEvents),
        RECORD(TokenFlipController),
        RECORD(TokenFreezeState),
        RECORD(TokenParticleSpawner),
        VIEW(AnimatedRocketCurve),
        VIEW(CollectibleCurrencyView),
        VIEW(CoveringTileController),
        VIEW(EntityViewContainer),
        VIEW(LinkedDirectionTileView),
        VIEW(LinkedSegmentView),
        VIEW(MomentumAnim),
        VIEW(MultiCategoryContent),
        VIEW(ObjectiveTokenViewQueue),
        VIEW(ShrinkingBlockerViewController),
        VIEW(TokenAnimLinkedEntitiesInfo),
        VIEW(TokenFreezeController),
        VIEW(TokenGridShimmer),
        VIEW(TokenIconController),
        VIEW(TokenOverlay),
        VIEW(ViewTransformationController),
        VIEW(ViewTransformationControllerAudioTrigger),
        VIEW(ViewVaryController)};
#undef RECORD
#undef VIEW
    auto found = records.find(className);
    // Names outside the map get a second chance as remove effects. Only when that gives nothing
    // either is the name an error.
    auto record = found == records.end() ? MakeRemoveEffect(className) : found->second();
    if (!record) throw DataError("there is no record " + className);
    // A field that the record does not describe throws instead of being passed over, so a misspelt
    // name in the table shows up at loading, with the class and the path in the message.
    FromJson(json, *record,
             {.unknown = [&](const std::string& path) { throw DataError(className + " has no " + path); }});
    return record;
}

void TokenAnimFallingInfo::Describe(Fields& fields) {
    fields("fallingAnimation", fallingAnimation);
    fields("fallingIdleAnimation", fallingIdleAnimation);
    fields("landingAnimation", landingAnimation);
}

void TokenAnimRemoveRegularInfo::Describe(Fields& fields) {
    fields("removeAnimation", removeAnimation);
    fields("removeAnimationPerColour", removeAnimationPerColour);
}

// Shared by the removal and the beam clips. As soon as the list has an entry, the general clip no
// longer counts: with a list that holds only red, blue gets an empty ClipRef and not the general
// clip. Of two entries for one colour the first is taken.
static ClipRef FindClip(ClipRef clip, const std::vector<ColourClip>& clipPerColour, Name colour) {
    if (clipPerColour.empty()) return clip;
    auto found = std::ranges::find(clipPerColour, colour, &ColourClip::Colour);
    return found == clipPerColour.end() ? ClipRef() : found->Clip;
}

ClipRef TokenAnimRemoveRegularInfo::GetRemoveAnimation(Name matchCategory) const {
    return FindClip(removeAnimation, removeAnimationPerColour, matchCategory);
}

void TokenAnimSpawnInfo::Describe(Fields& fields) {
    fields("spawnAnimation", spawnAnimation);
    fields("audioEventNameSpawnedFromTransform", audioEventNameSpawnedFromTransform);
}

GridEntityView& SpawnView(GridView& gridView, const EntityViewTemplate& look, Vec2 place) {
    GridEntityView& view = gridView.CreateView(look, place);
    // A look without spawn information still gets its view, just with no clip started here.
    if (auto* info = look.Get<TokenAnimSpawnInfo>()) view.PlayAnimationClip(info->spawnAnimation);
    return view;
}

void CombineAnimationInformation::Describe(Fields& fields) {
    fields("CombineAnimationClip", CombineAnimationClip);
    fields("MovementCurve", MovementCurve);
    fields("Duration", Duration);
    fields("IdleGlowWhenCombinable", IdleGlowWhenCombinable);
    fields("IdleGlowAnimation", IdleGlowAnimation);
    fields("BlurrySprite", BlurrySprite);
}

// Works on whatever record the view has, so callers need not check first: a view that cannot
// combine is left as it is.
void CombineAnimationInformation::SetIdleGlowEnabled(GridEntityView& view, bool isEnabled) {
    auto* info = view.Record<CombineAnimationInformation>();
    if (!info) return;
    // The glowing part and its clip are switched together. Turning the glow off names the same
    // clip that turning it on played, so other clips are not named here.
    view.ShowPart(info->IdleGlowWhenCombinable, isEnabled);
    if (isEnabled)
        view.PlayAnimationClip(info->IdleGlowAnimation, true);
    else
        view.RemoveAnimationClip(info->IdleGlowAnimation);
}

void TokenAnimOverrideBlockingDurationInfo::Describe(Fields& fields) {
    fields("overridePlaybackBlockingDuration", overridePlaybackBlockingDuration);
}

// The given duration is the fallback, for a null view, for a view without overrides and for an
// action type that is not listed. The first entry of the right type wins and replaces the duration
// instead of adding to it: 0.5 with an override of 0.2 gives 0.2, and an override of 0 gives 0.
float BlockingDuration(const GridEntityView* view, const IGridViewAction& action, float duration) {
    if (auto* info = view ? view->Record<TokenAnimOverrideBlockingDurationInfo>() : nullptr)
        for (const TimeModelDurationOverride& each : info->overridePlaybackBlockingDuration)
            if (each.ViewActionType == action.GridViewActionType) return each.Duration;
    return duration;
}

float RemovalTime(const GridEntityView* view, const GridEntity& entity, const MappedTimeModel& timeModel) {
    using enum GridViewActionType;
    // The view may be null; then there is no schedule, and falls are not waited for.
    auto* schedule = view ? view->Record<TokenAnimRemovalTimingSchedulerInfo>() : nullptr;
    bool waitsForFalls = view && view->Record<TokenAnimForceFallBeforeRemoving>();
    // The last argument holds the kinds of action that the removal does not wait for. Normally
    // these are spawning and falling, so an entity can go while it still drops; a view with
    // TokenAnimForceFallBeforeRemoving passes an empty set, and falls count like everything else.
    // TokenAnimForceNoDelayOnRemoving is not looked at here.
    return timeModel.GetSynchronizedTime(
        entity.GridIndices, schedule ? &schedule->claimOrRemoveScheduleTiming : nullptr,
        waitsForFalls ? GridViewActionTypes{}
                      : GridViewActionTypes{SpawnEntity, FallWithGravity, GravitySyncNullAction});
}

// ---- Specials ----

void RemoveAnimationOverride::Describe(Fields& fields) {
    // Required, as this is the key by which FindOverride searches; the two clips may be left out.
    fields("sourceTemplateID", sourceTemplateID).Required();
    fields("regularRemoveAnimation", regularRemoveAnimation);
    fields("claimRemoveAnimation", claimRemoveAnimation);
}

void TokenAnimSpecialsEffectOnTokenInfo::Describe(Fields& fields) {
    fields("HitByBeamAnimation", HitByBeamAnimation);
    fields("HitByBeamAnimationPerColour", HitByBeamAnimationPerColour);
    fields("RemovedByBeamPfx", RemovedByBeamPfx);
    fields("SpawnedPfx", SpawnedPfx);
    fields("SpawnedSfxEvent", SpawnedSfxEvent);
    fields("RemoveAnimationOverrides", RemoveAnimationOverrides);
}

// Follows the same rule as GetRemoveAnimation: colour entries, once there are any, shut out the
// general clip.
ClipRef TokenAnimSpecialsEffectOnTokenInfo::GetHitByBeamAnimation(Name matchColour) const {
    return FindClip(HitByBeamAnimation, HitByBeamAnimationPerColour, matchColour);
}

// The pointer leads into this record's own vector, so it must not outlive the record. Null means
// that the source has no override here, which differs from an override whose clips are empty.
const RemoveAnimationOverride* TokenAnimSpecialsEffectOnTokenInfo::FindOverride(Name sourceTemplateID) const {
    auto found =
        std::ranges::find(RemoveAnimationOverrides, sourceTemplateID, &RemoveAnimationOverride::sourceTemplateID);
    return found == RemoveAnimationOverrides.end() ? nullptr : &*found;
}

void TokenAnimSpecialsCombiningInfo::Describe(Fields& fields) {
    fields("combiningAnim", combiningAnim);
    // These are names of parts within the view, not clips or views of their own.
    fields("mergeObjects", mergeObjects);
}

void TokenAnimSpotClip::Describe(Fields& fields) {
    // GetClip chooses among these three by number; any key other than 2 or 3 gives the first, so
    // that is the one to fill when a view has a single clip.
    fields("spotAnimationClip1", spotAnimationClip1);
    fields("spotAnimationClip2", spotAnimationClip2);
    fields("spotAnimationClip3", spotAnimationClip3);
    fields("undamagedPfx", undamagedPfx);
}
