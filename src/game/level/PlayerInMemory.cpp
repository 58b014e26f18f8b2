#include "PlayerInMemory.h"

#include "LevelAccounts.h"
#include "game/framework/time/TimeUtils.h"

int InventoryInMemory::GetQuantity(const std::string& item) const {
    auto found = quantities.find(item);
    return found == quantities.end() ? 0 : found->second;
}

bool InventoryInMemory::TryTake(const std::string& item, int quantity) {
    if (quantity < 0 || GetQuantity(item) < quantity) return false;
    Add(item, -quantity);
    return true;
}

void InventoryInMemory::Add(const std::string& item, int quantity) {
    quantities[item] += quantity;
    OnItemChanged.Raise(item);
}

PlayerLivesMode LivesInMemory::GetLivesState() const {
    int count = inventory.GetQuantity("Heart");
    return count < 1 ? PlayerLivesMode::Empty : count < 5 ? PlayerLivesMode::BelowMax : PlayerLivesMode::AtSoftMax;
}

void LivesInMemory::ApplyLifeDeductionPromises() {
    if (!std::exchange(isPromised, false)) return;
    if (!inventory.TryTake("Heart", 1) || inventory.GetQuantity("Heart") == 0) inventory.Add("Heart", 5);
    if (timeOfNextLife == 0) (void)GrowBack();
}

Task<> LivesInMemory::GrowBack() {
    static constexpr int secondsOfLife = 30 * 60;
    auto isFull = [this] { return GetLivesState() == PlayerLivesMode::AtSoftMax; };
    while (!isFull()) {
        timeOfNextLife = TimeUtils::GetUtcNow() + secondsOfLife;
        co_await Until([&] { return isFull() || TimeUtils::GetUtcNow() >= timeOfNextLife; });
        if (!isFull()) inventory.Add("Heart", 1);
    }
    timeOfNextLife = 0;
}

namespace {
class ListenerInMemory : public IMatchTwoProgressListener {
public:
    explicit ListenerInMemory(MatchGameSceneController& scene)
        : level(scene.Controller().level),
          way(scene.Way()),
          counts(IsMainLevel() && !LevelServices::Current().levels.IsDebugLevel()) {
        level.events.OnLevelWonEvent.Add(this, [this] { Record(LevelOutcome::Won); });
        level.events.OnLevelLostEvent.Add(this, [this] { Record(LevelOutcome::Lost); });
        level.events.OnLevelQuitEvent.Add(this, [this] { Record(LevelOutcome::Quit); });
        level.events.OnLevelCompleteEvent.Add(this, &ListenerInMemory::PayStars);
    }

private:
    bool IsMainLevel() const { return way == WayOfPlaying::MainProgression || way == WayOfPlaying::EndOfContent; }

    void Record(LevelOutcome outcome) {
        LevelServices& services = LevelServices::Current();
        level.account.Outcome = ToJson(outcome);
        if (way == WayOfPlaying::MiniGame) services.matchGame.MinigameLevelAccountData->Outcome = level.account.Outcome;
        if (outcome != LevelOutcome::Won) CloseLevelAccount(level, way);
        if (!IsMainLevel()) return;
        services.levels.LastPlayedLevelIndex = level.account.LevelId;
        services.levels.LastPlayedLevelOutcome = outcome;
        if (counts && outcome == LevelOutcome::Won && level.account.LevelId == services.progress->LevelToPlay())
            services.progress->SetLevelToPlay(level.account.LevelId + 1);
    }

    void PayStars() {
        if (counts) LevelServices::Current().inventory->Add("Star", level.scoreController.GetNumberOfStars());
    }

    Level& level;
    const WayOfPlaying way;
    const bool counts;  // for the player's progress
};
}

std::unique_ptr<IMatchTwoProgressListener> ProgressInMemory::CreateProgressListener(MatchGameSceneController& scene) {
    return std::make_unique<ListenerInMemory>(scene);
}
