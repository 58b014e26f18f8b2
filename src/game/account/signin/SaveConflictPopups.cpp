/*
 * Puts two saves before the player when an account belongs to another one, and makes him type a
 * word to confirm a choice. Both popups show a save through SaveGameSummaryDataDisplay, which
 * draws level, coins, experience level and name out of state, inventory and profile. Each popup
 * writes its answer into a shared value before it closes. AnswerOf keeps hold of that value and
 * reads it once the popup is gone, so the writing must come first.
 */
#include "SaveConflictPopups.h"

#include "base/Collation.h"
#include "game/account/AccountServices.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/save/document/SaveDataObj.h"
#include "game/save/document/SerializationService.h"
#include "game/save/models/MatchTwoLevelsProgressModel.h"
#include "game/save/models/economy/MetaProgressModel.h"
#include "game/save/models/social/ServerPlayerProfile.h"

// Used for the instruction and for the comparison, so that the player is asked for the same word
// he is checked against.
static constexpr auto confirmationWordKey = "Info[Save_ConfirmationWord]";

// ---- A save in a few numbers ----

// A save from before there were profiles has none.
void SaveGameSummaryDataDisplay::ShowPlayer(const Json& json) {
    ServerPlayerProfile profile;
    // Anything but an object leaves the profile at its defaults. Reading may fail halfway, so the
    // catch resets all of it rather than keep the fields read so far.
    try {
        if (json.is_object()) FromJson(json, profile);
    } catch (const DataError&) { profile = {}; }
    Ref<IRewardAvatars> avatars = RewardServices::Current().avatars;
    // The parent of the face is hidden, not the face alone, when there is no avatar service or no
    // name.
    face->Object().Parent()->SetActive(avatars && !profile.displayName.empty());
    if (avatars) face->Show(avatars->PictureOfAvatar(profile.icon));
    playerName->text = profile.displayName;
}

void SaveGameSummaryDataDisplay::Setup(const std::vector<ItemInstance>& items, const Json& playerState,
                                       const Json& profile) {
    ShowPlayer(profile);
    const ModelSet models = SerializationService::ConvertFromSaveModels(SaveDataObj::FromJson(playerState).Data);
    // Either model may be missing from a save. The pointers are then null, and the lines below put
    // in their own values.
    auto* levels = models.Find<MatchTwoLevelsProgressModel>();
    auto* experience = models.Find<MetaProgressModel>();
    // Only the first item called "Coin" is counted; without one the save shows 0.
    auto coins = std::ranges::find(items, "Coin", &ItemInstance::DefinitionID);
    // A missing model and an index below 1 both show level 1: an index of 0 becomes 1, while 128
    // stays 128.
    furthestLevelText->Localise({std::max(levels ? levels->FurthestUnlockedLevelIndex : 1, 1)});
    coinsText->text = LocalisationUtils::GetLocalisedDouble(coins == items.end() ? 0 : coins->RawQuantity);
    // The display shows a level, not the points: levelOfExperience turns one into the other, with
    // 0 points for a save without the model.
    profileLevelText->Localise({AccountServices::Current().levelOfExperience(experience ? experience->XP : 0)});
}

void SaveGameSummaryDataDisplay::SetupRemote(const GetRelinkingPlayersResult& players) {
    // The remote inventory may be absent, and an empty one then stands in, which shows 0 coins. It
    // is turned into item instances so that both saves go through the same Setup.
    Setup(players.remoteInventoryState.Inventory.value_or(InventoryModel()).ToInstances(),
          players.remotePlayerState.data, players.remotePlayerProfile.data);
}

void SaveGameSummaryDataDisplay::SetupLocal(const GetRelinkingPlayersResult& players) {
    // The local items are item instances already and need no conversion.
    Setup(players.localInventoryState.ItemList, players.localPlayerState, players.localPlayerProfile);
}

void SaveGameSummaryDataDisplay::Describe(Fields& fields) {
    fields("furthestLevelText", furthestLevelText).Required();
    fields("coinsText", coinsText).Required();
    fields("profileLevelText", profileLevelText).Required();
    fields("playerName", playerName).Required();
    fields("face", face).Required();
}

// Sample players for trying out both popups. The states are built as JSON with the models under
// "Data", so they go through the same parsing as a real save. The two differ in every number, for
// instance 12450 coins against 1350, so a mix-up of the sides is easy to see.
static GetRelinkingPlayersResult SamplePlayers() {
    auto stateAt = [](int level, int experience) -> Json {
        return {{"Data",
                 {{"Vantrel.MatchTwoLevelsProgressModel", {{"CurrentLevelIndex", level}}},
                  {"Vantrel.MetaProgressModel", {{"XP", experience}}}}}};
    };
    GetRelinkingPlayersResult players;
    players.remotePlayerState.data = stateAt(128, 4000);
    players.remoteInventoryState.Inventory = {.items = {{.itemId = "Coin", .quantity = 12450}}};
    players.remotePlayerProfile.data = {{"display-name", "Saffron Teapot"}, {"icon", "fox"}};
    players.localPlayerState = stateAt(7, 60);
    players.localPlayerProfile = {{"display-name", "Minty"}, {"icon", "panda"}};
    players.localInventoryState.ItemList = {{.DefinitionID = "Coin", .RawQuantity = 1350}};
    return players;
}

// ---- Which save? ----

void SignInAlternateSavePopup::Setup(const GetRelinkingPlayersResult& players) {
    // "Other" is the remote save and "current" the local one. The two press handlers in the header
    // rely on the same pairing.
    otherSave->SetupRemote(players);
    currentSave->SetupLocal(players);
}

void SignInAlternateSavePopup::InitWithSpoofData() { Setup(SamplePlayers()); }

void SignInAlternateSavePopup::Choose(RelinkingResult choice) {
    // The first press decides; a second one while the popup is closing must not change the answer.
    if (IsClosing()) return;
    *answer = choice;
    Close(false);
}

void SignInAlternateSavePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("otherSave", otherSave).Required();
    fields("currentSave", currentSave).Required();
    fields.Operation("OnOtherSavePressed", &SignInAlternateSavePopup::OnOtherSavePressed).Required();
    fields.Operation("OnCurrentSavePressed", &SignInAlternateSavePopup::OnCurrentSavePressed).Required();
}

// ---- Are you sure? ----

void SignInAlternateConfirmPopup::Setup(const GetRelinkingPlayersResult& players, RelinkingResult choice) {
    // Every choice but RemoteStateChosen is shown as the local save, Unknown and Cancelled
    // included, so the caller should pass one of the two real choices.
    const bool takesOther = choice == RelinkingResult::RemoteStateChosen;
    takesOther ? chosenSave->SetupRemote(players) : chosenSave->SetupLocal(players);
    remoteTexts->SetActive(takesOther);
    localTexts->SetActive(!takesOther);
    instruction->Localise({LocalisationUtils::GetLocalisedTextFromKey(confirmationWordKey)});
    // Runs the check once with an empty word, so that the button does not keep whatever state it
    // was loaded with.
    OnWordChanged("");
}

void SignInAlternateConfirmPopup::InitWithSpoofData() { Setup(SamplePlayers(), RelinkingResult::RemoteStateChosen); }

void SignInAlternateConfirmPopup::OnWordChanged(const std::string& word) {
    const std::string expected = LocalisationUtils::GetLocalisedTextFromKey(confirmationWordKey);
    // Checked at each change, so the button is switched off again if the player spoils a word that
    // was right.
    confirmButton->interactable = HaveSameLetters(word, expected);
}

void SignInAlternateConfirmPopup::OnConfirmPressed() {
    // The word is not compared here: OnWordChanged has done so by switching the button. This only
    // turns away a second press during closing.
    if (IsClosing()) return;
    *answer = ConfirmResult::Confirmed;
    Close(false);
}

void SignInAlternateConfirmPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("chosenSave", chosenSave).Required();
    fields("remoteTexts", remoteTexts).Required();
    fields("localTexts", localTexts).Required();
    fields("confirmButton", confirmButton).Required();
    fields("instruction", instruction).Required();
    fields.Operation("OnWordChanged", &SignInAlternateConfirmPopup::OnWordChanged).Required();
    fields.Operation("OnConfirmPressed", &SignInAlternateConfirmPopup::OnConfirmPressed).Required();
}
