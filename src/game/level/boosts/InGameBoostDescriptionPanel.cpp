/*
 * Fills in the name, usage and picture of a boost and starts the clips of the panel. The clips
 * report back through the four operations, which set CurrentPanelState; the darken layer reads
 * that to time its hiding.
 */
#include "InGameBoostDescriptionPanel.h"

#include "engine/Widgets.h"
#include "game/match/MatchContent.h"

void InGameBoostDescriptionPanel::ShowPanel(const InGameBoostEntityData& boost, const std::string& picture) {
    // A "Hide" that is still waiting would otherwise close the panel again after this "Show".
    ResetTrigger("Hide");
    TriggerAnimation("Show");
    titleText->text = boost.name;
    descriptionText->text = boost.usageDescription;
    boostIcon->picture = picture;
}

void InGameBoostDescriptionPanel::HidePanel() {
    ResetTrigger("Show");
    TriggerAnimation("Hide");
}

void InGameBoostDescriptionPanel::Describe(Fields& fields) {
    using enum PanelState;
    using Panel = InGameBoostDescriptionPanel;
    AnimatedGameComponent::Describe(fields);
    fields("titleText", titleText).Required();
    fields("descriptionText", descriptionText).Required();
    fields("boostIcon", boostIcon).Required();
    // One template instance per state, because an operation is bound by name to a function without
    // arguments.
    fields.Operation("ChangeStateToHidden", &Panel::ChangeStateTo<Hidden>).Required();
    fields.Operation("ChangeStateToInProgressToShowing", &Panel::ChangeStateTo<InProgressToShowing>).Required();
    fields.Operation("ChangeStateToShowing", &Panel::ChangeStateTo<Showing>).Required();
    fields.Operation("ChangeStateToInProgressToHiding", &Panel::ChangeStateTo<InProgressToHiding>).Required();
}
