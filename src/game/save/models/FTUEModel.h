#pragma once
#include "game/save/BaseSaveDataModel.h"

// How far a new player has come in the first hour.  A flag that is set on any device is set on all.
struct FTUEModel : SaveDataModel<FTUEModel> {
    bool SeenMiniProfilePopup = false, KitchenCustomizationIntroPlayed = false, AfterLevel4 = false, Finished = false;
    bool KitchenCustomizationTutorialPlayed = false;  // not stored

    void Describe(Fields& fields) override {
        fields("SeenMiniProfilePopup", SeenMiniProfilePopup);
        fields("KitchenCustomizationIntroPlayed", KitchenCustomizationIntroPlayed);
        fields("AfterLevel4", AfterLevel4);
        fields("Finished", Finished);
    }

    MergeResult Merge(const FTUEModel& other) {
        bool hasChanged = false;
        for (bool FTUEModel::* flag : flags)
            if (other.*flag && !(this->*flag)) hasChanged = this->*flag = true;
        return hasChanged ? MergeResult::WithMerge().AndRequiresMainMenuReload() : MergeResult::WithNoMerge();
    }

    void Reset() override {
        for (bool FTUEModel::* flag : flags) this->*flag = false;
    }

private:
    static constexpr std::array flags = {&FTUEModel::SeenMiniProfilePopup, &FTUEModel::KitchenCustomizationIntroPlayed,
                                         &FTUEModel::AfterLevel4, &FTUEModel::Finished,
                                         &FTUEModel::KitchenCustomizationTutorialPlayed};
};
