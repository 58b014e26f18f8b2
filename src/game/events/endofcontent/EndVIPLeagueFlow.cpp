/*
 * Shows the stored result, pays the prize and then opens it as a hamper. The result is looked up
 * again after each wait, since it may have gone meanwhile, and the popup hands its place and
 * trophies on through locals.
 */
#include "EndVIPLeagueFlow.h"

#include "SimulatedLeaguePopup.h"
#include "game/economy/hampers/VIPRewardHamperPopup.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/level/LevelServices.h"
#include "game/menu/steps/StepWaits.h"
#include "game/save/models/events/EventProgressModel.h"

// The result goes and its prize comes with the same save.
Routine EndVIPLeagueFlow::Run() {
    Player& player = *level.player;
    auto result = [&player] { return player.Model<EventProgressModel>()->PeekLeaderboard(); };
    if (!result()) co_return;
    co_await UntilLoginHasEnded();
    int place = 0, trophies = 0;
    co_await Announce([&]() -> Ref<AbstractPopupController> {
        if (!result()) return {};
        auto popup = LoadScreen<SimulatedLeaguePopup>(SimulatedLeaguePopup::PopupPath);
        popup->SetupResult(*result());
        place = popup->Place(), trophies = popup->Trophies();
        return popup;
    });

    if (!result()) co_return;
    std::optional<int> reward;
    const auto& prizes = result()->Definition.rewards;
    // Place 1 takes the first prize. A place of 0, or of 4 with three prizes, pays nothing, yet
    // the result is still removed below.
    if (place >= 1 && place <= int(prizes.size()))
        reward = rewards.CreateReward(
            RewardType::eVIPLeagueAdvert, prizes[std::size_t(place - 1)], player.ReachedLevel(),
            {.takeOwnership = true, .reason = fmt::format("chef-league:{}", result()->Definition.start)});
    // Comes after the reward, whose prize and reason are read from the result. No wait lies
    // between paying, removing and saving, and the hamper opens only afterwards.
    player.Model<EventProgressModel>()->PopLeaderboard();
    player.RequestWriteProgressSaveDataToExternal("Chef League", {.immediate = true});
    if (!reward) co_return;
    co_await Announce([&] {
        auto hamper = LoadScreen<VIPRewardHamperPopup>(VIPRewardHamperPopup::PopupPath);
        hamper->SetupReward(*reward, place, trophies);
        return hamper;
    });
}
