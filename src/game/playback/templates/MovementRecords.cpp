/*
 * Ties the fields of the movement records to the names that they have in the view table, and works
 * out from them which clip or picture a moving entity shows. The Describe methods only pair names
 * with fields. The reader in ViewRecords.cpp throws on a name that no pair mentions, so a string
 * changed here has to change in the table too. The clip lookups are const and keep no state; what
 * changes a view is Attach, which sets its mirroring, and UpdateTokenRenderers, which sets
 * pictures of its parts.
 */
#include "MovementRecords.h"

#include "game/playback/grid/GridEntityView.h"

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
    // Assigned in both cases, so a view that was mirrored before is turned back when the direction
    // no longer equals Right.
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
    // Rows are scroll counts, columns are delays. Six clips serve nine cases, so some pairs share
    // one: scrollCount 2 with delayCount 1 gives Wait1Spawn1Scroll1, the same clip as 1 with 1.
    const ClipRef clips[3][3] = {{Spawn1, Wait1Spawn1, Wait2Spawn1},
                                 {Spawn1Scroll1, Wait1Spawn1Scroll1, Wait1Spawn1Scroll1},
                                 {Spawn1Scroll2, Wait1Spawn1Scroll1, Wait2Spawn1}};
    // Both counts index the table directly, so this has to be settled before the lookup. A count
    // below 0 or above 2 gives an empty ClipRef, whose Length is 0.
    bool isKnown = scrollCount >= 0 && scrollCount < 3 && delayCount >= 0 && delayCount < 3;
    return isKnown ? clips[scrollCount][delayCount] : ClipRef();
}

ClipRef TokenAnimChainSpawnInfo::ScrollClip(int scrollCount, bool isBlocked) const {
    // Being blocked wins over any count. Scroll1 is also the answer for counts other than 2 and 3,
    // so 0 or 4 still gives a clip, unlike in SpawnClip.
    return isBlocked ? Blocked : scrollCount == 3 ? Scroll3 : scrollCount == 2 ? Scroll2 : Scroll1;
}

void TokenAnimSpreadInfo::Describe(Fields& fields) {
    fields("spreadFromLeftAnimation", spreadFromLeftAnimation);
    fields("spreadFromRightAnimation", spreadFromRightAnimation);
    fields("spreadFromTopAnimation", spreadFromTopAnimation);
    fields("spreadFromBottomAnimation", spreadFromBottomAnimation);
}

// The direction is the way the spread goes, while the clips are named after the side it comes
// from, so each case takes the opposite side: going Right plays spreadFromLeftAnimation. An empty
// optional equals none of the four and ends in an empty ClipRef.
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
    fields("initialPrefabParent", initialPrefabParent);
}

void TokenAnimSpawnOnBoardFromSpawnerInfo::Describe(Fields& fields) {
    fields("spawnAnimation", spawnAnimation);
    fields("travelAnimation", travelAnimation);
    fields("landingAnimation", landingAnimation);
    fields("travelTime", travelTime);
    fields("travelPositionCurve", travelPositionCurve);
}

void ShuffleCeremonyTokenTiming::Describe(Fields& fields) {
    fields("fixedDelayBeforeMove", fixedDelayBeforeMove);
    // TotalDuration counts this delay in full, so it is the longest that a token can take: 0.2
    // fixed, 0.3 random and 0.5 of moving make 1.0, even for a token that draws a short wait.
    fields("randomDelayBeforeMove", randomDelayBeforeMove);
    fields("moveDuration", moveDuration);
    fields("moveCurve", moveCurve);
    fields("tokenMovingAnimClip", tokenMovingAnimClip);
}

void ShuffleCeremonyController::Describe(Fields& fields) {
    fields("audioEventNameShuffleCeremony", audioEventNameShuffleCeremony);
    fields("introAnimation", introAnimation);
    fields("shuffleAnimation", shuffleAnimation);
    fields("outroAnimation", outroAnimation);
    // Both legs are nested objects with a Describe of their own; the timing type is no record and
    // cannot be named as one in the table.
    fields("tokenToShuffleTimings", tokenToShuffleTimings);
    fields("tokenToFinalPositionTimings", tokenToFinalPositionTimings);
    fields("waypointStart", waypointStart);
    fields("waypointEnd", waypointEnd);
    fields("targetStart", targetStart);
    fields("targetEnd", targetEnd);
    fields("animationMount", animationMount);
}

void ShuffleCeremonyAnimInfo::Describe(Fields& fields) {
    fields("viewBehindTokens", viewBehindTokens);
    // The order of these names matters: UpdateTokenRenderers deals the colours out along it,
    // beginning with the commonest.
    fields("tokenRenderers", tokenRenderers);
    fields("tokenSpritesPerCategory", tokenSpritesPerCategory);
}

// The colours take turns, and one that is used up drops out, until only one is left.
void ShuffleCeremonyAnimInfo::UpdateTokenRenderers(GridEntityView& view,
                                                   std::vector<std::pair<Name, int>> countPerCategory) const {
    // The counts are a copy of the caller's, so they can be used up here. Colours without tokens
    // must go first, because a count that starts at 0 would drop below it and never meet the test
    // for being used up.
    std::erase_if(countPerCategory, [](auto& each) { return each.second < 1; });
    if (countPerCategory.empty()) return;
    // Colours with equal counts keep the order in which the caller gave them.
    std::ranges::stable_sort(countPerCategory, std::greater(), &std::pair<Name, int>::second);
    std::size_t next = 0;
    for (const std::string& part : tokenRenderers) {
        auto& [category, count] = countPerCategory[next];
        auto sprite = tokenSpritesPerCategory.find(category.ToText());
        // A colour without a sprite leaves the part with the picture it had, but still uses up its
        // turn.
        if (sprite != tokenSpritesPerCategory.end()) view.SetPicture(part, sprite->second);
        // After an erase the following colour has moved into this place, so next stays. The last
        // colour is never erased and fills the remaining parts beyond its count, which keeps the
        // index valid: A with 3 and B with 1 over five parts give A, B, A, A, A.
        if (--count == 0 && countPerCategory.size() > 1)
            countPerCategory.erase(countPerCategory.begin() + std::ptrdiff_t(next));
        else
            ++next;
        if (next == countPerCategory.size()) next = 0;
    }
}
