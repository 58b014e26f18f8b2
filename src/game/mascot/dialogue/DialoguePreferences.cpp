/*
 * Keeps two saved entries per dialogue group, the time its cooldown ends and the ids of its shown
 * speeches, under keys made from the group's id.
 */
#include "DialoguePreferences.h"

#include "game/framework/time/TimeUtils.h"

namespace LocalSaveData {
static Number CooldownOf(const std::string& group) { return Number("DG_CD_" + group); }
static Text DialoguesOf(const std::string& group) { return Text("DG_GRP_" + group); }

// The end is stored, not the duration: 90 seconds from 1000 gives 1090, and at 1090 the group is
// free again. Zero or negative seconds write nothing.
void SetDialogueGroupOnCooldown(const std::string& group, bool isOnCooldown, std::int64_t seconds) {
    if (!isOnCooldown)
        CooldownOf(group).Delete();
    else if (seconds > 0)
        CooldownOf(group).Set(TimeUtils::GetUtcNow() + seconds);
}

std::int64_t GetDialogueGroupCooldownResetTime(const std::string& group) { return CooldownOf(group).Get(); }

bool IsDialogueGroupOnCooldown(const std::string& group) {
    return TimeUtils::GetUtcNow() < GetDialogueGroupCooldownResetTime(group);
}

std::set<std::string> GetDialogueIdsShownForGroup(const std::string& group) {
    auto ids = Split(DialoguesOf(group).Get(), ",");
    return {ids.begin(), ids.end()};
}

// Ids are joined with commas and split at them again, so an id must not contain one.
void SetDialogueIdsShownForGroup(const std::string& group, const std::set<std::string>& ids) {
    DialoguesOf(group).Set(fmt::format("{}", fmt::join(ids, ",")));
}
}
