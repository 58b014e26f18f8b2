/*
 * Keeps the daily event from its first hour to its payment. Update begins a new day once the
 * former one is settled, LevelEntered starts the counting, LevelWon or StarsWon moves what was
 * earned into the saved progress, and CompleteEvent grants the reward and closes the day. Progress
 * that must last lives in the saved model, while the counters of the present level are plain
 * fields. The saved day number, not the clock, decides which dish is meant.
 */
#include "DailyEventController.h"

#include "base/RandomNumberProvider.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/time/TimeUtils.h"
#include "game/framework/utilities/ListUtils.h"
#include "game/level/MatchGameSceneController.h"
#include "game/save/models/events/MiniGamesProgressModel.h"

using enum DailyEventCollectibleType;

// Both models are replaced as a whole. Pointers from SettingsOf lead into settings.eventData, so
// they must not be used after this has run.
void DailyEventController::UpdateSettings() {
    settings = game.remoteSettings.GetDataModelCopy<DailyEventSettingsModel>();
    rewards = game.remoteSettings.GetDataModelCopy<RewardPoolSettingsModel>();
}

// A damaged save could name a day that never ends, or that never comes.
void DailyEventController::UpdateProgressModel() {
    const DailyEventProgressModel& day = Progress();
    // For day 100 this is 101 * 86400 = 8726400, and an end between 8640000 and 8812800 is
    // accepted. The margin leaves room for the local offset, which is capped to a day. A save with
    // day 0 and end 0 passes as well, since its lower bound is 0. The cast keeps the product from
    // overflowing an int.
    const std::int64_t midnight = (std::int64_t(day.Day) + 1) * TimeUtils::kDayInSeconds;  // within a day of its end
    if (day.UtcEndTime < midnight - TimeUtils::kDayInSeconds || day.UtcEndTime > midnight + TimeUtils::kDayInSeconds)
        Progress().Reset();
}

void DailyEventController::Update() {
    // Once true this stays true, and the dishes are not asked again.
    HasRequiredContentAvailable = HasRequiredContentAvailable || neighbours.dishes.IsContentAvailable();
    TryStartNewEvent();
}

// ---- The day ----

bool DailyEventController::IsEventPlayable() const {
    // An end time of 0 means that no day was begun. The clock is left out on purpose of this test:
    // a day past its end stays playable until it is completed, which is what lets the closing
    // ceremony become due.
    const DailyEventProgressModel& day = Progress();
    return IsActive() && !IsOnSideMap() && day.UtcEndTime != 0 && !day.CompletedEvent && HasRequiredContentAvailable;
}

static std::int64_t LocalOffset() { return TimeUtils::GetLocalOffsetToUtc(/*capToDayDifference=*/true); }

// A day gives way when it was never begun, or when it is completed and its time has run out. The
// last test compares day numbers: with day 100 saved, nothing begins while today is 100 or less,
// even if the clock was set back, and day 101 can begin.
bool DailyEventController::TryStartNewEvent() {
    const DailyEventProgressModel& day = Progress();
    const int known = day.DayUnlessAhead();
    const bool isOver =
        known == 0 || day.UtcEndTime == 0 || (day.CompletedEvent && day.UtcEndTime < TimeUtils::GetUtcNow());
    if (!IsActive() || !isOver || known >= TimeUtils::GetCurrentDay(LocalOffset())) return false;
    ForceResetEvent();
    return true;
}

// Begins today's event whatever state the old one is in. The end is local midnight expressed in
// UTC: for day 100 and an offset of 7200 seconds it is 8726400 - 7200 = 8719200. Listeners are
// told last, so that they already read the new day.
void DailyEventController::ForceResetEvent() {
    const std::int64_t today = TimeUtils::GetCurrentDay(LocalOffset());
    DailyEventProgressModel& day = Progress();
    day.Reset();
    day.Day = int(today);
    day.UtcEndTime = (today + 1) * TimeUtils::kDayInSeconds - LocalOffset();
    OnEventStarted.Raise();
}

// Finds the dish by the weekday of the given day. If two entries share a weekday, the first one
// counts; if there is none, the result is null.
const DailyEventSettings* DailyEventController::SettingsOf(std::int64_t day) const {
    auto found =
        std::ranges::find(settings.eventData, WeekDay(TimeUtils::GetWeekDayFromDay(day)), &DailyEventSettings::day);
    return found == settings.eventData.end() ? nullptr : &*found;
}
// Goes by the saved day, so a dish left over from yesterday keeps yesterday's settings until it is
// settled.
const DailyEventSettings* DailyEventController::GetCurrentEventSettings() const { return SettingsOf(Progress().Day); }
const DailyEventSettings* DailyEventController::GetUpcomingEventSettings() const {
    return SettingsOf(Progress().Day + 1);
}

std::int64_t DailyEventController::GetTimeRemainingForCurrentEvent() const {
    return Progress().UtcEndTime - TimeUtils::GetUtcNow();
}

// ---- What is collected ----

bool DailyEventController::DoesSpecialIdMatchType(DailyEventCollectibleType type, const std::string& specialId) {
    // One type may accept several specials, such as the four line bombs. Types without an entry,
    // such as WinLevel, give an empty range and so match nothing.
    static const std::multimap<DailyEventCollectibleType, std::string> specials = {
        {CreateLineBomb, "SpecialLineVerticalBomb"},
        {CreateLineBomb, "SpecialLineHorizontalBomb"},
        {CreateLineBomb, "VolatileLineVerticalBomb"},
        {CreateLineBomb, "VolatileLineHorizontalBomb"},
        {CreateAreaBomb, "SpecialAreaBomb"},
        {CreateAreaBomb, "VolatileAreaBomb"},
        {CreateColorBomb, "SpecialColorBomb"},
        {CreateDoubleLineBomb, "VolatileDoubleLineBomb"},
        {CreateDoubleAreaBomb, "VolatileDoubleAreaBomb"},
        {CreateAreaLineBomb, "VolatileAreaLineBomb"},
        {CreateDoubleColorBomb, "VolatileDoubleColorBomb"}};
    auto [begin, end] = specials.equal_range(type);
    return std::any_of(begin, end, [&](const auto& each) { return each.second == specialId; });
}

// DidCompleteObjective looks at the saved quantity, which a level raises when it is won. Icons
// therefore go on appearing during a level even if its specials would already be enough.
bool DailyEventController::IsCollected(const std::string& specialId) const {
    const DailyEventSettings* today = GetCurrentEventSettings();
    return today && isCounting && !DidCompleteObjective() && DoesSpecialIdMatchType(today->collectibleType, specialId);
}

Ref<SceneObject> DailyEventController::TryCreateInGameCollectedIcon(const std::string& specialId,
                                                                    SceneObject& parent) const {
    // This check also guarantees that the settings used below are not null.
    if (!IsCollected(specialId)) return {};
    auto icon = LoadObject("Prefabs/UI/DailyEvent/DailyEvent_InGame_Collected", &parent);
    icon->Find("icon")->Get<Image>()->picture = GetCurrentEventSettings()->collectibleSprite;
    return icon;
}

// In the side map and in a mini-game, LevelIndex() is the number of the level that comes after them.
bool DailyEventController::IsFirstTry(WayOfPlaying way) {
    if (way == WayOfPlaying::SideMap) return false;
    if (way == WayOfPlaying::MiniGame) {
        const std::string miniGame = neighbours.level.miniGames->CurrentLevelId();
        // Expects the attempt that now begins to be counted already.
        return game.player.Model<MiniGamesProgressModel>()->GetOrCreate(miniGame).NumTotalAttempts == 1;
    }
    const int level = neighbours.level.levels.LevelIndex();
    // Stores the level and compares it with the one stored before, so it must be asked once per
    // entry. With 41 stored, entering level 42 gives true; entering 42 again gives false.
    return std::exchange(Progress().PreviousPlayedLevelId, level) != level;
}

void DailyEventController::LevelEntered(GameProgressionMode) {
    ResetCollectedQuantityPreviousLevel();
    specialsCreated = 0;
    Ref<MatchGameSceneController> scene = neighbours.level.matchGame.MatchGameSceneController;
    // The remaining time is tested here and not at the win, so a level begun just before the end
    // still counts.
    isCounting = scene && scene->IsPlaying() && IsEventPlayable() && GetCurrentEventSettings()
                 && GetTimeRemainingForCurrentEvent() > 0;
    if (!isCounting) return;
    isFirstTry = IsFirstTry(scene->Way());
    LevelEvents& events = scene->Controller().level.events;
    // Removed first, so that entering the same level twice does not count each special twice.
    events.OnSpecialCreated.Remove(this, &DailyEventController::OnSpecialCreated);
    events.OnSpecialCreated.Add(this, &DailyEventController::OnSpecialCreated);
}

void DailyEventController::OnSpecialCreated(std::string specialId) {
    const DailyEventSettings* today = GetCurrentEventSettings();
    // Adds 1 for a match and 0 otherwise.
    specialsCreated += today && DoesSpecialIdMatchType(today->collectibleType, specialId);
}

// What the level would bring if it ended well now. It changes nothing, so it can be asked during
// play for what is about to be lost, as well as at the win. Once isCounting is cleared it gives 0.
int DailyEventController::EarnedInLevel() const {
    const DailyEventSettings* today = GetCurrentEventSettings();
    Ref<MatchGameSceneController> scene = neighbours.level.matchGame.MatchGameSceneController;
    if (!today || !isCounting || !scene || !scene->IsPlaying()) return 0;
    const Level& level = scene->Controller().level;
    switch (today->collectibleType) {
    case WinLevel: return 1;
    case WinLevelFirstTry: return isFirstTry;
    // A level without a move limit brings 0.
    case MovesRemainingOnWin: return std::max(level.lossCondition.MovesRemaining().value_or(0), 0);
    case WinLevel3Stars: return level.scoreController.GetNumberOfStars() >= 3;
    // The types that ask for specials end up here; OnSpecialCreated has already filtered by type.
    default: return specialsCreated;
    }
}

void DailyEventController::LevelWon(GameProgressionMode mode) { TakeEarned(mode, /*countsStars=*/false); }

void DailyEventController::StarsWon(GameProgressionMode mode) { TakeEarned(mode, /*countsStars=*/true); }

void DailyEventController::TakeEarned(GameProgressionMode mode, bool countsStars) {
    const DailyEventSettings* today = GetCurrentEventSettings();
    if (mode == GameProgressionMode::SideMap || !today) return;
    // Dishes that ask for three stars are settled by StarsWon, the others by LevelWon, so the two
    // calls for one win do not both count.
    if ((today->collectibleType == WinLevel3Stars) != countsStars) return;
    // Must come before isCounting is cleared, because EarnedInLevel gives 0 after that.
    earnedInPreviousLevel = EarnedInLevel();
    isCounting = false;
    const int before = GetCollectedQuantity();
    AddProgress(earnedInPreviousLevel);
    // Keeps what really fitted. With 8 of 10 collected and 5 earned, the earned amount stays 5,
    // the quantity becomes 10, and 2 were used.
    usedOfPreviousLevel = GetCollectedQuantity() - before;
}

void DailyEventController::AddProgress(int quantity) {
    const DailyEventSettings* today = GetCurrentEventSettings();
    if (!today || !IsEventPlayable()) return;
    // Added in 64 bits so that a large quantity can't overflow. The result is held between 0 and
    // the goal; a negative quantity takes away, and a negative goal is treated as 0.
    const std::int64_t collected = std::int64_t(Progress().QuantityCollected) + quantity;
    Progress().QuantityCollected = int(std::clamp<std::int64_t>(collected, 0, std::max(today->collectibleQuantity, 0)));
}

// 3 of 5 gives 0.6. A day without settings gives 0 and so can't be completed, while a goal of 0 or
// less counts as reached from the start.
float DailyEventController::RatioOf(int quantity) const {
    const DailyEventSettings* today = GetCurrentEventSettings();
    if (!today) return 0;
    return today->collectibleQuantity > 0 ? std::clamp(float(quantity) / float(today->collectibleQuantity), 0.0f, 1.0f)
                                          : 1;
}

float DailyEventController::GetCompletionRatioBeforePreviousLevel() const {
    // Uses what fitted and not what was earned: 10 collected with 2 used gives 8, the point from
    // which the ring starts to fill.
    return RatioOf(std::max(GetCollectedQuantity() - usedOfPreviousLevel, 0));
}

bool DailyEventController::DidCompleteObjective() const { return GetCompletionRatio() >= 1; }

void DailyEventController::AddItem(WinLoseItems& items, const AcceptedIcons& accepted, int quantity) const {
    const DailyEventSettings* today = GetCurrentEventSettings();
    if (today && quantity > 0 && HasFlags(accepted, WinLossRewardIconFlag::DailyEvent))
        items.push_back({today->collectibleSprite, quantity});
}

// ---- The end ----

const Reward* DailyEventController::GetCurrentEventReward() const {
    const DailyEventSettings* today = GetCurrentEventSettings();
    const Reward* reward = today ? rewards.GetReward(RewardType::eDailyEvent, today->rewardSetId).reward : nullptr;
    // A reward of which nothing can be paid counts as no reward, so the popup doesn't promise it
    // and CompleteEvent doesn't grant it.
    return reward && neighbours.payouts.CanPayAnyOf(reward->items) ? reward : nullptr;
}

const Recipe* DailyEventController::RecipeToWin() const {
    const DailyEventSettings* today = GetCurrentEventSettings();
    // Until the player has unlocked a first recipe, no day brings one.
    return today && neighbours.recipes.AllUnlockedRecipesCount() > 0
               ? neighbours.recipes.GetDishByRecipeNumber(today->recipeNumber)
               : nullptr;
}

std::string DailyEventController::TellDayOfRecipe(const Recipe& recipe) const {
    // The first day with this recipe is named, even if several bring it. The iterator may be at
    // the end here and is checked below before it is read.
    auto day = std::ranges::find(settings.eventData, recipe.recipeNumber, &DailyEventSettings::recipeNumber);
    if (!IsActive() || neighbours.recipes.AllUnlockedRecipesCount() == 0 || day == settings.eventData.end()) return "";
    const DailyEventSettings* today = GetCurrentEventSettings();
    if (today && today->day == day->day)
        return LocalisationUtils::GetLocalisedTextFromKey("Info[RecipeLocked_DailyDishToday]");
    const std::string name = fmt::format("Info[WeekDay_{}]", std::string(ToJson(day->day)));
    return LocalisationUtils::GetLocalisedTextFromKey("Info[RecipeLocked_DailyDish]",
                                                      {LocalisationUtils::GetLocalisedTextFromKey(name)});
}

// An empty result has several meanings: the day was completed before, the grant was refused, or
// there was nothing to pay.
std::vector<RewardPayout> DailyEventController::CompleteEvent() {
    if (IsEventCompleted()) return {};
    const bool isWon = DidCompleteObjective();
    const Reward* reward = isWon ? GetCurrentEventReward() : nullptr;
    std::vector<RewardPayout> payouts = reward ? reward->items : std::vector<RewardPayout>();
    // Made from the day alone, so a second attempt for day 100 carries the same receipt,
    // "daily-event:100".
    const std::string receipt = fmt::format("daily-event:{}", Progress().Day);
    // A refused grant leaves the day open, so the ceremony becomes due again. That is why
    // CompletedEvent is set only after this step.
    if (!payouts.empty()
        && neighbours.payouts.GrantPayouts(payouts, RewardType::eDailyEvent, "Info[Inbox_Shop]", receipt)
               == GrantResult::Refused)
        return {};
    Progress().CompletedEvent = true;
    const Recipe* recipe = isWon ? RecipeToWin() : nullptr;
    if (recipe) neighbours.recipes.UnlockOrIncreaseMasteryLevelForRecipe(*recipe);
    // Written at once, after the flag and the recipe are both in the model.
    game.player.RequestWriteProgressSaveDataToExternal("Daily Event", {.immediate = true});
    return payouts;
}

static std::string AnyOf(const std::vector<std::string>& ids) {
    RandomNumberProvider random;
    return ids.empty() ? "" : ListUtils::RandomElement(ids, random);
}

std::string DailyEventController::GetJudgementDialogueIdToPlay() const {
    const DailyEventSettings* today = GetCurrentEventSettings();
    return today ? AnyOf(today->judgementDialogueKey) : "";
}

// Draws at random from the lines not yet played and records the choice in the save. With lines a,
// b, c played in the order a, c, b, only b is kept, and the next is a or c.
std::string DailyEventController::GetDialogueIdToPlay(bool didComplete) {
    const auto& all = didComplete ? settings.winDialogueKeys : settings.loseDialogueKeys;
    auto& played = didComplete ? Progress().EventWonDialogueIdsPlayed : Progress().EventLostDialogueIdsPlayed;
    // Worked out afresh on each call, because the list of played lines changes between the calls.
    auto withoutPlayed = [&] {
        std::vector<std::string> left = all;
        std::erase_if(left, [&](const auto& id) { return std::ranges::count(played, id) > 0; });
        return left;
    };
    if (withoutPlayed().empty() && !played.empty()) {  // all anew, but not the last one again
        played = {played.back()};
        // With a single line, keeping the last one would leave nothing to say, so the list is
        // cleared and the line repeats.
        if (withoutPlayed().empty()) played.clear();
    }
    const std::string line = AnyOf(withoutPlayed());
    // With no lines at all the result is empty, and nothing is recorded.
    if (!line.empty()) played.push_back(line);
    return line;
}
