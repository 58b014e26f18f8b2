#pragma once
#include "engine/Widgets.h"
#include "game/content/needs/ContentDependency.h"
#include "game/content/packs/CASK.h"
#include "game/kitchen/customization/KitchenCustomizationSO.h"
#include "game/save/models/kitchen/KitchenCustomizationModel.h"

class Animator;
class CustomizationOptionDownloadingIndicator;

// A card of the drawer: one look of one slot, with its picture, and a padlock until the player has it.  A look whose
// pictures have not arrived shows how far they are, and cannot be tried before.
class CustomizationOptionItem : public Component {
public:
    Event<> pressed;  // a look that the player may try, or stop trying
    Event<> arrived;  // it was waited for at the gate

    void InitializeItem(const KitchenCustomizationOptionSO& option, CustomizationOptionState state,
                        const std::string& caption);
    const KitchenCustomizationOptionSO& Option() const { return *option; }
    bool IsLocked() const { return state == CustomizationOptionState::Locked; }
    void ShowState(bool isTried, bool isApplied);  // applied: the kitchen has it, whatever is tried
    void ReleasePadlock();                         // of a new look, once the drawer has come to rest
    void ShowAlreadyAppliedInfo() { ShowInfo("Info[Kitchen_LookApplied]"); }

    void Created() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    enum class Availability { Progressing, Available, Error };

    void AddContentDependency();
    void UpdateAvailabilityStatus();
    bool HasPicture() const;
    void AskForContent(float priority);
    void ShowDLCPopup();
    void OnPressed();
    void ShowInfo(const std::string& text);
    Routine ShowNewLabel();

    const KitchenCustomizationOptionSO* option = nullptr;
    CustomizationOptionState state = CustomizationOptionState::Locked;
    std::string theme, key;
    std::unique_ptr<CASK> cask;
    std::optional<VirtualContentDependency> need;
    Availability availability = Availability::Progressing;
    bool isApplied = false;

    Ref<Image> thumbnail, card, seasonIcon;
    Ref<Label> caption;
    Ref<SceneObject> selectedMark, appliedMark, redLabel, goldLabel, newGlow, lockedImage;
    Ref<Animator> padlock, info;
    Ref<Label> infoLabel;
    Ref<CustomizationOptionDownloadingIndicator> downloadIndicator;
    std::map<CustomizationSeasonsEnum, std::string> SeasonIconsArray;  // pictures
};
