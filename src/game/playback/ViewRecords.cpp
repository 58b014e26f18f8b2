/*
 * Makes view records from JSON by class name, and answers questions about timing and clips from
 * the records a view carries. ReadViewRecord looks up a maker, creates an empty record and fills
 * it through its Describe. BlockingDuration and RemovalTime take a view that may be null and then
 * go by their defaults, as they do when the view lacks the record.
 */
#include "ViewRecords.h"

#include "GridEntityView.h"
#include "MovementRecords.h"
#include "StaggerDataInformation.h"
#include "game/playback/views/ViewTransformationController.h"

using Record = BaseTokenPlaybackInformation;
// Gives the makers of all record types one signature, so that plain function pointers fit into the
// map.
template<class T> static std::shared_ptr<Record> Make() { return std::make_shared<T>(); }

std::shared_ptr<const Record> ReadViewRecord(const std::string& className, const Json& json) {
// The key is the spelling of the type itself, so renaming a record also changes the name the data
// must use. VIEW makes the nested Settings but files them under the name of the outer class.
#define RECORD(type) {#type, &Make<type>}
#define VIEW(type) {#type, &Make<type::Settings>}
    static const std::map<std::string, std::shared_ptr<Record> (*)()> records = {
        RECORD(CombineAnimationInformation),
        RECORD(StaggerDataInformation),
        RECORD(LeapAnimationInformation),
        RECORD(RowTokenMovingViewController),
        RECORD(TokenAnimChainSpawnInfo),
        RECORD(TokenAnimClaimFlyUpInfo),
        RECORD(TokenAnimClaimRemoveInfo),
        RECORD(TokenAnimFallingInfo),
        RECORD(TokenAnimForceFallBeforeRemoving),
        RECORD(TokenAnimForceNoDelayOnRemoving),
        RECORD(TokenAnimInvalidInputInfo),
        RECORD(TokenAnimOverrideBlockingDurationInfo),
        RECORD(TokenAnimRemovalTimingSchedulerInfo),
        RECORD(TokenAnimRemoveRegularInfo),
        RECORD(TokenAnimRemoveWhenTransformedInfo),
        RECORD(TokenAnimSpawnInfo),
        RECORD(TokenAnimSpreadInfo),
        VIEW(ViewTransformationController)};
#undef RECORD
#undef VIEW
    auto found = records.find(className);
    // Names that aren't in the map stop the reading rather than being passed over; a new record
    // type needs its line above.
    if (found == records.end()) throw DataError("there is no record " + className);
    auto record = found->second();
    // Keys that Describe doesn't list throw as well, so a misspelt field can't quietly keep its
    // default.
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

// A list of colours replaces the common clip altogether: a category missing from it gets an empty
// clip, not removeAnimation.
ClipRef TokenAnimRemoveRegularInfo::GetRemoveAnimation(Name matchCategory) const {
    if (removeAnimationPerColour.empty()) return removeAnimation;
    auto found = std::ranges::find(removeAnimationPerColour, matchCategory, &ColourClip::Colour);
    return found == removeAnimationPerColour.end() ? ClipRef() : found->Clip;
}

void TokenAnimSpawnInfo::Describe(Fields& fields) {
    fields("spawnAnimation", spawnAnimation);
    fields("audioEventNameSpawnedFromTransform", audioEventNameSpawnedFromTransform);
}

void CombineAnimationInformation::Describe(Fields& fields) {
    fields("CombineAnimationClip", CombineAnimationClip);
    fields("MovementCurve", MovementCurve);
    fields("Duration", Duration);
}

void TokenAnimOverrideBlockingDurationInfo::Describe(Fields& fields) {
    fields("overridePlaybackBlockingDuration", overridePlaybackBlockingDuration);
}

// The first override for this type of action wins over the given duration; later ones for the same
// type are not reached.
float BlockingDuration(const GridEntityView* view, const IGridViewAction& action, float duration) {
    if (auto* info = view ? view->Record<TokenAnimOverrideBlockingDurationInfo>() : nullptr)
        for (const TimeModelDurationOverride& each : info->overridePlaybackBlockingDuration)
            if (each.ViewActionType == action.GridViewActionType) return each.Duration;
    return duration;
}

float RemovalTime(const GridEntityView* view, const GridEntity& entity, const MappedTimeModel& timeModel) {
    using enum GridViewActionType;
    auto* schedule = view ? view->Record<TokenAnimRemovalTimingSchedulerInfo>() : nullptr;
    bool waitsForFalls = view && view->Record<TokenAnimForceFallBeforeRemoving>();
    // The set of action types is empty just when the view has TokenAnimForceFallBeforeRemoving. A
    // null schedule stands for a view without timing of its own.
    return timeModel.GetSynchronizedTime(
        entity.GridIndices, schedule ? &schedule->claimOrRemoveScheduleTiming : nullptr,
        waitsForFalls ? GridViewActionTypes{}
                      : GridViewActionTypes{SpawnEntity, FallWithGravity, GravitySyncNullAction});
}
