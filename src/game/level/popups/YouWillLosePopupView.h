#pragma once
#include "PlayOnPopup.h"

class RewardRow;

// One of the faces of the popup.
struct YouWillLosePopupState : Component {
    std::string titleTextLocKey;
    std::vector<Ref<SceneObject>> objectsToTurnOn, objectsToTurnOff;
    void Describe(Fields& fields) override;
};

// Reminds the player of what is at stake: with an offer after the last move, without one in a level that still runs.
class YouWillLosePopupView : public PlayOnPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/YouWillLosePopup";
    Event<> OnQuitLevelCallback;  // of a level that still runs

    void Setup(const Offer& offer, bool costsLife);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void LayOutItems(const WinLoseItems& items);
    void QuitLevel();

    Ref<Label> titleText, messageText, quitLevelButtonText;
    std::string quitLevelButtonRegularLoc, quitLevelButtonInfiniteLivesLoc;
    Ref<YouWillLosePopupState> youWillLosePopupState, areYouSurePopupState, runOutOfMovesState;
    Ref<SceneObject> itemsToLose;
    std::vector<Ref<RewardRow>> bigPanelItemToLoseGroupRoots;
};
