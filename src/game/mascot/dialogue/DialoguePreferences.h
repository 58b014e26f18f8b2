#pragma once
#include "game/framework/LocalSaveData.h"

#include <set>

// Which dialogues the mascot has shown, and when a group of them may be shown again.
namespace LocalSaveData {
void SetDialogueGroupOnCooldown(const std::string& group, bool isOnCooldown, std::int64_t seconds);
std::int64_t GetDialogueGroupCooldownResetTime(const std::string& group);
bool IsDialogueGroupOnCooldown(const std::string& group);
std::set<std::string> GetDialogueIdsShownForGroup(const std::string& group);  // where there are none, one empty id
void SetDialogueIdsShownForGroup(const std::string& group, const std::set<std::string>& ids);
}
