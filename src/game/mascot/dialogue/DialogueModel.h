#pragma once
#include "DialogueFiles.h"
#include "base/RandomNumberProvider.h"

// All that the mascot can say, and which group of speeches comes next: one of the highest priority among those whose
// conditions hold and that are neither cooling down nor used up for this visit to the home screen.
class DialogueModel : public Tracked {
public:
    explicit DialogueModel(std::function<bool()> isPlayingSideMap, RandomNumberProvider random = {})
        : isPlayingSideMap(std::move(isPlayingSideMap)),
          random(random) {}

    void Install(DialogueFiles files);  // logs what is wrong with them
    // A group whose id is taken, or that requires a condition that does not exist, is left out.  Returns the
    // complaints.
    std::vector<std::string> LoadDialoguesFromList(std::vector<DialogueGroupData> groups);

    const std::vector<DialogueGroupData>& DialogueGroups() const { return dialogueGroups; }
    const DialogueGroupData* GetDialogueGroupById(const std::string& id) const;
    const DialogueData* GetDialogueById(const std::string& id) const;  // active or not; null: there is none
    const DialogueAnimationMappings& IntroAnimationMappings() const { return introAnimationMappings; }
    const DialogueAnimationMappings& LoopAnimationMappings() const { return loopAnimationMappings; }

    std::vector<DialogueCondition> Conditions;
    std::map<std::string, std::int64_t> VariableValues;  // numbers with names, which conditions compare with
    void SetCompleted(DialogueCondition& condition, bool isCompleted);

    bool IsComplete(const DialogueGroupData& group) const;  // all its conditions hold

    const DialogueGroupData* GetDialogueToShow();
    int HighestPriorityAvailableToShow() const;  // 0 without any
    // The group is used up for this visit, and cools down.  Null: all its speeches are switched off.
    const DialogueData* TakeDialogueOf(const DialogueGroupData& group);
    void NewHomeScreenSession();

    // Single speeches can be switched on or off from afar.  What an earlier call has changed is first put back.
    void UpdateDialogueFromABTest(const std::map<std::string, bool>& activityChanges);

private:
    const DialogueCondition* FindCondition(const std::string& id) const;
    bool IsAvailable(const DialogueGroupData& group) const;
    void SetActive(const std::map<std::string, bool>& changes);

    const std::function<bool()> isPlayingSideMap;
    RandomNumberProvider random;
    std::vector<DialogueGroupData> dialogueGroups;
    DialogueAnimationMappings introAnimationMappings, loopAnimationMappings;
    std::set<std::string> dialogueGroupIdsAlreadyShownThisHomeScreenSession;
    std::map<std::string, bool> currentSettingsChanges;  // only where they have changed anything
};
