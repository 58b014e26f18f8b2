#pragma once
#include "game/framework/time/TimeUtils.h"
#include "game/save/BaseSaveDataModel.h"

// The experiment that was chosen for the player on a device.  In a merge the later choice wins.
struct LocalSegmentationModel : SaveDataModel<LocalSegmentationModel> {
    std::int64_t LastSet = 0;  // 0: never
    std::string ExperimentName, ExperimentGroup;

    void SetExperiment(std::string name, std::string group) {
        ExperimentName = std::move(name);
        ExperimentGroup = std::move(group);
        LastSet = TimeUtils::GetUtcNow();
    }

    void Describe(Fields& fields) override {
        fields("LastSet", LastSet);
        fields("ExperimentName", ExperimentName);
        fields("ExperimentGroup", ExperimentGroup);
    }

    bool MergeDropsOneCopy() const override { return true; }
    MergeResult Merge(const LocalSegmentationModel& other) {
        if (TimeUtils::IsNewer(other.LastSet, LastSet)) *this = other;
        return MergeResult::WithMerge();
    }

    void Reset() override { *this = {}; }
};
