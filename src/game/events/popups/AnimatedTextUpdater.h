#pragma once
#include "engine/Animator.h"
#include "engine/Widgets.h"

// Changes a text in the middle of an animation: its animator's trigger "Update" plays that, and calls OnUpdateText.
class AnimatedTextUpdater : public Component {
public:
    std::string TextToUpdateTo;
    void PlayAnimation() { animator->SetTrigger("Update"); }
    void Created() override { animator = Object().Get<Animator>(); }
    void Describe(Fields& fields) override {
        fields("text", text).Required();
        fields.Operation("OnUpdateText", &AnimatedTextUpdater::OnUpdateText).Required();
    }

private:
    void OnUpdateText() { text->text = TextToUpdateTo; }
    Ref<Label> text;
    Ref<Animator> animator;
};
