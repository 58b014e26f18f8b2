#include "EndVIPLeagueFlow.h"

#include "SimulatedLeaguePopup.h"
#include "game/economy/hampers/VIPRewardHamperPopup.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/framework/popups/PopupManager.h"
#include "game/level/LevelServices.h"
#include "game/save/models/events/EventProgressModel.h"

// The result goes and its prize comes with the same save.
Routine EndVIPLeagueFlow::Run() {
    Player& player = *level.player;
    const EventLeaderboard* stored = player.Model<EventProgressModel>()->PeekLeaderboard();
    if (!stored) co_return;
    auto popup = LoadScreen<SimulatedLeaguePopup>(SimulatedLeaguePopup::PopupPath);
    popup->SetupResult(*stored);
    const int place = popup->Place(), trophies = popup->Trophies();
    CurrentScene().PopupManager->Open(popup);
    co_await popup->WhenClosed();

    const EventLeaderboard* result = player.Model<EventProgressModel>()->PeekLeaderboard();
    if (!result) co_return;
    std::optional<int> reward;
    if (place >= 1 && place <= int(result->Definition.rewards.size()))
        reward = rewards.CreateReward(RewardType::eVIPLeagueAdvert, result->Definition.rewards[std::size_t(place - 1)],
                                      player.ReachedLevel(), {.takeOwnership = true});
    player.Model<EventProgressModel>()->PopLeaderboard();
    player.RequestWriteProgressSaveDataToExternal("Chef League", {.immediate = true, .forceOfflineSave = true});
    if (!reward) co_return;
    auto hamper = LoadScreen<VIPRewardHamperPopup>(VIPRewardHamperPopup::PopupPath);
    hamper->SetupReward(*reward, place, trophies);
    CurrentScene().PopupManager->Open(hamper);
    co_await hamper->WhenClosed();
}
