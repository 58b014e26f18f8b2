#include "MovementRecords.h"

void TokenAnimClaimFlyUpInfo::Describe(Fields& fields) {
    fields("preTravelAnimation", preTravelAnimation);
    fields("travelAnimation", travelAnimation);
    fields("shadowSpritePrefab", shadowSpritePrefab);
    fields("createDuplicateForTravel", createDuplicateForTravel);
    fields("originalTokenAnimationWhenDuplicateIsUsed", originalTokenAnimationWhenDuplicateIsUsed);
    fields("audioEventName", audioEventName);
}
