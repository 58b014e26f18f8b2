#pragma once
#include "ToastViewFactory.h"
#include "game/match/LevelData.h"

// Ends a test run of a level, which has no popups: says what it has run out of.
struct GameLostToastMessage {
    SceneObject& levelInterface;
    ToastViewFactory::LossToastSettings settings;
    const ToastViewFactory& toasts;

    void StartToast(LossConditionType lossCondition) const {
        if (lossCondition == LossConditionType::TimeLimit)
            toasts.LaunchOutOfTime(levelInterface, settings);
        else
            toasts.LaunchOutOfMoves(levelInterface, settings);
    }
};
