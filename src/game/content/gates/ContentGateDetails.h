#pragma once
#include "engine/Widgets.h"

struct AggregateAvailabilityStatus;

// Which packs have failed, for support: the player presses the hidden buttons one after another, without a pause.
// Testers have buttons for it, and for the page of all downloads.
class ContentGateDetails : public Component {
public:
    static constexpr auto path = "Prefabs/Debug/ContentGateDetails";
    void SetStatus(const AggregateAvailabilityStatus& status);

    void Created() override;

    void Describe(Fields& fields) override;

private:
    void SetErrorDetailActive(bool isActive) { ErrorDetailDisplay->SetActive(isActive); }
    void OnErrorDetailSecretButtonPressed(int button);  // counted from 0
    void OnDebugButtonPressed();
    Ref<SceneObject> ErrorDetailDisplay, testersButtons;
    Ref<Label> ErrorDetailMessage;
    int secretButtonsPressed = 0;  // so far, in their order
    double lastPress = 0;
};
