#pragma once
// Objectives as the editor shows them, and as level files hold them.
#include "game/board/objectives/ObjectiveTypeLibrary.h"
#include "game/match/LevelData.h"

namespace LevelEditorUtils {
using Objective = ObjectivesData::Objective;
using Option = ObjectivesData::ObjectiveOption;

// Its type, and the options that its entries name.  Nothing when the library offers no such objective: the editor then
// leaves it as it is.  Throws DataError when its data do not fit its type.
std::optional<Objective> CreateObjectiveFromRawData(const ObjectiveTypeLibrary& library, const RawObjectiveData& raw);
RawObjectiveData CreateRawObjectiveDataFromObjective(const Objective& objective);  // it has an option

bool HasQuota(ObjectiveType type);
bool HasAdditionalTime(ObjectiveType type);

// What may still be added to a level that has these objectives.
bool EntityTypesOverlap(const Option& a, const Option& b);
bool IsAvailableOption(const Option& option, std::span<const Objective> existing);
bool IsAvailableObjective(const Objective& type, std::span<const Objective> existing, LossConditionType lossCondition);
}
