#pragma once
#include "engine/Widgets.h"

// The component of Frames/Avatar: a player's face and level.
class AvatarView : public Component {
public:
    Ref<Image> face;  // a downloaded portrait goes into its `sprite`

    void Show(const std::string& picture, int level = 0);  // level 0 has no badge
    void SetCrowned(bool isCrowned) { crown->SetActive(isCrowned); }

    void Created() override { ShowLevel(); }
    void Describe(Fields& fields) override;

private:
    void ShowLevel();

    int level = 0;
    Ref<SceneObject> crown, badge;
    Ref<Label> levelText;
};
