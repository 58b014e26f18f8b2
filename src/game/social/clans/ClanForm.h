#pragma once
#include "engine/Widgets.h"
#include "game/framework/widgets/NumberPicker.h"
#include "game/social/TypedEntry.h"
#include "packages/gamemanager/ClanModels.h"

// The component of Frames/ClanForm: all that a leader decides about a clan, when it is founded and later.  A text
// counts once it has passed the check of typed texts; a child can't type one.
class ClanForm : public Component {
public:
    void Show(const ClanPostModel& clan);
    ClanPostModel Shown() const;
    // Nothing while a typed text is refused; the player is told why.
    std::optional<ClanPostModel> Take();

    void Describe(Fields& fields) override;

private:
    void UpdateView();
    void OnRandomNameButtonPressed();
    void OnSelectBadgeButtonPressed();
    void OnSelectRegionButtonPressed();
    void OnSelectLanguageButtonPressed();
    void OnIncreaseLogoButtonPressed() { StepBadge(1); }
    void OnDecreaseLogoButtonPressed() { StepBadge(-1); }
    void OnToggleType(bool requiresApproval) { clan.requireApproval = requiresApproval; }
    void StepBadge(int by);

    ClanPostModel clan;
    TypedEntry name, description;
    Ref<TextEntry> clanName, clanDescription;
    Ref<Image> clanBadge;
    Ref<Toggle> clanOnRequest;
    Ref<NumberPicker> clanLevel;
    Ref<Label> clanRegion, clanLanguage;
};
