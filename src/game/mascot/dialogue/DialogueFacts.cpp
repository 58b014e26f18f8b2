/*
 * Supplies the answers behind the named variables that dialogue conditions compare, and one number
 * for the dialogue texts. Registration computes nothing: each variable gets a function that reads
 * levels, inventory, rewards, lives, gifts or the clock when it is asked. The static helpers and
 * private methods hold the answers that need more than one call.
 */
#include "DialogueFacts.h"

#include "DialogueConditionsController.h"
#include "DialogueTexts.h"
#include "game/economy/lives/GiftController.h"
#include "game/economy/lives/PlayerLivesController.h"
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/time/TimeUtils.h"
#include "game/level/LevelServices.h"
#include "game/save/models/MatchTwoLevelsProgressModel.h"

// The furthest level counts only if it is also the one to play and the library describes it. With
// 40 levels in the library and the furthest index at 41, no description is found and the answer is
// 40.
int DialogueFacts::CurrentLevel() const {
    const int furthest = level.player->Model<MatchTwoLevelsProgressModel>()->FurthestUnlockedLevelIndex;
    const bool isOpen = furthest == level.player->LevelToPlay() && level.levels.Library().GetLevelDescription(furthest);
    return isOpen ? furthest : furthest - 1;
}

// Next reward at level 25 and furthest level 20 give 5. The clamp keeps the answer at 0 when the
// furthest level is already past the reward level.
int DialogueFacts::LevelsToNextGift() const {
    const int next = rewards.GetLevelRewardProgress(rewards.LevelRewardProgression()).nextRewardLevel;
    return std::max(next - level.player->Model<MatchTwoLevelsProgressModel>()->FurthestUnlockedLevelIndex, 0);
}

static std::int64_t TotalBoosts(const IPlayerInventory& inventory) {
    std::int64_t total = 0;
    for (const char* boost : ItemCurrencyId::AllBoosts) total += inventory.GetQuantity(boost);
    return total;
}

static int AttemptsAtLastLevel(const LevelServices& level) {
    const MatchTwoLevelProgressModel* attempts =
        level.player->Model<MatchTwoLevelsProgressModel>()->GetLevelProgressModelForLevelIndex(
            level.levels.Library(), level.levels.LastMainLevel.Index);
    // A level without a progress model counts as 0 attempts, so conditions still get a number to
    // compare.
    return attempts ? attempts->numAttempts : 0;
}

static std::string OutcomeOfLastLevel(const LevelConfigurationDataProvider& levels) {
    const LastLevel& last = levels.LastMainLevel;
    // Without a main level or an outcome the text is neither "Pass" nor "Fail". Past this check,
    // everything but Won counts as "Fail".
    if (last.Index < 1 || last.Outcome == LevelOutcome::None) return "";
    return last.Outcome == LevelOutcome::Won ? "Pass" : "Fail";
}

// Only when the player comes back, not after each level.
static std::optional<std::int64_t> SecondsAway(const DialogueConditionsController& conditions) {
    // Launches at 1000 and 4600 give 3600 seconds. Without an earlier launch, or when the clock
    // has gone backwards, there is no answer rather than a 0 or negative one that a "<" condition
    // would accept.
    const std::int64_t before = LocalSaveData::PreviousLaunchTime(), away = LocalSaveData::CurrentLaunchTime() - before;
    return conditions.IsFirstHomeScreenSession() && before >= 1 && away > 0 ? std::optional(away) : std::nullopt;
}

// The lambdas bind to the services themselves or copy this struct of references, so the
// DialogueFacts object may be gone after the call. The services must live as long as the answers
// are asked for.
void DialogueFacts::AddTo(DialogueConditionsController& conditions) const {
    conditions.AddNumber("Player_Total_Boosts", [&level = level] { return TotalBoosts(*level.inventory); });
    conditions.AddNumber("Coins", [&level = level] { return level.inventory->GetQuantity("Coin"); });
    conditions.AddNumber("Current_Level", [facts = *this] { return facts.CurrentLevel(); });
    conditions.AddNumber("Current_Timestamp", TimeUtils::GetUtcNow);
    conditions.AddNumber("Zorbels_Gift_Claimable", [&rewards = rewards] { return rewards.HasUnredeemedLevelReward(); });
    conditions.AddNumber("Levels_To_Next_Zorbels_Gift", [facts = *this] { return facts.LevelsToNextGift(); });
    conditions.AddText("Previous_Level_Attempt_Outcome", [&level = level] { return OutcomeOfLastLevel(level.levels); });
    conditions.AddNumber("Previous_Level_Attempts", [&level = level] { return AttemptsAtLastLevel(level); });
    conditions.AddNumber("Previous_Level_Cut_Off", [&lives = lives] { return lives.WasLevelCutOff(); });
    // With infinite lives the soft maximum is reported, so conditions on few lives see a full
    // stock instead of the stored count.
    conditions.AddNumber("Lives", [&lives = lives] {
        return lives.GetLivesState() == PlayerLivesMode::Infinite ? lives.LivesSettings().softMaxLives : lives.Lives();
    });
    conditions.AddNumber("Time_Since_Last_Played", [&conditions] { return SecondsAway(conditions); });
    conditions.AddNumber("Lives_In_Inbox", [&gifts = gifts] { return gifts.GiftCount(); });
    conditions.AddNumber("Lives_Received_From_Friends", [&level = level] {
        return level.player->Model<GiftsInventoryModel>()->GiftsInInboxFromOtherPlayers();
    });
}

void DialogueFacts::AddTo(DialogueTexts& texts) const {
    // Uses the same calculation as the variable Levels_To_Next_Zorbels_Gift, so a speech names the
    // number its condition was judged by.
    texts.AddLevels("LevelsNumToNextReward", [facts = *this] { return facts.LevelsToNextGift(); });
}
