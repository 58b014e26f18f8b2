#pragma once
#include "engine/Animator.h"
#include "engine/Widgets.h"

// A button of the tab bar.  That of the open page stands out of the bar.
class TabBarIconView : public Component {
public:
    Event<> ButtonDelegate;

    void Show(const std::string& picture, const std::string& captionKey);
    void SetKeys(const std::string& ofButton, const std::string& ofPicture);
    void ShowBadge(const std::string& text);  // "" hides it
    void Activate(bool isActive) { animator->SetBool("Active", isActive); }

    void Created() override;
    void Describe(Fields& fields) override;

private:
    void ScrollToTab() { ButtonDelegate.Raise(); }

    std::vector<Ref<Image>> sprites;
    std::vector<Ref<Label>> captions;
    Ref<Animator> animator;
    Ref<SceneObject> button, MaskObjectIdentifierParent, ValueObj;
    Ref<Label> ValueText;
};
