#pragma once
#include "game/save/BaseSaveDataModel.h"

// A stamp on a dish's card.
struct StampDetail {
    float StampPosX = 0, StampPosY = 0;
    bool IsAdvert = false;  // earned by watching an ad

    void Describe(Fields& fields);
};

// The progress of the recipe challenge for one dish.
struct RecipeEventProgress {
    std::string DishId;
    int StarsCount = 0, NeededStarsToComplete = 0;
    std::int64_t LastClaimed = 0, LastAdClaimed = 0;
    int StampCount = 0;
    std::vector<StampDetail> StampDetails = {};

    void Describe(Fields& fields);
    void Merge(const RecipeEventProgress& other);
};

// The recipe challenge.  A merge keeps the dishes of both copies, each with its higher number of stars; the newer copy
// decides the rest.  A setter that changes a value stamps the model.
class RecipeEventProgressModel : public SaveDataModel<RecipeEventProgressModel> {
public:
    std::vector<RecipeEventProgress> RecipeEventProgressData;  // whoever changes it calls MarkUpdated
    std::int64_t LastUpdated = 0;

    void MarkUpdated();

    const std::string& LastDishIdStamped() const { return lastDishIdStamped; }
    const std::string& PreviousDishIdStamped() const { return previousDishIdStamped; }
    std::int64_t TutorialTimer() const { return tutorialTimer; }  // when the countdown before the first recipe ends
    bool TutorialComplete() const { return tutorialComplete; }
    void SetLastDishIdStamped(std::string dishId) { Set(lastDishIdStamped, dishId); }
    void SetPreviousDishIdStamped(std::string dishId) { Set(previousDishIdStamped, dishId); }
    void SetTutorialTimer(std::int64_t time) { Set(tutorialTimer, time); }
    void SetTutorialComplete(bool isComplete) { Set(tutorialComplete, isComplete); }

    void Describe(Fields& fields) override;
    bool MergeDropsOneCopy() const override { return true; }
    MergeResult Merge(const RecipeEventProgressModel& other);
    void Reset() override { RecipeEventProgressData.clear(); }

private:
    template<class T> void Set(T& member, const T& value) {
        if (std::exchange(member, value) != value) MarkUpdated();
    }

    std::string lastDishIdStamped, previousDishIdStamped;
    std::int64_t tutorialTimer = 0;
    bool tutorialComplete = false;
};
