#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"

ENUM(RateUsPopupState, Initial, Secondary);
ENUM(RateUsAnswer, Thumbs_Up, Thumbs_Down, Later, Contact_Us, Close);  // analytics send these names

// Asks whether the player likes the game.  Its second face, after a thumbs down, offers to talk.
class RateUsPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/RateUsPopup";
    Event<RateUsAnswer> Answered;  // once, as it begins to close

    void Setup(RateUsPopupState state);
    void InitWithSpoofData() override { Setup(RateUsPopupState::Initial); }
    void Describe(Fields& fields) override;

private:
    template<RateUsAnswer answer> void Answer() {
        if (IsClosing()) return;
        Close(false);
        Answered.Raise(answer);
    }

    Ref<Label> headerText, descriptionText;
    std::string initialHeaderKey, initialDescriptionKey, secondaryHeaderKey, secondaryDescriptionKey;
    std::vector<Ref<SceneObject>> initialObjects, secondaryObjects;
};
