#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"

// Where a link ends that cannot show its feature now.  Each feature has its own screen for it.
class GenericDeeplinkLandingPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/DeepLinks/GenericDeeplinkLandingPopup",
                          GiveawayPopupPath = "Prefabs/UI/Popups/DeepLinks/DeeplinkLandingGiveawayPopup",
                          GMCEventPopupPath = "Prefabs/UI/Popups/DeepLinks/DeeplinkLandingGMCEventPopup",
                          GMCEventTallHeraldPopupPath =
                              "Prefabs/UI/Popups/DeepLinks/DeeplinkLandingGMCEventTallHeraldPopup",
                          NewLevelsPopupPath = "Prefabs/UI/Popups/DeepLinks/DeeplinkLandingNewLevelsPopup",
                          ProductPlacementPopupPath =
                              "Prefabs/UI/Popups/DeepLinks/DeeplinkLandingProductPlacementPopup",
                          RecipeChallengePopupPath = "Prefabs/UI/Popups/DeepLinks/DeeplinkLandingRecipeChallengePopup",
                          SalePopupPath = "Prefabs/UI/Popups/DeepLinks/DeeplinkLandingSalePopup";

    std::function<void()> closeAction;                                      // just before it closes
    void Setup(const std::string& title, const std::string& description) {  // keys, or texts that are localised
        titleText->text = title;
        titleText->Object().Parent()->SetActive(!title.empty());  // some events have no name of their own
        descriptionText->text = description;
    }
    void ShowBanner(const std::string& picture) {  // of an event, in place of the screen's own picture
        herald->SetActive(picture.empty());
        banner->Object().SetActive(!picture.empty());
        banner->picture = picture;
    }
    void InitWithSpoofData() override { Setup(titleText->text, "Info[InAppEvents_LandingPageIssue_Inactive]"); }
    void OnCloseButtonPressed() override {
        if (!IsClosing() && closeAction) closeAction();
        AbstractPopupController::OnCloseButtonPressed();
    }
    void Describe(Fields& fields) override {
        AbstractPopupController::Describe(fields);
        fields("titleText", titleText).Required();
        fields("descriptionText", descriptionText).Required();
        fields("herald", herald).Required();
        fields("banner", banner).Required();
    }

private:
    Ref<Label> titleText, descriptionText;
    Ref<SceneObject> herald;
    Ref<Image> banner;
};
