/*
 * Starts the label's change and then waits, frame by frame, until it reports completion or the
 * label is gone or inactive.
 */
#include "PlayButtonLabelChangeFlow.h"

#include "PlayButtonLabel.h"
#include "game/level/LevelServices.h"

Routine PlayButtonLabelChangeFlow::Run() {
    if (!label) co_return;
    // Shared with the callback, which the label may still hold after this routine has ended.
    auto hasChanged = std::make_shared<bool>(false);
    auto onComplete = [hasChanged] { *hasChanged = true; };
    Ref<IMiniGames> miniGames = LevelServices::Current().miniGames;
    if (miniGames && miniGames->AvailableMiniGame())
        label->ChangeToMiniGame(onComplete);
    else
        label->ChangeToLevelIndex(onComplete);
    while (!*hasChanged && label && label->IsActive()) co_await NextFrame();
}
