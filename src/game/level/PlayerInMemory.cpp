#include "PlayerInMemory.h"

#include "MatchGameSceneController.h"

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
}

namespace {
class ListenerInMemory : public IMatchTwoProgressListener {
public:
    explicit ListenerInMemory(Level& level) : level(level) {
        level.events.OnLevelWonEvent.Add(this, [this] { Record(LevelOutcome::Won); });
        level.events.OnLevelLostEvent.Add(this, [this] { Record(LevelOutcome::Lost); });
        level.events.OnLevelQuitEvent.Add(this, [this] { Record(LevelOutcome::Quit); });
        level.events.OnLevelCompleteEvent.Add(this, &ListenerInMemory::PayStars);
    }

private:
    void Record(LevelOutcome outcome) {
        LevelConfigurationDataProvider& levels = Services().levels;
        levels.LastPlayedLevelIndex = levels.LevelIndex();
        levels.LastPlayedLevelOutcome = outcome;
        level.account.Outcome = ToJson(outcome);
        if (outcome != LevelOutcome::Won) return level.SetResultsInAccount();
        ILevelProgress& progress = *Services().progress;
        if (!levels.IsDebugLevel()) progress.SetLevelToPlay(std::max(progress.LevelToPlay(), levels.LevelIndex() + 1));
    }
    void PayStars() {
        if (!Services().levels.IsDebugLevel())
            Services().inventory->Add("Star", level.scoreController.GetNumberOfStars());
    }
    Level& level;
};
}

std::unique_ptr<IMatchTwoProgressListener> ProgressInMemory::CreateProgressListener(MatchGameSceneController& scene) {
    return std::make_unique<ListenerInMemory>(scene.Controller().level);
}
