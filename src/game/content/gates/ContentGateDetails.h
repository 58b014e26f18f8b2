#pragma once
#include "engine/Widgets.h"

struct AggregateAvailabilityStatus;

// What testers see of a content gate in addition: which packs have failed, and the way to the page of all downloads.
class ContentGateDetails : public Component {
public:
    static constexpr auto path = "Prefabs/Debug/ContentGateDetails";
    void SetStatus(const AggregateAvailabilityStatus& status);

    void Describe(Fields& fields) override;

private:
    void SetErrorDetailActive(bool isActive) { ErrorDetailDisplay->SetActive(isActive); }
    void OnDebugButtonPressed();
    Ref<SceneObject> ErrorDetailDisplay;
    Ref<Label> ErrorDetailMessage;
};
