#pragma once
#include "base/Base.h"

struct UISettingsModel {
    static constexpr auto key = "qj.ui-settings-model.v1";
    bool coinBalanceHighlightActive = false;  // popups that sell for coins show how many the player has
    void Describe(Fields& fields) { fields("coinBalanceHighlightActive", coinBalanceHighlightActive); }
};
