#pragma once
#include "engine/Widgets.h"

// Invites the player to link an account, below the popups of a level.  It is only there while there is something to do.
class SignInPanel : public Component {
public:
    void Started() override { SetUpButtons(); }
    void Describe(Fields& fields) override;

private:
    void SetUpButtons();
    void OnConnectPressed();
    std::string analyticsContext;
    Ref<SceneObject> panel;
};
