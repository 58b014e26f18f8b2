#pragma once
#include "ModelSet.h"

// The registry of the player's models, one of each type.  Every load replaces them: ask for a model where it is used,
// or take it again on OnNewDataModelsSet.  A Ref to a replaced model reads as empty.
class GameDataModelProvider : public Tracked {
public:
    Event<> OnNewDataModelsSet;
    Event<Ref<BaseSaveDataModel>> OnGameDataModelSetEvent;  // one model was registered or replaced

    template<class Model> Ref<Model> TryGet() const { return static_cast<Model*>(Find(typeid(Model))); }
    template<class Model> Ref<Model> Get() const {  // logs an error if there is none
        Ref<Model> model = TryGet<Model>();
        if (!model) ReportMissing(typeid(Model));
        return model;
    }
    int GetFurthestUnlockedLevelIndex() const;
    DateTime GetLastTimeMainMenuSeen() const;  // or the end of a session that a tester has set

    // ---- For loading and saving ----
    void RegisterDefaultModels();  // of each type that is missing; then announces the new set
    void ClearDataModels();        // back to the defaults, before another player's save is read
    void SetDataModel(const BaseSaveDataModel& model);
    void SetDataModels(const ModelSet& set);  // a type that it lacks keeps its model
    void FinishSettingNewDataModels();
    ModelSet Copy() const;

    // False until the device's save has been looked for, and again after ClearDataModels.  Until then the models are
    // only placeholders, which must never be saved over the player's progress.
    bool HoldsProgress = false;

private:
    BaseSaveDataModel* Find(const std::type_info& type) const { return live.Find(type); }
    static void ReportMissing(const std::type_info& type);
    ModelSet live;
};
