/*
 * Gives features a single access point to the player's models, inventory, level and saves, and
 * hands loading and saving on to the controller. The level to play combines the stored progress
 * with the state of an optional end-of-content event. The end of a session goes its own way: it is
 * written to EndSessionStore, and announced again whenever the controller has read the models.
 */
#include "Player.h"

#include "EndSessionStore.h"
#include "PlayerStateController.h"
#include "ProgressLossCheck.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/save/models/MatchTwoLevelsProgressModel.h"
#include "game/save/models/player/PlayerBehaviour.h"

Player::Player(GameDataModelProvider& models, IPlayerInventory& inventory, PlayerStateController& controller,
               EndSessionStore& endSession)
    : Models(models),
      Inventory(inventory),
      controller(controller),
      endSession(endSession) {
    controller.OnModelsRead.Add(this, &Player::TellEndSessionTime);
}

int Player::ReachedLevel() const { return std::max(Models.GetFurthestUnlockedLevelIndex(), 1); }

// A missing event and an event without a state look the same to the callers: both give an empty
// result.
static std::optional<IEndOfContent::State> StateOf(const Ref<IEndOfContent>& event) {
    return event ? event->EndOfContentState() : std::nullopt;
}

int Player::LevelToPlay() const {
    const int reached = ReachedLevel();
    const auto event = StateOf(endOfContent);
    if (!event) return reached;
    // A level chosen by the event wins; otherwise progress is capped at the barrier. With a
    // barrier of 200 and no chosen level, a player who reached 250 plays 200, and one who reached
    // 150 plays 150.
    return std::max(event->levelIndex.value_or(std::min(event->barrierLevel, reached)), 1);
}

void Player::SetLevelToPlay(int level) {
    const auto event = StateOf(endOfContent);
    // Only the stored progress depends on the event; the device's own value for the progress loss
    // check is set in either case.
    if (!event || !event->isActiveAndVisible) Model<MatchTwoLevelsProgressModel>()->FurthestUnlockedLevelIndex = level;
    LocalSaveData::ProgressLossCheckCurrentLevelIndex.Set(level);
}

void Player::TryFireFTUEAnalytic(const std::string& stepKey, int currentLevelIndex) {
    if (auto step = Model<PlayerBehaviour>()->TakeFtueStep(stepKey, currentLevelIndex)) Fire(*step);
}

void Player::RequestWriteProgressSaveDataToExternal(const std::string& reason, SaveOptions options) {
    Log(LogLevel::Verbose, "A save is requested: " + reason);
    // Listeners run before the request, so what they change in a model can still go into this
    // save.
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
