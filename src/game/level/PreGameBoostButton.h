#pragma once
#include "BoostButton.h"

struct PreGameBoostEntityData;

// A boost to take into the next level.  The choice stands in the level's configuration.
class PreGameBoostButton : public BoostButton {
public:
    void OnPressed();
    void Started() override;
    void Describe(Fields& fields) override;

private:
    void Select() override { SetSelected(true); }
    void SetSelected(bool isSelected);

    const PreGameBoostEntityData* boost = nullptr;
};
