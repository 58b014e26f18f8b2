#pragma once
#include "game/framework/signals/IUserPropertyProvider.h"

class ContentEngineService;
class HapticFeedbackService;
class IMuteSwitches;
class ThemeManager;
class UpdateController;

// The device, what is switched on there, and the experiments that the player is in.
class DeviceUserProperties : public IUserPropertyProvider {
public:
    DeviceUserProperties(const UpdateController& pump, const IMuteSwitches& sounds,
                         const HapticFeedbackService& haptics, const ContentEngineService& content,
                         const ThemeManager& themes);
    Json GetUserProperties() const override;

private:
    const UpdateController& pump;
    const IMuteSwitches& sounds;
    const HapticFeedbackService& haptics;
    const ContentEngineService& content;
    const ThemeManager& themes;
    const Json device;  // is asked for once
};
