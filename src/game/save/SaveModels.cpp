#include "SaveModels.h"

#include "game/save/models/FTUEModel.h"
#include "game/save/models/MatchTwoLevelsProgressModel.h"

template<class Model> static SaveModelType SaveModelRow(const char* name, int version = 0) {
    return {name, version, &typeid(Model),
            []() -> std::unique_ptr<BaseSaveDataModel> { return std::make_unique<Model>(); }};
}

std::span<const SaveModelType> SaveModelType::All() {
    static const SaveModelType table[] = {
        SaveModelRow<FTUEModel>("Vantrel.FTUEModel", 1),
        SaveModelRow<MatchTwoLevelsProgressModel>("Vantrel.MatchTwoLevelsProgressModel", 1),
    };
    return table;
}

const SaveModelType* SaveModelType::Find(std::string_view name) {
    auto found = std::ranges::find(All(), name, &SaveModelType::name);
    return found == All().end() ? nullptr : &*found;
}

const SaveModelType* SaveModelType::Find(const std::type_info& type) {
    auto found = std::ranges::find_if(All(), [&](const SaveModelType& row) { return *row.type == type; });
    return found == All().end() ? nullptr : &*found;
}
