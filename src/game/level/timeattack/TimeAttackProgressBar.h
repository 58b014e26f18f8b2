#pragma once
#include "TimeAttackObjectiveAnimation.h"
#include "engine/Widgets.h"

struct MinigameLevelAccountData;
struct ObjectiveViewSettings;
struct RawLevelData;

bool HasMedals(const RawLevelData& level);  // against the clock: three to reach one after another, not a single goal

// What was collected in a level against the clock.  Some tokens make a layer, five layers a dish; the bar shows the
// way to the next medal, or to the one goal.  What it shows follows what it has, and the level is won when it is full.
class TimeAttackProgressBar : public AnimatedGameComponent {
public:
    Event<> OnFinalRankAchieved;  // once, when the bar is full
    Event<> OnDishSlideEnd;

    void SetupRefs(const ObjectiveViewSettings& views, SceneObject& objectiveRoot);
    void SetupScoreMode(int bronzeDishTarget, int silverDishTarget, int goldDishTarget,
                        const std::string& timeAttackViewId, int objectivesForLayer);
    void SetupCollectMode(const std::string& timeAttackViewId, int dishCollectionTarget, int objectivesForLayer);
    void OnScoreIncrease(int scoreToAdd);

    // ---- In tokens: each medal takes so many more than the one before ----
    int BronzeTokenTarget() const { return medalDishes[0] * TokensOfDish(); }
    int SilverTokenTarget() const { return medalDishes[1] * TokensOfDish(); }
    int GoldTokenTarget() const { return medalDishes[2] * TokensOfDish(); }

    // ---- By what it has ----
    bool IsBronzeTargetMet() const;  // enough to win when the time is up; of a single goal that is all of it
    bool IsSilverTargetMet() const { return GoldTokenTarget() > 0 && scoreTokens >= TokensBefore(2); }
    bool IsGoldTargetMet() const { return SilverTokenTarget() > 0 && scoreTokens >= TokensBefore(3); }
    int Medal() const;  // 3 is gold, 0 none
    void RecordMinigameLevelAccountDataProgress(MinigameLevelAccountData& account) const;

    // ---- By what it shows ----
    bool IsMet() const { return IsVisuallyOverGoldGoal(); }
    bool IsVisuallyOverBronzeGoal() const { return shownTokens >= float(TokensBefore(1)); }
    bool IsVisuallyOverSilverGoal() const { return shownTokens >= float(TokensBefore(2)); }
    bool IsVisuallyOverGoldGoal() const { return shownTokens >= float(totalTokens); }

    SceneObject& ProgressIconTransform() const { return *collectTarget; }  // where what is collected flies to
    void OnGamePlayable();
    void PlayShineAnimation();
    void PlayFireworks();

    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void Setup(int dishes, const std::string& timeAttackViewId, int objectivesForLayer);
    void SetupObjectiveAnimation(const std::string& timeAttackViewId);
    int TokensOfDish() const { return objectivesForLayer * TimeAttackObjectiveAnimation::layersOfDish; }
    int TokensBefore(std::size_t medal) const;  // from 0: what all medals before it take
    std::size_t NextMedal() const { return IsVisuallyOverSilverGoal() ? 2 : IsVisuallyOverBronzeGoal() ? 1 : 0; }
    void UpdateMedalIcon();
    void UpdateVisual();

    Ref<Image> progressFill;
    Ref<Label> rankProgressText, collectProgressText;
    Ref<SceneObject> collectTarget, collectIconRoot, finiteRewardRoot, infiniteRewardRoot;
    Ref<SceneObject> bronzeIcon, silverIcon, goldIcon;
    std::string bronzeBar, silverBar, goldBar, collectBar;  // pictures of the fill
    float progressAnimationMaxDeltaPerSecond = 0.003f;      // of the whole way, and a frame in spite of its name

    const ObjectiveViewSettings* views = nullptr;
    Ref<SceneObject> objectiveRoot, objectiveIcon;
    Ref<TimeAttackObjectiveAnimation> dish;
    std::array<int, 3> medalDishes{};
    bool isCollectMode = false;
    int objectivesForLayer = 1, totalTokens = 1, scoreTokens = 0;
    float shownTokens = 0;
};
