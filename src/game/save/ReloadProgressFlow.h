#pragma once
#include "game/framework/scenes/TransitionService.h"

// After a merge that the screens do not show yet: tells the player, and takes them home.
class ReloadProgressFlow : public Tracked {
public:
    using ReloadData = std::function<Task<>()>;                           // runs behind the loading screen
    using ChangeScene = std::function<bool(SceneTransition transition)>;  // false: not now
    ReloadProgressFlow(ReloadData reloadData, ChangeScene changeScene)
        : reloadData(std::move(reloadData)),
          changeScene(std::move(changeScene)) {}

    void Start();                                            // nothing while it is running
    Task<> GoHome();                                         // the same without a word
    std::function<bool()> isPlaying = [] { return false; };  // a level or a lesson: the popup waits for its end

private:
    Task<> Run();
    Routine TellPlayer();

    const ReloadData reloadData;
    const ChangeScene changeScene;
    Task<> running;
    bool isDismissed = false;
};
