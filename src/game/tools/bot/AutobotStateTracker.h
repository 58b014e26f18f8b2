#pragma once
#include "engine/Widgets.h"

// A small panel above every scene that tells how far the bot is.  It destroys itself when the bot has stopped.
class AutobotStateTracker : public Component {
public:
    static constexpr auto path = "Prefabs/Debug/AutobotStateTracker";

    void LateUpdate(float) override;
    void Describe(Fields& fields) override;

private:
    Ref<Label> settingsLabel, levelProgressLabel, iterationProgressLabel, currentMoveInfoLabel;
};
