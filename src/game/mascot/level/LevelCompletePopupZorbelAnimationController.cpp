/*
 * Plays one randomly picked cheer as soon as the component starts, or the default animation if
 * none is listed; when it completes, the inherited queue handling takes over.
 */
#include "LevelCompletePopupZorbelAnimationController.h"

#include "game/framework/utilities/ListUtils.h"

void LevelCompletePopupZorbelAnimationController::Started() {
    RandomNumberProvider random;
    PlayAnimation({randomAnimations.empty() ? defaultAnimation : ListUtils::RandomElement(randomAnimations, random),
                   false, false, 0});
}

void LevelCompletePopupZorbelAnimationController::Describe(Fields& fields) {
    QueuedAnimations::Describe(fields);
    fields("randomAnimations", randomAnimations);
}
