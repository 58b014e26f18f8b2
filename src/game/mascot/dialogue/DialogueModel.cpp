/*
 * Holds the loaded speeches and conditions, and decides which group speaks next. Install fills the
 * model; SetCompleted then records condition states and marks groups as fresh for this visit.
 * GetDialogueToShow only picks a group, while TakeDialogueOf uses it up and picks the speech, so
 * the two belong together. Cooldowns and the speeches already shown are kept in LocalSaveData, the
 * groups shown in this visit only in memory. Returned pointers lead into the model's own vectors,
 * so loading more groups can invalidate them.
 */
#include "DialogueModel.h"

#include "DialoguePreferences.h"
#include "base/WeightedRandomItemProvider.h"
#include "game/framework/utilities/ListUtils.h"

static constexpr auto sideMapMarker = "ON_SIDEMAP_SCREEN = TRUE";

// ---- Loading ----

void DialogueModel::Install(DialogueFiles files) {
    // The conditions must be in place before the groups are loaded, because a group that names an
    // unknown condition is rejected.
    Conditions = std::move(files.requiredConditions);
    VariableValues = std::move(files.dialogueVariableValues);
    introAnimationMappings = std::move(files.introAnimMapping);
    loopAnimationMappings = std::move(files.loopAnimMapping);
    std::ranges::move(LoadDialoguesFromList(std::move(files.dialogues)), std::back_inserter(files.complaints));
    for (const std::string& complaint : files.complaints) Log(LogLevel::Error, complaint);
}

std::vector<std::string> DialogueModel::LoadDialoguesFromList(std::vector<DialogueGroupData> groups) {
    std::vector<std::string> complaints;
    // Accepted groups join the list at once, so a duplicate within the same batch is found too,
    // and the first one stays. Rejecting unknown conditions here is what lets later code use
    // FindCondition without a null check.
    for (DialogueGroupData& group : groups) {
        auto isUnknown = [this](const std::string& id) { return !FindCondition(id); };
        auto unknown = std::ranges::find_if(group.ConditionIds(), isUnknown);
        if (GetDialogueGroupById(group.DialogueGroupId))
            complaints.push_back(fmt::format("There are two dialogue groups \"{}\"", group.DialogueGroupId));
        else if (unknown != group.ConditionIds().end())
            complaints.push_back(
                fmt::format("The dialogue group \"{}\" requires the condition \"{}\", which is missing",
                            group.DialogueGroupId, *unknown));
        else
            dialogueGroups.push_back(std::move(group));
    }
    return complaints;
}

// ---- Finding ----

const DialogueGroupData* DialogueModel::GetDialogueGroupById(const std::string& id) const {
    auto found = std::ranges::find(dialogueGroups, id, &DialogueGroupData::DialogueGroupId);
    return found == dialogueGroups.end() ? nullptr : &*found;
}

const DialogueData* DialogueModel::GetDialogueById(const std::string& id) const {
    for (const DialogueGroupData& group : dialogueGroups)
        for (const DialogueData& dialogue : group.Dialogues)
            if (dialogue.DialogueId == id) return &dialogue;
    return nullptr;
}

const DialogueCondition* DialogueModel::FindCondition(const std::string& id) const {
    auto found = std::ranges::find(Conditions, id, &DialogueCondition::ConditionId);
    return found == Conditions.end() ? nullptr : &*found;
}

// ---- Conditions ----

// A group notes that it has become current in this visit when its first condition holds, whatever the others do.
void DialogueModel::SetCompleted(DialogueCondition& condition, bool isCompleted) {
    // Only a change from false to true goes on. With conditions A and B, B coming true marks the
    // group if A already holds; if A does not, the group is marked later, when A comes true. A
    // condition that simply stays true marks nothing again after NewHomeScreenSession.
    if (std::exchange(condition.Completed, isCompleted) || !isCompleted) return;
    for (DialogueGroupData& group : dialogueGroups) {
        const auto& ids = group.ConditionIds();
        if (std::ranges::count(ids, condition.ConditionId) && FindCondition(ids.front())->Completed)
            group.CompletedThisSession = true;
    }
}

bool DialogueModel::IsComplete(const DialogueGroupData& group) const {
    // A group without conditions is always complete.
    return std::ranges::all_of(group.ConditionIds(), [this](auto& id) { return FindCondition(id)->Completed; });
}

// Whatever its conditions say.
bool DialogueModel::IsAvailable(const DialogueGroupData& group) const {
    const auto& shown = dialogueGroupIdsAlreadyShownThisHomeScreenSession;
    // A ValidityDuration of 1 or 2 needs the mark from SetCompleted, and 2 also that no group has
    // been taken in this visit. With other values freshness does not matter. Every group must
    // still have an active speech, be unused in this visit and be off cooldown.
    const bool isFresh = group.CompletedThisSession && (group.ValidityDuration == 1 || shown.empty());
    const bool isLimited = group.ValidityDuration == 1 || group.ValidityDuration == 2;
    return group.Active() && (isFresh || !isLimited) && !shown.contains(group.DialogueGroupId)
           && !LocalSaveData::IsDialogueGroupOnCooldown(group.DialogueGroupId);
}

// ---- Choosing ----

const DialogueGroupData* DialogueModel::GetDialogueToShow() {
    const bool isOnSideMap = isPlayingSideMap();
    std::vector<const DialogueGroupData*> candidates;
    for (const DialogueGroupData& group : dialogueGroups) {
        // On the side map, naming the marker condition is enough, whether or not the group's
        // conditions hold. Elsewhere all of them must hold.
        const bool fits = isOnSideMap ? std::ranges::count(group.ConditionIds(), sideMapMarker) > 0 : IsComplete(group);
        if (fits && IsAvailable(group)) candidates.push_back(&group);
    }
    if (candidates.empty()) return nullptr;
    const int highest = std::ranges::max(candidates, {}, &DialogueGroupData::PriorityEnum)->PriorityEnum;
    std::erase_if(candidates, [&](auto* group) { return group->PriorityEnum < highest; });
    // A lone candidate wins without a draw, so even a group of weight 0 can speak when nothing
    // competes at its priority.
    if (candidates.size() == 1) return candidates.front();

    WeightedRandomItemProvider<const DialogueGroupData*> lots;
    for (const DialogueGroupData* group : candidates) lots.AddItem(group, group->Weight);
    auto* drawn = lots.GetRandomItem(random);
    return drawn ? *drawn : nullptr;
}

int DialogueModel::HighestPriorityAvailableToShow() const {
    // Starting from 0 means that groups of priority 0 or below never change the result. The side
    // map is not considered here, unlike in GetDialogueToShow.
    int highest = 0;
    for (const DialogueGroupData& group : dialogueGroups)
        if (group.PriorityEnum > highest && IsComplete(group) && IsAvailable(group)) highest = group.PriorityEnum;
    return highest;
}

const DialogueData* DialogueModel::TakeDialogueOf(const DialogueGroupData& group) {
    const std::string& id = group.DialogueGroupId;
    // The group is used up before a speech is chosen, so this also holds when null is returned.
    // The cast drops fractions: a cooldown of 90.7 seconds becomes 90.
    LocalSaveData::SetDialogueGroupOnCooldown(id, true, std::int64_t(group.Cooldown));
    dialogueGroupIdsAlreadyShownThisHomeScreenSession.insert(id);

    std::vector<const DialogueData*> choices;
    auto addChoices = [&](const std::set<std::string>& except) {
        for (const DialogueData& dialogue : group.Dialogues)
            if (dialogue.Active && !except.contains(dialogue.DialogueId)) choices.push_back(&dialogue);
    };
    std::set<std::string> shown = LocalSaveData::GetDialogueIdsShownForGroup(id);
    addChoices(shown);
    // With A and B both shown, the list is emptied and both can be drawn again. Only the new
    // choice is then saved, so the last speech of one round may also open the next.
    if (choices.empty()) addChoices(shown = {});  // all have been shown: the list starts again
    if (choices.empty()) return nullptr;
    const DialogueData* chosen = ListUtils::RandomElement(choices, random);
    shown.insert(chosen->DialogueId);
    LocalSaveData::SetDialogueIdsShownForGroup(id, shown);
    return chosen;
}

void DialogueModel::NewHomeScreenSession() {
    // Condition states stay as they are; only the marks of the groups and the list of those shown
    // start afresh.
    for (DialogueGroupData& group : dialogueGroups) group.CompletedThisSession = false;
    dialogueGroupIdsAlreadyShownThisHomeScreenSession.clear();
}

// ---- Switches from afar ----

void DialogueModel::UpdateDialogueFromABTest(const std::map<std::string, bool>& activityChanges) {
    // The record holds the values that were set, and only where they differed, so inverting them
    // gives the former state. If A was on and got switched off, the record says A: false, and A
    // goes back to true. SetActive records this restoring as well, hence the second clearing
    // before the new changes.
    std::map<std::string, bool> before = std::exchange(currentSettingsChanges, {});
    for (auto& [id, isActive] : before) isActive = !isActive;
    SetActive(before);
    currentSettingsChanges.clear();
    SetActive(activityChanges);
}

// Speeches that already have the wanted state are not recorded, otherwise the next undo would flip
// a flag that was never changed.
void DialogueModel::SetActive(const std::map<std::string, bool>& changes) {
    for (DialogueGroupData& group : dialogueGroups)
        for (DialogueData& dialogue : group.Dialogues)
            if (auto change = changes.find(dialogue.DialogueId);
                change != changes.end() && change->second != dialogue.Active)
                currentSettingsChanges[dialogue.DialogueId] = dialogue.Active = change->second;
}
