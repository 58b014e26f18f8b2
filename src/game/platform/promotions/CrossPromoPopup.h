#pragma once
#include "CrossPromoService.h"
#include "engine/Template.h"
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"

// One promoted game: a press opens it, or its page in the store.
class CrossPromoBanner : public Component {
public:
    Event<const CrossPromo&> ActionButtonPressed;
    void Show(const CrossPromo& shown, const char* file);
    void Describe(Fields& fields) override;

private:
    void OnPressed() { ActionButtonPressed.Raise(promo); }

    CrossPromo promo;
    Ref<Image> bannerImage;
    Ref<Label> bannerTitle;
    Ref<SceneObject> PlayButton, DownloadButton;
};

// Other games: one large, and below it the others, those that the player lacks first.
class CrossPromoPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/CrossPromo/CrossPromoPopup";

    void Setup(CrossPromoService& promotions, const CrossPromo& main, const std::string& context);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void Add(CrossPromoBanner& banner, const CrossPromo& promo, const char* file);
    void OpenCrossPromo(const CrossPromo& promo);
    void Report();

    Ref<CrossPromoService> promotions;
    std::string context, outcome = "PopupClosed";
    std::vector<std::string> shownGames;
    Template<CrossPromoBanner> mainBannerPrefab, smallBannerPrefab;
    Ref<SceneObject> mainBanner, smallBanners;
    Ref<SceneObject> comingSoon;  // fills the gap beside an odd number of small banners
};
