/*
 * Names the fields of the movement records for reading, and picks the clip that fits a case. The
 * strings in the Describe methods are the keys of the data; for the records that ReadViewRecord
 * makes, a key that isn't listed there is an error. Choosing a clip for chains and spreading
 * changes nothing in the record, and a case without a clip gives an empty ClipRef.
 */
#include "MovementRecords.h"

#include "GridEntityView.h"

void TokenAnimClaimFlyUpInfo::Describe(Fields& fields) {
    fields("preTravelAnimation", preTravelAnimation);
    fields("travelAnimation", travelAnimation);
    fields("shadowSpritePrefab", shadowSpritePrefab);
    fields("arrivalEffect", arrivalEffect);
    fields("createDuplicateForTravel", createDuplicateForTravel);
    fields("originalTokenAnimationWhenDuplicateIsUsed", originalTokenAnimationWhenDuplicateIsUsed);
    fields("audioEventName", audioEventName);
}

void RowTokenMovingViewController::Describe(Fields& fields) {
    fields("tokenMoveTime", tokenMoveTime);
    fields("durationToBlockBoardFor", durationToBlockBoardFor);
    fields("tokenMoveVelocityCurve", tokenMoveVelocityCurve);
    fields("selfMoveAnimClip", selfMoveAnimClip);
    fields("selfFailToMoveAnimClip", selfFailToMoveAnimClip);
    fields("teleportAppearTokenAnim", teleportAppearTokenAnim);
    fields("teleportDisappearTokenAnim", teleportDisappearTokenAnim);
    fields("selfTileStaticEffectOverlay", selfTileStaticEffectOverlay);
    fields("selfTileMovingEffectOverlay", selfTileMovingEffectOverlay);
    fields("tileStaticEffectOverlay", tileStaticEffectOverlay);
    fields("tileMovingEffectOverlay", tileMovingEffectOverlay);
}

void RowTokenMovingViewController::Attach(GridEntityView& view, const GridEntity& entity,
                                          const GridEntityModel& model) const {
    // Assigned for either outcome: any direction but Right leaves the view unmirrored.
    view.isMirrored = model.TryGetProperty(Property::Direction, entity) == Direction::Right;
}

void TokenAnimChainSpawnInfo::Describe(Fields& fields) {
    fields("Blocked", Blocked);
    fields("Scroll1", Scroll1);
    fields("Scroll2", Scroll2);
    fields("Scroll3", Scroll3);
    fields("Spawn1", Spawn1);
    fields("Spawn1Scroll1", Spawn1Scroll1);
    fields("Spawn1Scroll2", Spawn1Scroll2);
    fields("Wait1Spawn1", Wait1Spawn1);
    fields("Wait1Spawn1Scroll1", Wait1Spawn1Scroll1);
    fields("Wait2Spawn1", Wait2Spawn1);
}

ClipRef TokenAnimChainSpawnInfo::SpawnClip(int scrollCount, int delayCount) const {
    // Rows are the scroll count, columns the delay. Pairs without a clip of their own borrow
    // another: SpawnClip(1, 2) and SpawnClip(2, 1) both give Wait1Spawn1Scroll1, and SpawnClip(2,
    // 2) gives Wait2Spawn1.
    const ClipRef clips[3][3] = {{Spawn1, Wait1Spawn1, Wait2Spawn1},
                                 {Spawn1Scroll1, Wait1Spawn1Scroll1, Wait1Spawn1Scroll1},
                                 {Spawn1Scroll2, Wait1Spawn1Scroll1, Wait2Spawn1}};
    // Both counts must be 0 to 2 before they index the table; anything else gives an empty clip.
    bool isKnown = scrollCount >= 0 && scrollCount < 3 && delayCount >= 0 && delayCount < 3;
    return isKnown ? clips[scrollCount][delayCount] : ClipRef();
}

// Being blocked outweighs the count. Counts other than 2 and 3, 0 among them, get Scroll1.
ClipRef TokenAnimChainSpawnInfo::ScrollClip(int scrollCount, bool isBlocked) const {
    return isBlocked ? Blocked : scrollCount == 3 ? Scroll3 : scrollCount == 2 ? Scroll2 : Scroll1;
}

void TokenAnimSpreadInfo::Describe(Fields& fields) {
    fields("spreadFromLeftAnimation", spreadFromLeftAnimation);
    fields("spreadFromRightAnimation", spreadFromRightAnimation);
    fields("spreadFromTopAnimation", spreadFromTopAnimation);
    fields("spreadFromBottomAnimation", spreadFromBottomAnimation);
}

// The direction is where the spread is heading, while the clips are named for where it comes from,
// so they are opposites: Right takes the clip from the left, Up the one from the bottom. Without a
// direction there is no clip.
ClipRef TokenAnimSpreadInfo::GetSpreadingAnimation(std::optional<Direction> direction) const {
    if (direction == Direction::Right) return spreadFromLeftAnimation;
    if (direction == Direction::Up) return spreadFromBottomAnimation;
    if (direction == Direction::Left) return spreadFromRightAnimation;
    if (direction == Direction::Down) return spreadFromTopAnimation;
    return {};
}

void TokenAnimBoardTokenSpawnerActivateInfo::Describe(Fields& fields) {
    fields("activateAnimation", activateAnimation);
    fields("helperPrefabToSpawn", helperPrefabToSpawn);
}

void TokenAnimSpawnOnBoardFromSpawnerInfo::Describe(Fields& fields) {
    fields("spawnAnimation", spawnAnimation);
    fields("travelAnimation", travelAnimation);
    fields("landingAnimation", landingAnimation);
    fields("travelTime", travelTime);
    fields("travelPositionCurve", travelPositionCurve);
}
