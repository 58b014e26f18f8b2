/*
 * Counts the tokens of a timed level and shows them as a bar, a text and a dish that is built up.
 * SetupRefs comes first, then one of the two modes: score mode climbs through three medals,
 * collect mode has a single target. OnScoreIncrease moves scoreTokens at once, and medals and
 * records are judged by that; shownTokens follows in Update and drives the bar, which raises
 * OnFinalRankAchieved when it gets there.
 */
#include "TimeAttackProgressBar.h"

#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/level/LevelContent.h"
#include "game/match/MinigameLevelAccountData.h"

#include <numeric>

static constexpr float framesPerSecond = 60;

bool HasMedals(const RawLevelData& level) {
    return std::ranges::count(level.objectives, ObjectiveType::TimeAttackScore, &RawObjectiveData::type) > 0;
}

// ---- A new level ----

void TimeAttackProgressBar::SetupRefs(const ObjectiveViewSettings& newViews, SceneObject& root) {
    // Only the address is kept, so the settings must outlive the later calls that look up a view.
    views = &newViews;
    objectiveRoot = &root;
}

// The targets are steps, not running totals: 2, 3 and 4 dishes make 9, with silver reached after
// 5.
void TimeAttackProgressBar::SetupScoreMode(int bronzeDishTarget, int silverDishTarget, int goldDishTarget,
                                           const std::string& timeAttackViewId, int forLayer) {
    isCollectMode = false;
    medalDishes = {std::max(bronzeDishTarget, 0), std::max(silverDishTarget, 0), std::max(goldDishTarget, 0)};
    Setup(std::reduce(medalDishes.begin(), medalDishes.end()), timeAttackViewId, forLayer);
    // Comes after Setup, which has put the shown count back to 0, so that the icon is that of the
    // new level's first medal.
    UpdateMedalIcon();
}

void TimeAttackProgressBar::SetupCollectMode(const std::string& timeAttackViewId, int dishCollectionTarget,
                                             int forLayer) {
    isCollectMode = true;
    medalDishes = {};
    Setup(dishCollectionTarget, timeAttackViewId, forLayer);
}

void TimeAttackProgressBar::Setup(int dishes, const std::string& timeAttackViewId, int forLayer) {
    // At least 1, because OnScoreIncrease divides by it.
    objectivesForLayer = std::max(forLayer, 1);
    totalTokens = std::max(dishes * TokensOfDish(), 1);
    scoreTokens = 0;
    shownTokens = 0;
    finiteRewardRoot->SetActive(isCollectMode);
    infiniteRewardRoot->SetActive(!isCollectMode);
    SetupObjectiveAnimation(timeAttackViewId);
    UpdateVisual();
}

void TimeAttackProgressBar::SetupObjectiveAnimation(const std::string& timeAttackViewId) {
    if (dish) dish->Object().Destroy();
    if (objectiveIcon) objectiveIcon->Destroy();
    auto* view = views->FindTimeAttackView(timeAttackViewId);
    // The level goes on without a dish, which is why the other methods test for one.
    if (!view) return Log(LogLevel::Error, "Failed to find Objective View for Time Attack Level- " + timeAttackViewId);
    dish = LoadScreen<TimeAttackObjectiveAnimation>(view->animation, objectiveRoot.Get());
    // Cook raises this for every plate, so listeners to OnDishSlideEnd hear it again after each
    // dish served.
    if (dish) dish->OnSlideEnd.Add(this, [this] { OnDishSlideEnd.Raise(); });
    objectiveIcon = LoadObject(view->icon, collectIconRoot.Get());
}

// ---- Tokens ----

void TimeAttackProgressBar::OnScoreIncrease(int scoreToAdd) {
    if (scoreToAdd == 0) return;
    // Whole layers are compared before and after, so that leftover tokens count later: with 3
    // tokens to a layer, going from 4 to 9 adds 3 - 1 = 2 layers.
    int layersBefore = scoreTokens / objectivesForLayer;
    scoreTokens = std::min(scoreTokens + scoreToAdd, totalTokens);
    if (dish) {
        dish->Target += scoreTokens / objectivesForLayer - layersBefore;
        dish->Complete = scoreTokens == totalTokens;
    }
    Engine::Current().sounds.Play("gameplay/objective_collect");
    Animator->Play("ObjectiveBounce");
    UpdateVisual();
}

// Tokens needed for all medals below this index: 0 for bronze, and the full sum for index 3.
int TimeAttackProgressBar::TokensBefore(std::size_t medal) const {
    return std::reduce(medalDishes.begin(), medalDishes.begin() + medal) * TokensOfDish();
}

bool TimeAttackProgressBar::IsBronzeTargetMet() const {
    if (isCollectMode) return scoreTokens == totalTokens;  // even if the bar is still on its way
    return BronzeTokenTarget() > 0 && scoreTokens >= BronzeTokenTarget();
}

int TimeAttackProgressBar::Medal() const {
    if (isCollectMode) return 0;
    // The highest is tested first, since a score that reaches gold has passed the lower targets
    // too.
    return IsGoldTargetMet() ? 3 : IsSilverTargetMet() ? 2 : IsBronzeTargetMet() ? 1 : 0;
}

void TimeAttackProgressBar::RecordMinigameLevelAccountDataProgress(MinigameLevelAccountData& account) const {
    auto& progress = account.ObjectiveProgress;
    if (isCollectMode) {
        progress["ScoreTokens"] = scoreTokens;
        return;
    }
    bool hasBronze = IsBronzeTargetMet(), hasSilver = hasBronze && IsSilverTargetMet();
    // Each medal gets its own share of the score: if bronze takes 10 tokens and silver 10 more, a
    // score of 14 is recorded as 10, 4 and 0.
    progress["Bronze"] = hasBronze ? BronzeTokenTarget() : scoreTokens;
    progress["Silver"] = hasSilver ? SilverTokenTarget() : hasBronze ? scoreTokens - TokensBefore(1) : 0;
    progress["Gold"] = hasSilver ? scoreTokens - TokensBefore(2) : 0;
}

// ---- What it shows ----

void TimeAttackProgressBar::Update(float seconds) {
    // A bar that has caught up stops here, which also keeps the final event from being raised
    // again on later frames.
    if (shownTokens >= float(scoreTokens)) return;
    std::size_t medalBefore = NextMedal();
    // The setting is a share of the total for each sixtieth of a second: 0.01 of 200 tokens moves
    // the bar by 2 in that time, or 120 a second.
    float step = progressAnimationMaxDeltaPerSecond * float(totalTokens) * seconds * framesPerSecond;
    shownTokens = std::min(shownTokens + step, float(scoreTokens));
    // Only starts the exit clip; the icon is changed by UpdateMedalIcon, through the operation
    // registered in Describe.
    if (!isCollectMode && NextMedal() != medalBefore) Animator->Play("TimeAttack_InfiniteRewardIcon_Exit");
    UpdateVisual();
    if (IsMet()) OnFinalRankAchieved.Raise();
}

void TimeAttackProgressBar::UpdateVisual() {
    std::size_t medal = NextMedal();
    int before = isCollectMode ? 0 : TokensBefore(medal);
    int target = isCollectMode ? totalTokens : TokensBefore(medal + 1) - before;
    // The bar covers the current medal's stretch alone: from 20 to 50 tokens, a shown count of 35
    // fills half of it.
    progressFill->fill = (shownTokens - float(before)) / float(std::max(target, 1));
    // The medal index must stay within 0 to 2 in score mode, as it picks from three pictures.
    progressFill->picture = isCollectMode ? collectBar : std::array{bronzeBar, silverBar, goldBar}[medal];
    int has = std::min(scoreTokens - before, target);  // never "5/4" while the bar catches up
    Label& text = isCollectMode ? *collectProgressText : *rankProgressText;
    // Whole dishes only, rounded down: 15 of 30 tokens at 10 to a dish reads "1/3".
    text.text = fmt::format("{}/{}", has / TokensOfDish(), target / TokensOfDish());
}

void TimeAttackProgressBar::UpdateMedalIcon() {
    bronzeIcon->SetActive(NextMedal() == 0);
    silverIcon->SetActive(NextMedal() == 1);
    goldIcon->SetActive(NextMedal() == 2);
}

void TimeAttackProgressBar::OnGamePlayable() {
    if (dish)
        dish->Begin();
    else
        OnDishSlideEnd.Raise();  // the clock waits for it
}

void TimeAttackProgressBar::PlayShineAnimation() {
    Animator->Play("TimeAttack_ProgressBarShine");
    // The global qualifier is needed because the inherited member Animator hides the type of that
    // name.
    if (auto icon = objectiveIcon ? objectiveIcon->Get<::Animator>() : nullptr)
        icon->Play("TimeAttack_ObjectiveIcon_Entrance");
}

void TimeAttackProgressBar::PlayFireworks() {
    if (dish) dish->PlayFireworks();
}

void TimeAttackProgressBar::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("progressFill", progressFill).Required();
    fields("rankProgressText", rankProgressText).Required();
    fields("collectProgressText", collectProgressText).Required();
    fields("collectTarget", collectTarget).Required();
    fields("collectIconRoot", collectIconRoot).Required();
    fields("finiteRewardRoot", finiteRewardRoot).Required();
    fields("infiniteRewardRoot", infiniteRewardRoot).Required();
    fields("bronzeIcon", bronzeIcon).Required();
    fields("silverIcon", silverIcon).Required();
    fields("goldIcon", goldIcon).Required();
    fields("bronzeBar", bronzeBar);
    fields("silverBar", silverBar);
    fields("goldBar", goldBar);
    fields("collectBar", collectBar);
    fields("progressAnimationMaxDeltaPerSecond", progressAnimationMaxDeltaPerSecond);
    // The name is what the data refers to, so renaming it here would leave the old medal icon in
    // place after the exit clip.
    fields.Operation("OnRewardIconExit", &TimeAttackProgressBar::UpdateMedalIcon).Required();
}
