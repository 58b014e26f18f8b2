#pragma once
// The two small components of the player's portrait.
#include "engine/Widgets.h"

class EditProfileButton : public Component {
public:
    void Describe(Fields& fields) override {
        fields.Operation("OnEditProfileButtonPressed", &EditProfileButton::OnEditProfileButtonPressed).Required();
    }

private:
    void OnEditProfileButtonPressed();
};

// The badge that counts the player's unseen avatars, or shows an exclamation mark for them.
class UnseenAvatarView : public Component {
public:
    void Started() override;
    void Describe(Fields& fields) override;

private:
    void UpdateView();
    Ref<SceneObject> viewRoot;
    Ref<Label> unseenCountLabel;
    bool useExclamation = false;
};
