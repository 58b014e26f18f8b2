#pragma once
#include "PlayButtonLabel.h"

// The home page's play button, on a panel whose clips the first-time script and the mini-games play.
class PlayButton : public Component {
public:
    ::Button& Button() const { return *button; }
    ::PlayButtonLabel& PlayButtonLabel() const { return *playButtonText; }
    Animator& PlayButtonRootPanelAnimator() const { return *playButtonRootPanelAnimator; }

    void Describe(Fields& fields) override;

private:
    Ref<::Button> button;
    Ref<::PlayButtonLabel> playButtonText;
    Ref<Animator> playButtonRootPanelAnimator;
};
