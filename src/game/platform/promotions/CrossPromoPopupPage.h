#pragma once
#include "CrossPromoService.h"
#include "engine/Widgets.h"

// One promoted game on a page of its own, or what takes its place while there is none.
class CrossPromoPopupPage : public Component {
public:
    static constexpr auto path = "Prefabs/UI/CrossPromo/CrossPromoPopupPage";
    struct FallbackCrossPromo {
        std::string TitleKey, ButtonKey;
        std::function<void()> OnButtonPress;
    };

    void SetupPage(CrossPromoService& promotions, const CrossPromo& promo, const std::string& context);
    void SetupFallbackPage(const FallbackCrossPromo& fallback);
    void CrossPromoShown();  // the player sees it from now on
    std::string ShownId() const { return promo ? promo->Id : ""; }
    void Describe(Fields& fields) override;

private:
    void OnActionButtonPressed();

    Ref<CrossPromoService> promotions;
    std::optional<CrossPromo> promo;
    std::string context;
    std::function<void()> fallbackAction;
    Ref<Label> title, actionText;
    Ref<Image> banner;
};
