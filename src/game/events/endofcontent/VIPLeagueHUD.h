#pragma once
#include "game/framework/progress/RadialProgressBar.h"
#include "game/framework/time/TimerLabel.h"

class EndOfContentEvent;

// The medallion of the Chef League.  Its ring fills with trophies up to the next hamper, which a tap then opens;
// otherwise it leads to the table.
class VIPLeagueHUD : public Component {
public:
    void Setup();  // also when home takes on the theme of the league, or loses it

    std::optional<int> TryGetWonTrophies();  // of the last level
    Ref<SceneObject> VfxTarget() const { return &ring->Object(); }
    void ShowWonTrophies();           // moves the ring on, at most to the next hamper
    void ShowConnectionStatePopup();  // as a tap, once the login is over

    void Created() override { Setup(); }
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void OnPressed();
    void OpenHamper(int rewardId);

    Ref<EndOfContentEvent> event;  // while the player is in it
    Ref<TimerLabel> timeLabel;
    Ref<Label> positionLabel;
    Ref<SceneObject> countdownRoot, openButton;
    Ref<RadialProgressBar> ring;
};
