#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"

class GdprService;

// The first words to a new player.  The way on is to accept the terms.
class TermsOfServicePopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/TermsOfServicePopup";

    void Setup(Ref<GdprService> gdpr, const std::string& downloadSize);  // that is still to come, if any
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;
    void OnAccept();

private:
    void OnTermsPress();
    void OnPolicyPress();

    Ref<GdprService> gdpr;
    Ref<Label> downloadSizeText;
    int timesTermsWereOpened = 0;
};
