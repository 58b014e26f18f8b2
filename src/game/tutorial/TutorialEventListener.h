#pragma once
#include "engine/Scene.h"

// Tells other parts of a screen when a tutorial begins and ends:
//     <Object TutorialEventListener.OnPlaying="badge.Hide" TutorialEventListener.OnCompleted="badge.Show"/>
class TutorialEventListener : public Component {
public:
    void Enabled() override;
    void Disabled() override;
    void Describe(Fields& fields) override {
        fields("OnPlaying", OnPlaying);
        fields("OnCompleted", OnCompleted);
    }

private:
    void RaiseOnPlaying() { OnPlaying.Raise(); }
    void RaiseOnComplete() { OnCompleted.Raise(); }
    Event<> OnPlaying, OnCompleted;
};
