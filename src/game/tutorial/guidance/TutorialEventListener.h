#pragma once
#include "engine/Scene.h"

// Tells a screen that a tutorial begins, and that it has ended:
//   <TutorialEventListener OnPlaying="hint.Hide" OnCompleted="hint.Show"/>
class TutorialEventListener : public Component {
public:
    Event<> OnPlaying, OnCompleted;

    void Enabled() override;
    void Disabled() override;
    void Describe(Fields& fields) override;

private:
    void RaiseOnPlaying(const std::string& tutorialID);
    void RaiseOnCompleted() { OnCompleted.Raise(); }
};
