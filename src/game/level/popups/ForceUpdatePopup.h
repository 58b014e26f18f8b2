#pragma once
#include "game/framework/popups/AbstractPopupController.h"

// This version is too old to play: there is only the way to the store, or out.
class ForceUpdatePopup : public AbstractPopupController {
public:
    void Escape() override;
    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override;

private:
    void UpdateButtonCallback();
};
