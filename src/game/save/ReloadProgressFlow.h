#pragma once
#include "base/Base.h"

// After a merge that the screens do not show yet: tells the player, and takes them home.
class ReloadProgressFlow : public Tracked {
public:
    using ReloadData = std::function<Task<>()>;  // runs behind the loading screen
    explicit ReloadProgressFlow(ReloadData reloadData) : reloadData(std::move(reloadData)) {}

    void Start();                                                    // nothing while it is running
    std::function<bool()> isTutorialPlaying = [] { return false; };  // the popup waits for its end

private:
    Task<> Run();
    Routine TellPlayer();

    const ReloadData reloadData;
    Task<> running;
    bool isDismissed = false;
};
