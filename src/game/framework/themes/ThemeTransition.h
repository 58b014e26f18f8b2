#pragma once
#include "game/framework/effects/CurtainsController.h"

// The curtain that closes when its theme comes or goes, so that the look of the screen changes behind it.
class ThemeTransition : public CurtainsController {
public:
    std::string themeId;
    bool OutOverridesIn = false;  // when its theme goes, it is this curtain that closes, not that of the next theme

    // A second change while it is closing starts anew, and only the newer one is applied.
    void ChangeTheme(std::function<void()> apply);

    void Created() override;
    void Disabled() override;
    void Describe(Fields& fields) override;

private:
    void ApplyTheme();
    std::function<void()> apply;
};
