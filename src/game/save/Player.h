#pragma once
#include "GameDataModelProvider.h"
#include "IEndOfContent.h"
#include "IPlayerInventory.h"
#include "SaveOptions.h"
#include "game/records/ItemQuantity.h"

class EndSessionStore;
class PlayerStateController;

// The one player, as features see them.  A feature changes its model in place, and then asks for a save:
//
//     player.Model<WinStreakProgressModel>()->SetStreak(0);
//     player.RequestWriteProgressSaveDataToExternal("Win Streak Controller", {.forceOfflineSave = true});
class Player : public Tracked {
public:
    Player(GameDataModelProvider& models, IPlayerInventory& inventory, PlayerStateController& controller,
           EndSessionStore& endSession);

    GameDataModelProvider& Models;
    IPlayerInventory& Inventory;
    template<class T> Ref<T> Model() const { return Models.Get<T>(); }  // valid until the next load

    int ReachedLevel() const;        // the first that is not won yet: what levels unlock goes by it
    int LevelToPlay() const;         // the same one, until an earlier level returns as a stage of the Chef League
    void SetLevelToPlay(int level);  // does nothing while the league shows: it has its own levels
    Ref<IEndOfContent> endOfContent;

    // Reports a step of the first levels to analytics, if it is one and still due at this level.
    void TryFireFTUEAnalytic(const std::string& stepKey, int currentLevelIndex);

    // The reason is only for the log.
    void RequestWriteProgressSaveDataToExternal(const std::string& reason, SaveOptions options = {});
    void RequestWriteEndSessionSaveDataToExternal(DateTime sessionTime);
    Task<> ReadProgressSaveDataFromExternalSource(bool skipRemoteLoadingIfDataAlreadyAvailable);

    Event<> OnStartUpdatingLocalSaveData;  // at each request: the moment to bring a model up to date
    Event<DateTime> OnEndSessionTimeRead;  // with each load, before OnNewDataModelsSet, if a session has ever ended

private:
    void TellEndSessionTime();
    PlayerStateController& controller;
    EndSessionStore& endSession;
};
