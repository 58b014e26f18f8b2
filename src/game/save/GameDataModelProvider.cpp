/*
 * Keeps one live model of each type and replaces it on a load or a reset. Each replacement goes
 * through SetDataModel, which stores a tracked clone and raises an event for that model. The event
 * for the whole set is separate: whoever calls SetDataModels must finish with
 * FinishSettingNewDataModels, or listeners to the set hear nothing.
 */
#include "GameDataModelProvider.h"

#include "SaveModels.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/models/MatchTwoLevelsProgressModel.h"
#include "game/save/models/events/WelcomeBackGiftsSaveData.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"

int GameDataModelProvider::GetFurthestUnlockedLevelIndex() const {
    auto progress = TryGet<MatchTwoLevelsProgressModel>();
    return progress ? progress->FurthestUnlockedLevelIndex : 1;
}

DateTime GameDataModelProvider::GetLastTimeMainMenuSeen() const {
    // Both conditions are needed, so a flag left over on a device where the testers' tools are not
    // allowed has no effect.
    if (LocalSaveData::DebugSessionEndTimeOffsetSaved.Get() && AreTestersToolsAllowed())
        return TimeUtils::GetEndSessionOverrideDateTime();
    return Get<WelcomeBackGiftsSaveData>()->LastSceneMainMenuDate;
}

void GameDataModelProvider::RegisterDefaultModels() {
    for (const SaveModelType& row : SaveModelType::All()) {
        // A type that is present already keeps its model, so after a load this only fills the
        // gaps.
        if (Find(*row.type)) continue;
        auto model = row.create();
        // The snapshot must be taken before SetDataModel clones the model, since the registered
        // clone is the one that is asked later whether it is untouched.
        model->RememberStartValues();
        SetDataModel(*model);
    }
    FinishSettingNewDataModels();
}

void GameDataModelProvider::ClearDataModels() {
    // Dropping the whole set makes the registration below create each type anew, and keeps carried
    // entries of one player out of another's save.
    live = {};
    HoldsProgress = false;
    RegisterDefaultModels();
}

void GameDataModelProvider::SetDataModel(const BaseSaveDataModel& model) {
    auto place = std::ranges::find_if(live.models, [&](const auto& other) { return other->Type() == model.Type(); });
    // Growing the vector may invalidate iterators, so the place is taken again from emplace, which
    // adds an empty pointer to be filled below.
    if (place == live.models.end()) place = live.models.emplace(place);
    *place = model.CloneAsTracked();
    OnGameDataModelSetEvent.RaiseGuarded("a listener to the player's models", place->get());
}

void GameDataModelProvider::SetDataModels(const ModelSet& set) {
    for (const auto& model : set.models) SetDataModel(*model);
    live.carried = set.carried;
}

void GameDataModelProvider::FinishSettingNewDataModels() {
    OnNewDataModelsSet.RaiseGuarded("a listener to the player's models");
}

ModelSet GameDataModelProvider::Copy() const {
    ModelSet copy = {.models = {}, .carried = live.carried};
    for (const auto& model : live.models) copy.models.push_back(model->Clone());
    return copy;
}

void GameDataModelProvider::ReportMissing(const std::type_info& type) {
    const SaveModelType* row = SaveModelType::Find(type);
    Log(LogLevel::Error, fmt::format("Unable to retrieve {} for player Player1", row ? row->name : type.name()));
}
