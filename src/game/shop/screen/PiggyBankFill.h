#pragma once
#include "engine/Widgets.h"
#include "game/framework/time/TimerLabel.h"
#include "game/shop/catalogue/IPiggyBank.h"

// How full the piggy bank is, and how long it is for sale: a part of every screen that sells it.
class PiggyBankFill {
public:
    void Show(Ref<IPiggyBank> bank);
    void Describe(Fields& fields);

private:
    Ref<Image> progress;
    Ref<Label> progressText;
    Ref<SceneObject> timer;
    Ref<AnimatedTimerLabel> timeLeft;
};
