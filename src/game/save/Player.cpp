#include "Player.h"

#include "EndSessionStore.h"
#include "PlayerStateController.h"
#include "ProgressLossCheck.h"
#include "game/save/models/MatchTwoLevelsProgressModel.h"

Player::Player(GameDataModelProvider& models, IPlayerInventory& inventory, PlayerStateController& controller,
               EndSessionStore& endSession)
    : Models(models),
      Inventory(inventory),
      controller(controller),
      endSession(endSession) {
    controller.OnModelsRead.Add(this, &Player::TellEndSessionTime);
}

int Player::ReachedLevel() const { return std::max(Models.GetFurthestUnlockedLevelIndex(), 1); }

int Player::LevelToPlay() const { return std::max(Model<MatchTwoLevelsProgressModel>()->CurrentLevelIndexToPlay(), 1); }

void Player::SetLevelToPlay(int level) {
    Model<MatchTwoLevelsProgressModel>()->SetCurrentLevelIndexToPlay(level);
    LocalSaveData::ProgressLossCheckCurrentLevelIndex.Set(level);
}

void Player::RequestWriteProgressSaveDataToExternal(const std::string& reason, SaveOptions options) {
    Log(LogLevel::Verbose, "A save is requested: " + reason);
    OnStartUpdatingLocalSaveData.RaiseGuarded("a listener to save requests");
    controller.RequestSave(options);
}

void Player::RequestWriteEndSessionSaveDataToExternal(DateTime sessionTime) {
    endSession.Save(sessionTime);
    controller.OnEndSessionSaved();
}

Task<> Player::ReadProgressSaveDataFromExternalSource(bool skipRemoteLoadingIfDataAlreadyAvailable) {
    return controller.Load(skipRemoteLoadingIfDataAlreadyAvailable);
}

void Player::TellEndSessionTime() {
    if (auto endTime = endSession.EndTime()) OnEndSessionTimeRead.Raise(*endTime);
}
