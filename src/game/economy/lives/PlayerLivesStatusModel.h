#pragma once
#include "game/save/BaseSaveDataModel.h"

// The timers of the player's lives, in seconds of the game's clock; the lives themselves lie in the inventory.  A merge
// loses neither device's timers.
class PlayerLivesStatusModel : public SaveDataModel<PlayerLivesStatusModel> {
public:
    bool Dirty = false;  // the lives controller has yet to ask for a save; not stored

    PlayerLivesStatusModel();

    std::int64_t TimeOfLastRegenerationCheck() const { return lastRegenerationCheck; }  // the next life grows from it
    std::int64_t TimeOfLifeDeductionPromise() const { return deductionPromise; }  // of an unfinished level; 0: none
    std::int64_t TimeOfLastDeduction() const { return lastDeduction; }            // when the last promise was settled
    std::int64_t TimeStamp() const { return timeStamp; }                          // when one of the three was last set

    void SetTimeOfLastRegenerationCheck(std::int64_t time) { SetAndStamp(lastRegenerationCheck, time); }
    void SetTimeOfLifeDeductionPromise(std::int64_t time) { SetAndStamp(deductionPromise, time); }
    void SetTimeOfLastDeduction(std::int64_t time) { SetAndStamp(lastDeduction, time); }

    void Describe(Fields& fields) override;
    void BeforeReading() override { lastRegenerationCheck = lastDeduction = 0; }
    MergeResult Merge(const PlayerLivesStatusModel& other);
    void Reset() override;

private:
    void SetAndStamp(std::int64_t& member, std::int64_t time);

    std::int64_t lastRegenerationCheck, deductionPromise = 0, unlimitedLivesEnd = 0, timeStamp = 0;
    std::int64_t lastDeduction = 1;  // 0 marks a record from before promises were kept
};
