#pragma once
#include "game/framework/effects/AnimatedGameComponent.h"

class Image;
class Label;
struct InGameBoostEntityData;

// Says what the chosen boost does.  Its clips "Show" and "Hide" tell it how far they are.
class InGameBoostDescriptionPanel : public AnimatedGameComponent {
public:
    enum class PanelState { Hidden, InProgressToShowing, Showing, InProgressToHiding };
    PanelState CurrentPanelState = PanelState::Hidden;

    void ShowPanel(const InGameBoostEntityData& boost, const std::string& picture);
    void HidePanel();
    void Describe(Fields& fields) override;

private:
    template<PanelState state> void ChangeStateTo() { CurrentPanelState = state; }
    Ref<Label> titleText, descriptionText;
    Ref<Image> boostIcon;
};
