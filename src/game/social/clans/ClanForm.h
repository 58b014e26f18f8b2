#pragma once
#include "engine/TextEntry.h"
#include "engine/Widgets.h"
#include "game/framework/widgets/HoldDownButton.h"
#include "game/social/TypedText.h"
#include "packages/gamemanager/ClanModels.h"

// The component of Frames/ClanForm: all that a leader decides about a clan, when it is founded and later.  A text
// counts once it has passed the check of typed texts; a child can't type one.
class ClanForm : public Component {
public:
    void Show(const ClanPostModel& clan);
    const ClanPostModel& Shown() const { return clan; }
    // Nothing while a typed text is refused; the player is told why.
    std::optional<ClanPostModel> Take();

    void Created() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void UpdateView();
    bool TakeText(TextEntry& entry, std::string ClanPostModel::* value, TypedText::Kind kind);
    bool TakeName() { return TakeText(*clanName, &ClanPostModel::name, TypedText::Kind::Name); }
    bool TakeDescription() {
        return TakeText(*clanDescription, &ClanPostModel::description, TypedText::Kind::Description);
    }
    Task<> TellRefusal(Ref<TextEntry> entry, TypedText::Kind kind);
    void RefuseIfBanned(TextEntry& entry);

    void OnRandomNameButtonPressed();
    void OnSelectBadgeButtonPressed();
    void OnSelectRegionButtonPressed();
    void OnSelectLanguageButtonPressed();
    void OnIncreaseLogoButtonPressed() { StepBadge(1); }
    void OnDecreaseLogoButtonPressed() { StepBadge(-1); }
    void OnToggleType(bool requiresApproval) { clan.requireApproval = requiresApproval; }
    void StepBadge(int by);
    void HoldLevel(int direction, bool isHeld);
    void StepLevel(int by);

    ClanPostModel clan;
    int levelDirection = 0;  // while a button is held
    float heldFor = 0, levelSteps = 0;
    bool isTellingRefusal = false;
    std::string refusedText;
    Ref<TextEntry> clanName, clanDescription;
    Ref<Image> clanBadge;
    Ref<Toggle> clanOnRequest;
    Ref<Label> clanLevel, clanRegion, clanLanguage;
    Ref<HoldDownButton> lowerLevel, raiseLevel;
};
