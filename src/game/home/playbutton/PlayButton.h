#pragma once
#include "EagerButton.h"
#include "PlayButtonLabel.h"

// The home page's play button, on a panel whose clips the first-time script and the mini-games play.
class PlayButton : public Component {
public:
    EagerButton& Button() const { return *button; }
    ::PlayButtonLabel& PlayButtonLabel() const { return *playButtonText; }
    Animator& PlayButtonRootPanelAnimator() const { return *playButtonRootPanelAnimator; }

    void Describe(Fields& fields) override;

private:
    Ref<EagerButton> button;
    Ref<::PlayButtonLabel> playButtonText;
    Ref<Animator> playButtonRootPanelAnimator;
};
