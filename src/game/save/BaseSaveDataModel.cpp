/*
 * Compares a model's JSON with a snapshot taken earlier; without a snapshot it counts as touched.
 */
#include "BaseSaveDataModel.h"

void BaseSaveDataModel::RememberStartValues() { startValues = std::make_shared<const Json>(ToJson<Described>(*this)); }

bool BaseSaveDataModel::IsUntouched() const { return startValues && *startValues == ToJson<Described>(*this); }
