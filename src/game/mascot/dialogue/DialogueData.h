#pragma once
// What the mascot says, as the files of data/DialogueData hold it.
#include "game/mascot/figure/ZorbelAnimationInfo.h"

ENUM(DialogueStyleEnum, Normal, Focused, FTUEFocused, DailyEventFocused, DailyEventFocusedTutorial, DailyEventZoomIn,
     DailyEventZoomOut);
ENUM(DialogueSpeedEnum, Neutral, Slow, Fast);

// One speech.  Its id is also the key of its text.
struct DialogueData {
    std::string DialogueId;
    DialogueStyleEnum StyleEnum = DialogueStyleEnum::Normal;
    DialogueSpeedEnum SpeedEnum = DialogueSpeedEnum::Neutral;
    bool Active = false;              // false: only shown when asked for by its id
    std::string IntroAnim, LoopAnim;  // names of mappings
    std::string VoiceOverEvent;
    float VoiceOverDelay = 0;  // seconds

    void Describe(Fields& fields) {
        fields("DialogueId", DialogueId).Required();
        fields("StyleEnum", StyleEnum);
        fields("SpeedEnum", SpeedEnum);
        fields("Active", Active);
        fields("IntroAnim", IntroAnim);
        fields("LoopAnim", LoopAnim);
        fields("VoiceOverEvent", VoiceOverEvent);
        fields("VoiceOverDelay", VoiceOverDelay);
    }
};

struct DialogueRequiredConditions {
    std::vector<std::string> RequiredConditionIds;
    void Describe(Fields& fields) { fields("RequiredConditionIds", RequiredConditionIds); }
};

// Speeches for the same occasion.  One of them is given while all conditions of the group hold.
struct DialogueGroupData {
    std::string DialogueGroupId;
    int PriorityEnum = 0;  // only groups of the highest one available are drawn
    ::DialogueRequiredConditions DialogueRequiredConditions;
    std::vector<DialogueData> Dialogues;
    float Cooldown = 0;        // seconds, of which only whole ones count
    int Weight = 0;            // below 1 it never wins against another group
    int ValidityDuration = 0;  // 1: the conditions must have come true in this visit; 2: and nothing been said yet
    bool CompletedThisSession = false;  // its first condition has come true in this visit to the home screen

    bool Active() const { return std::ranges::any_of(Dialogues, &DialogueData::Active); }
    const std::vector<std::string>& ConditionIds() const { return DialogueRequiredConditions.RequiredConditionIds; }

    void Describe(Fields& fields) {
        fields("DialogueGroupId", DialogueGroupId).Required();
        fields("PriorityEnum", PriorityEnum);
        fields("DialogueRequiredConditions", DialogueRequiredConditions);
        fields("Dialogues", Dialogues);
        fields("Cooldown", Cooldown);
        fields("Weight", Weight);
        fields("ValidityDuration", ValidityDuration);
        fields("CompletedThisSession", CompletedThisSession);
    }
};

// A comparison of a variable with a number, a text or another number that has a name.
struct DialogueCondition {
    std::string ConditionId;  // by which groups name it
    std::string Key;          // of the variable
    std::string Comparator;
    bool IsStringValue = false, IsValueVariable = false;
    std::int64_t IntValue = 0;
    std::string StringValue;          // the text, or the name of the number
    bool IgnoreForResolving = false;  // it keeps its state until it is set by hand
    bool Completed = false;

    void Describe(Fields& fields) {
        fields("ConditionId", ConditionId);
        fields("Key", Key);
        fields("Comparator", Comparator);
        fields("IsStringValue", IsStringValue);
        fields("IsValueVariable", IsValueVariable);
        fields("IntValue", IntValue);
        fields("StringValue", StringValue);
        fields("IgnoreForResolving", IgnoreForResolving);
        fields("Completed", Completed);
    }
};

// The animations that go with a speech, played one after another.
struct DialogueAnimationMapping {
    std::string Name;
    std::vector<ZorbelAnimationInfo> AnimationInfoList;
    void Describe(Fields& fields) {
        fields("Name", Name).Required();
        fields("AnimationInfoList", AnimationInfoList);
    }
};
using DialogueAnimationMappings = std::map<std::string, DialogueAnimationMapping>;
