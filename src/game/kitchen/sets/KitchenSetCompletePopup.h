#pragma once
#include "KitchenPicture.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"

// Celebrates a completed set.  From here the player sees the kitchen in it, and then the tasks of the next one.  The
// first set has brought three styles, so it leads to the list of sets.
class KitchenSetCompletePopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/KitchenCustomization_KitchenSetCompletePopup";
    static Ref<AbstractPopupController> Create(const std::string& themeId);  // set up, but not launched

    void Setup(const std::string& themeId);
    void InitWithSpoofData() override { Setup(KitchenCustomizationController::FtueSetId); }
    void Describe(Fields& fields) override;

private:
    struct ContentSettings {
        std::string HeaderLoc, InfoLoc, ButtonLoc;
        void Describe(Fields& fields);
    };
    bool IsFirstSet() const { return themeId == KitchenCustomizationController::FtueSetId; }
    std::string FindThemeName() const;
    void OnMainButtonPressed();
    void CloseAndGoBackToTasks();
    void OnClosed();

    Ref<KitchenCustomizationController> kitchen;
    std::string themeId;
    enum class Next { Nothing, Kitchen, Tasks } next = Next::Nothing;

    ContentSettings ftueVariant, standardVariant;
    Ref<Label> headerText, infoText, buttonText;
    Ref<KitchenPicture> bannerImage;
    Ref<SceneObject> otherStyles;  // of the first set
};
