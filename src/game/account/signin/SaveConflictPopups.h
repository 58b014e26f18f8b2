#pragma once
#include "engine/Screen.h"
#include "engine/TextEntry.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/widgets/AvatarView.h"
#include "packages/gamemanager/GMSocialService.h"

ENUM(RelinkingResult, Unknown, Cancelled, LocalStateChosen, RemoteStateChosen);
ENUM(ConfirmResult, Unknown, Confirmed, Cancelled);

// Shows whose save it is, and in a few numbers how far it has come.
class SaveGameSummaryDataDisplay : public Component {
public:
    void Setup(const std::vector<ItemInstance>& items, const Json& playerState, const Json& profile);
    void SetupRemote(const GetRelinkingPlayersResult& players);
    void SetupLocal(const GetRelinkingPlayersResult& players);
    void Describe(Fields& fields) override;

private:
    void ShowPlayer(const Json& profile);
    Ref<Label> furthestLevelText, coinsText, profileLevelText, playerName;
    Ref<AvatarView> face;
};

// The account belongs to another save: which of the two goes on?
class SignInAlternateSavePopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/SignInAlternateSavePopup";
    const std::shared_ptr<RelinkingResult> answer = std::make_shared<RelinkingResult>();

    SignInAlternateSavePopup() { AllowAutoClose = false; }
    void Setup(const GetRelinkingPlayersResult& players);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void Choose(RelinkingResult choice);
    void OnOtherSavePressed() { Choose(RelinkingResult::RemoteStateChosen); }
    void OnCurrentSavePressed() { Choose(RelinkingResult::LocalStateChosen); }
    Ref<SaveGameSummaryDataDisplay> otherSave, currentSave;
};

// What is not chosen is lost, so the player types a word.
class SignInAlternateConfirmPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/SignInAlternateConfirmPopup";
    const std::shared_ptr<ConfirmResult> answer = std::make_shared<ConfirmResult>();

    SignInAlternateConfirmPopup() { AllowAutoClose = false; }
    void Setup(const GetRelinkingPlayersResult& players, RelinkingResult choice);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void OnWordChanged(const std::string& word);
    void OnConfirmPressed();
    Ref<SaveGameSummaryDataDisplay> chosenSave;
    Ref<SceneObject> remoteTexts, localTexts;
    Ref<Button> confirmButton;
    Ref<Label> instruction;
};

// Shows a question and waits for its end.  Closed without an answer, it is left Unknown.
template<class Popup> auto AnswerOf(Ref<Popup> popup) -> Task<std::remove_cvref_t<decltype(*popup->answer)>> {
    auto answer = popup->answer;
    CurrentScene().PopupManager->OpenInPlaceOfCurrent(popup);
    while (popup) co_await NextFrame();
    co_return *answer;
}
