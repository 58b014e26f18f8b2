#pragma once

// The win streak's add-on to the play button, as the home screen moves it on.
class IWinStreakButtonAddon {
public:
    virtual ~IWinStreakButtonAddon() = default;
    virtual void UpdateToCurrentState() = 0;
};
