#pragma once
#include "DebugMenuPage.h"

class Label;
class TimeService;
class Toggle;

// Shows the game's clock, pushes it forward and makes it run faster.
class TimeServicePage : public DebugMenuPage {
public:
    void AddOffset(std::int64_t seconds);
    void ClearOffset();
    void UpdateMultiplierFactor(int amount);
    void ClearMultiplier();

    void Started() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void OnSaveModeChanged(bool isSaved);
    Ref<TimeService> timeService;
    Ref<Label> clock, currentOffset, timeMultiplier;
    Ref<Toggle> saveMode;  // whether the offsets outlast the session
};
