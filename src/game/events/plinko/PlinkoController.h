#pragma once
#include "CoinFall.h"
#include "engine/Widgets.h"

class RewardView;

struct PlinkoReward {
    std::string rewardType;  // an item
    int rewardAmount = 0;
    void Describe(Fields& fields) {
        fields("rewardType", rewardType);
        fields("rewardAmount", rewardAmount);
    }
};

// A game of chance: a coin swings above a field of pegs.  The player pays for its fall, and claims the reward of the
// slot in which it lands.
class PlinkoController : public Component {
public:
    bool CanDrop() const { return state == State::Swinging; }
    std::optional<int> CollectedRewardIndex() const { return state == State::Landed ? fall->Slot() : std::nullopt; }
    CoinFall::Field Field() const;
    void DropCoin();
    void ClaimReward();
    void Created() override;
    void Enabled() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    enum class State { Filling, Swinging, Falling, Landed };
    Routine FillSlots();
    void ResetGame();
    void Swing();

    State state = State::Filling;
    std::vector<PlinkoReward> rewards;      // from the left
    std::vector<Ref<RewardView>> pictures;  // theirs
    std::vector<Ref<SceneObject>> pegs;
    Ref<SceneObject> field, coin, dropButton, claimButton;
    Ref<Label> priceText;
    Ref<RewardView> won;
    Vec2 coinStartPosition;
    int minXLimit = 0, maxXLimit = 0, dropCost = 0;
    float coinSpeedTime = 0, waitTime = 0.1f, slotHeight = 0;
    float swingTime = 0;
    bool swingsLeft = true;
    std::optional<CoinFall> fall;
};
