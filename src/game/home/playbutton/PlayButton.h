#pragma once
#include "PlayButtonLabel.h"

// The home page's play button, on a panel whose clips the first-time script and the mini-games play.
class PlayButton : public Component {
public:
    ::Button& Button() const { return *button; }
    ::PlayButtonLabel& PlayButtonLabel() const { return *playButtonText; }
    Animator& PlayButtonRootPanelAnimator() const { return *playButtonRootPanelAnimator; }

    // For tutorials, which press the button for the player.
    void TriggerButtonSelected() { playButtonRootPanelAnimator->SetTrigger(playButtonSelectedTrigger); }
    void TriggerButtonPressed();

    void Describe(Fields& fields) override;

private:
    Ref<::Button> button;
    Ref<::PlayButtonLabel> playButtonText;
    Ref<Animator> playButtonRootPanelAnimator;
    std::string playButtonPressedAnimation = "Pressed", playButtonSelectedTrigger = "Selected";
};

// Marks the place to which the welcome-back gift flies.
class HomeTabPlayButtonGiftMarker : public Component {};
