#pragma once
#include "BaseSaveDataModel.h"

#include <span>

// A row of the table of all persistent models.
struct SaveModelType {
    const char* name;  // in the stored document
    int version;       // of its record; 0: the record states none
    const std::type_info* type;
    std::unique_ptr<BaseSaveDataModel> (*create)();

    static std::span<const SaveModelType> All();
    static const SaveModelType* Find(std::string_view name);
    static const SaveModelType* Find(const std::type_info& type);
};

// Each feature adds its own models where it registers its screens' classes.
void AddSaveModel(const SaveModelType& type);
template<class Model> void AddSaveModel(const char* name, int version = 0) {
    AddSaveModel({name, version, &typeid(Model),
                  []() -> std::unique_ptr<BaseSaveDataModel> { return std::make_unique<Model>(); }});
}
