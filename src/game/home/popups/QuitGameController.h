#pragma once
#include "game/framework/popups/EscapeSystem.h"

// The last action of the back key: it asks whether to quit, unless the main menu is busy or the scene is changing.
class QuitGameController : public IEscapeAction, public Tracked {
public:
    int Priority() const override { return 255; }
    bool CanExecute() const override;
    void Execute() override;  // asks in any case, above the popup that is showing
};
