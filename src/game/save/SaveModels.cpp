/*
 * Keeps one process-wide table of persistent models, filled by registration and searched row by
 * row, either by stored name or by C++ type. Registration refuses a row if either key is taken, so
 * each lookup has at most one match.
 */
#include "SaveModels.h"

static std::vector<SaveModelType>& AddedModels() {
    static std::vector<SaveModelType> models;
    return models;
}

std::span<const SaveModelType> SaveModelType::All() { return AddedModels(); }

const SaveModelType* SaveModelType::Find(std::string_view name) {
    auto found = std::ranges::find(All(), name, &SaveModelType::name);
    return found == All().end() ? nullptr : &*found;
}

const SaveModelType* SaveModelType::Find(const std::type_info& type) {
    auto found = std::ranges::find_if(All(), [&](const SaveModelType& row) { return *row.type == type; });
    return found == All().end() ? nullptr : &*found;
}

void AddSaveModel(const SaveModelType& type) {
    if (SaveModelType::Find(type.name) || SaveModelType::Find(*type.type))
        throw DataError(std::string("registered twice: ") + type.name);
    // The vector may move its rows when it grows, so a pointer from Find holds only until the next
    // registration.
    AddedModels().push_back(type);
}
